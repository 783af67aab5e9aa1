using Zt4Proto;

namespace Server;

/// <param name="Friendly">Whether this is a friendly match, in which players can't win or lose anything</param>
/// <param name="Counts">
/// Whether the match counts towards the player's level. False if the two players have already played too many matches today
/// </param>
/// <param name="IsRematch">Whether the player who searched first had asked for this opponent. Always false if many players are online</param>
sealed record MatchTerms(StadiumItem Stadium, int Rounds, bool Wind, bool Skills, bool Friendly, bool Counts = true, bool IsRematch = false)
{
	public static MatchTerms At(StadiumItem stadium) => new(stadium, (int)stadium.RoundCount, Wind: true, Skills: true, Friendly: false);

	/// <summary>Whether the match was played to its end.</summary>
	public bool IsDecided(Side side, Side other) => MatchRule.IsDecided(Rounds, side.Kicks, other.Kicks);
}
