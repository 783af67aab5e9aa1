namespace Engine;

/// <summary>The random number generators. Use them on the main thread only.</summary>
public static class Chance
{
	/// <summary>
	/// Random numbers for everything that affects gameplay. A test can seed this generator to repeat a game exactly, so never use it for
	/// visual effects: their number depends on the frame rate.
	/// </summary>
	public static Random Game { get; private set; } = new();

	public static Random Visual { get; } = new();

	public static void Seed(int seed) => Game = new(seed);
}
