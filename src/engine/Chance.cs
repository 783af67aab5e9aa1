namespace Engine;

/// <summary>The game's random number generators. Only use them on the main thread.</summary>
public static class Chance
{
	/// <summary>
	/// The generator for everything that affects gameplay. Tests seed it to make games reproducible. Don't use it for visual effects, because
	/// they consume a different amount of random numbers at each frame rate.
	/// </summary>
	public static Random Game { get; private set; } = new();

	public static Random Visual { get; } = new();

	public static void Seed(int seed) => Game = new(seed);
}
