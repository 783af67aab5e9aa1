namespace Engine;

/// <summary>The settings for the spectators in the stadium, such as their animations.</summary>
public static class Crowd
{
	/// <summary>The fraction of spectators who stand even while their group is sitting, from 0 to 1.</summary>
	public static float StandingShare { get; set; } = 0.35f;

	/// <summary>The fraction of seats that stay empty, from 0 to 1. At least 5% of the seats are always empty.</summary>
	public static float EmptySeatShare { get; set; }

	public static bool Visible { get; set; } = true;

	/// <summary>How many of the 16 groups are visible.</summary>
	public static int VisibleGroups { get; set; } = 16;

	/// <summary>Whether the spectators are animated.</summary>
	public static bool IsAnimated { get; set; } = true;

	/// <summary>
	/// The current animation of each group of spectators. There are 16 groups: four for each of the four kinds of spectators.
	/// </summary>
	public static CrowdAnimation[] Groups { get; } = [.. Enumerable.Repeat(CrowdAnimation.Sit, 16)];
}
