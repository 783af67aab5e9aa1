namespace Zt4Proto;

/// <summary>The player's level rises with the matches played.</summary>
public static class LevelRule
{
	/// <summary>Levels after which one more match is needed for each.</summary>
	const int MoreEvery = 10;

	/// <summary>Matches that lead from this level to the next.</summary>
	public static int MatchesNeeded(int level) => Math.Clamp(level + 1, 2, 4) + level / MoreEvery;
}
