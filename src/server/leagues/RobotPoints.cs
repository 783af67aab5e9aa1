namespace Server;

/// <summary>Simulates the league points of robots, which increase gradually as if the robots were winning matches.</summary>
sealed class RobotPoints(World world)
{
	/// <summary>Share of matches that robots win.</summary>
	const double WinRate = 0.6;

	readonly double matchesADay = world.Settings.Number("robot", "league_matches");
	readonly double growth = world.Settings.Number("robot", "league_growth");
	readonly double spread = world.Settings.Number("robot", "league_spread");

	/// <summary>
	/// Returns how many league points a robot wins in a number of days. The result is random, and on average higher in higher leagues.
	/// </summary>
	public int DrawTotal(int level, double days, Random random)
	{
		var gauss = Math.Sqrt(-2 * Math.Log(1 - random.NextDouble())) * Math.Cos(Math.Tau * random.NextDouble());
		return (int)(WinRate * days * matchesADay * Math.Pow(growth, level - 1) * PointsPerWin(level) * Math.Exp(spread * gauss));
	}

	int PointsPerWin(int level) => world.Catalogues.Stadiums[Math.Min(level, world.Catalogues.Stadiums.Count)].LeaguePoints;

	public int PointsSoFar(int total, int level, long start, long end)
	{
		var elapsedShare = Math.Clamp((double)(world.Now - start) / (end - start), 0, 1);
		var pointsPerWin = PointsPerWin(level);
		return (int)(total * elapsedShare) / pointsPerWin * pointsPerWin;
	}
}
