namespace ZT4.Client;

/// <summary>Where the practice match stands; its overlays share this.</summary>
public abstract class ViewOperateGuidBase
{
	/// <summary>The practice in hand, from 1.</summary>
	public static int Round { get; set; } = 1;

	/// <summary>The step within it.</summary>
	public static int guidRound { get; set; } = 1;
}
