namespace Engine;

/// <summary>How the spectators feel. The game sets it; whoever draws them reads it.</summary>
public static class Crowd
{
	/// <summary>Share of the seats that stand and cheer, 0 to 1.</summary>
	public static float Cheer { get; set; } = 0.35f;

	public static bool Visible { get; set; } = true;
}
