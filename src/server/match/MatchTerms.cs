using Zt4Proto;

namespace Server;

/// <summary>What two players play for, and by which rules. The terms don't change during the match.</summary>
/// <param name="IsFriendly">Whether this is a friendly match, in which players can't win or lose anything</param>
/// <param name="CountsForLevel">
/// Whether the match counts towards the player's level. False if the two players have already played too many matches today
/// </param>
/// <param name="IsRematch">
/// Whether the player who searched first had asked for this opponent. Always false if many players are online
/// </param>
sealed record MatchTerms(StadiumItem Stadium, int Rounds, bool HasWind, bool AllowsSkills, bool IsFriendly, bool CountsForLevel = true,
	bool IsRematch = false)
{
	public static MatchTerms At(StadiumItem stadium) =>
		new(stadium, (int)stadium.RoundCount, HasWind: true, AllowsSkills: true, IsFriendly: false);

	/// <summary>Whether the match was played to its end.</summary>
	public bool IsDecided(Side side, Side other) => MatchRule.IsDecided(Rounds, side.ShotResults, other.ShotResults);

	/// <summary>Returns random wind for a round, or null if there is none.</summary>
	public MsgVector3? DrawWind(World world)
	{
		if (!HasWind)
			return null;

		var stadium = Stadium;
		// Friends can choose to play with wind. If their stadium has none, use the wind of the next stadium that has some.
		if (IsFriendly)
			stadium = world.Catalogues.Stadiums.Message.Stadiums.FirstOrDefault(s => s.Id >= Stadium.Id && s.MyMaxWind > 0) ?? Stadium;
		else if (stadium.MyMaxWind <= 0 || world.Random.NextDouble() >= stadium.WindChance)
			return null;

		var strength = stadium.MyMinWind + world.Random.NextSingle() * (stadium.MyMaxWind - stadium.MyMinWind);
		var (sin, cos) = MathF.SinCos(world.Random.NextSingle() * MathF.Tau);
		return new() { X = strength * cos, Z = strength * sin };
	}
}
