using Zt4Proto;

namespace Server;

/// <param name="Friendly">Nothing is at stake, and nothing is won.</param>
/// <param name="Counts">False when the two have met too often today.</param>
sealed record MatchTerms(StadiumItem Stadium, int Rounds, bool Wind, bool Skills, bool Friendly, bool Counts = true)
{
	public static MatchTerms At(StadiumItem stadium) => new(stadium, (int)stadium.RoundCount, Wind: true, Skills: true, Friendly: false);

	/// <summary>Nobody can be caught up with any more: it was played to its end.</summary>
	public bool IsDecided(Side side, Side other) => MatchRule.IsDecided(Rounds, side.Kicks, other.Kicks);
}
