namespace Engine;

/// <summary>What the spectators do. The game sets it; whoever draws them reads it.</summary>
public static class Crowd
{
	/// <summary>Share of those who never sit down, 0 to 1.</summary>
	public static float Standing { get; set; } = 0.35f;

	/// <summary>Share of the seats that stay empty.</summary>
	public static float Empty { get; set; }

	public static bool Visible { get; set; } = true;

	/// <summary>How many of the groups are drawn, from the first on.</summary>
	public static int Shown { get; set; } = 16;

	/// <summary>Otherwise everybody holds still.</summary>
	public static bool Moves { get; set; } = true;

	/// <summary>Four kinds of people with four tempers each; every group moves on its own.</summary>
	public static CrowdMove[] Groups { get; } = [.. Enumerable.Repeat(CrowdMove.Sit, 16)];
}
