namespace Zt4Proto;

/// <summary>Defines how many matches a player needs to reach the next level.</summary>
public static class LevelRule
{
	const int LevelsPerExtraMatch = 10;

	/// <summary>Returns how many matches the player needs to get from this level to the next.</summary>
	public static int MatchesNeeded(int level) => Math.Clamp(level + 1, 2, 4) + level / LevelsPerExtraMatch;
}
