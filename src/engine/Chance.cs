namespace Engine;

/// <summary>Where all chance comes from. Main thread only.</summary>
public static class Chance
{
	/// <summary>
	/// Decides how the game goes on, so a test that seeds it sees the same game again. What only looks nice must not draw from it:
	/// a picture more or less would change the game.
	/// </summary>
	public static Random Game { get; private set; } = new();

	public static Random Visual { get; } = new();

	public static void Seed(int seed) => Game = new(seed);
}
