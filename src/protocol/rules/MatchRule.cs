namespace Zt4Proto;

/// <summary>When a match is won, and how long it waits for who is not there.</summary>
public static class MatchRule
{
	/// <summary>Seconds for which a match waits for a player whose link has broken.</summary>
	public const int ReconnectTimeout = 20;

	/// <summary>Seconds for which one waits for a friend, or for the person with whom he wants to play again.</summary>
	public const int FriendTimeout = 60;

	/// <summary>The same for a stranger whose match is over.</summary>
	public const int StrangerTimeout = 25;

	/// <summary>Seconds after which nobody has to wait any more for an opponent whose game is not ready for the first round.</summary>
	public const int ReadyTimeout = 15;

	/// <summary>Shots that a side has left. After the regular rounds, who is a shot behind has one more.</summary>
	public static int ShotsLeft(int rounds, int own, int others) => own < rounds ? rounds - own : others > own ? 1 : 0;

	/// <summary>One side can no longer be caught up with.</summary>
	/// <param name="one">of each of its shots, whether it went in; likewise the other's</param>
	public static bool IsDecided(int rounds, IReadOnlyCollection<bool> one, IReadOnlyCollection<bool> other)
	{
		int ahead = one.Count(static isGoal => isGoal) - other.Count(static isGoal => isGoal);
		return ahead > ShotsLeft(rounds, other.Count, one.Count) || -ahead > ShotsLeft(rounds, one.Count, other.Count);
	}
}
