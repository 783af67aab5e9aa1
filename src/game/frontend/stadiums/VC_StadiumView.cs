namespace ZT4.Client;

/// <summary>One stadium after the other to choose from.</summary>
public sealed class VC_StadiumView : ViewComponetBase
{
	/// <summary>The player has been told that he has no energy, and wants to play all the same.</summary>
	public static bool isShowEnergy;
}
