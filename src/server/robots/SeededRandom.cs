namespace Server;

/// <summary>
/// Creates deterministic random number generators: the same id and week always give the same sequence, even after a server restart.
/// </summary>
static class SeededRandom
{
	/// <param name="week">
	/// The number of a week, to get different random numbers in each week. By default, the random numbers never change
	/// </param>
	public static Random For(uint id, long week = 0) => new((int)((id * 2654435761 ^ (uint)week * 2246822519) & int.MaxValue));
}
