namespace Server;

/// <summary>Chances that fall the same way each time they are asked for, also after a restart.</summary>
static class SeededRandom
{
	/// <param name="id">of a robot, or of a club</param>
	/// <param name="week">for what is new each week</param>
	public static Random For(uint id, long week = 0) => new((int)((id * 2654435761 ^ (uint)week * 2246822519) & int.MaxValue));
}
