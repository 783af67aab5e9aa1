using System.Globalization;
using Engine;

namespace Tests;

/// <summary>
/// Seeds the random numbers, so that each test plays the same game in every run. To try another game, run "SEED=7 ./test".
/// </summary>
static class RandomSeed
{
	public static int Seed { get; } = int.TryParse(Environment.GetEnvironmentVariable("SEED"), CultureInfo.InvariantCulture, out var given)
		? given
		: 1;

	public static void Apply() => Chance.Seed(Seed);
}
