namespace Engine;

/// <summary>Controls the spectators. The game sets these values, and the renderer reads them.</summary>
public static class Crowd
{
	/// <summary>The fraction of spectators who always stand, from 0 to 1.</summary>
	public static float Standing { get; set; } = 0.35f;

	/// <summary>The fraction of seats that stay empty, from 0 to 1.</summary>
	public static float Empty { get; set; }

	public static bool Visible { get; set; } = true;

	/// <summary>How many of the 16 groups are visible.</summary>
	public static int Shown { get; set; } = 16;

	/// <summary>Whether the spectators are animated.</summary>
	public static bool Moves { get; set; } = true;

	/// <summary>The current animation of each group. There are four kinds of spectators, each split into four groups.</summary>
	public static CrowdMove[] Groups { get; } = [.. Enumerable.Repeat(CrowdMove.Sit, 16)];
}
