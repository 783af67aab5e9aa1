namespace Zt4Proto;

/// <summary>Defines when a match is decided, and how long players wait for each other.</summary>
public static class MatchRule
{
	/// <summary>How long a match waits for a disconnected player, in seconds.</summary>
	public const int ReconnectTimeout = 20;

	/// <summary>How long a player waits for a friend to join a match, in seconds.</summary>
	public const int FriendTimeout = 60;

	/// <summary>
	/// How long a player waits for an invited stranger if few players are online, in seconds. If many are online, the wait is shorter.
	/// </summary>
	public const int StrangerTimeout = 25;

	/// <summary>
	/// If the opponent isn't ready for the first round after this many seconds, the player can leave the match without a defeat.
	/// </summary>
	public const int ReadyTimeout = 15;

	/// <summary>
	/// Returns how many shots a player has left in the match. In sudden death, only the current round counts: returns 1 if the opponent has
	/// already shot and the player hasn't, otherwise 0.
	/// </summary>
	public static int ShotsLeft(int rounds, int ownShots, int opponentShots) =>
		ownShots < rounds ? rounds - ownShots : opponentShots > ownShots ? 1 : 0;

	/// <summary>Whether the match is decided, because the trailing player can no longer catch up.</summary>
	/// <param name="one">The shots of one player, where true is a goal</param>
	/// <param name="other">The shots of the opponent, where true is a goal</param>
	public static bool IsDecided(int rounds, IReadOnlyCollection<bool> one, IReadOnlyCollection<bool> other)
	{
		int lead = one.Count(static isGoal => isGoal) - other.Count(static isGoal => isGoal);
		return lead > ShotsLeft(rounds, other.Count, one.Count) || -lead > ShotsLeft(rounds, one.Count, other.Count);
	}
}
