namespace ZT4.Client;

/// <summary>Tells that there is no energy left, and how to get some.</summary>
public sealed class Win_Energy : UIWindowBase
{
	/// <summary>The match was entered without energy: it brings no reward.</summary>
	public static bool isEnergyNotEnough { get; set; }
}
