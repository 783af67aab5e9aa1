using Zt4Proto;

namespace Server;

/// <summary>Finds an opponent of like fame at the same stadium, or a robot when nobody comes.</summary>
sealed class Matchmaker(World world)
{
	/// <summary>So many more fans than he has count for everybody, or who has won once would meet nobody who has not.</summary>
	const double Everybody = 100;

	readonly double[] patience = world.Settings.Numbers("match", "search_seconds");
	readonly double spread = world.Settings.Number("match", "search_fans");
	readonly int firstRobots = world.Settings.Int("match", "first_robots");
	readonly int samePair = world.Settings.Int("match", "same_pair");
	readonly Dictionary<uint, Search> searches = [];

	sealed record Search(uint Player, StadiumItem Stadium, double Since, bool IsNew, bool RobotsOnly)
	{
		public Agenda.Alarm? Alarm { get; set; }
	}

	public void Seek(Session session, int stadium)
	{
		Stop(session.PlayerId);
		var player = session.Player;
		var search = new Search(player.Id, world.Catalogues.Stadiums[stadium], Now,
			player.Matches.Played < firstRobots, world.Matches.Honesty.IsSuspicious(player));
		searches[player.Id] = search;
		if (!TryPeople(search))
			search.Alarm = world.Agenda.In(patience[0] + world.Random.NextDouble() * (patience[1] - patience[0]), () => MeetRobot(search));
	}

	/// <returns>False when he was not searching any more.</returns>
	public bool Stop(uint player)
	{
		if (!searches.Remove(player, out var search))
			return false;

		search.Alarm?.Cancel();
		return true;
	}

	double Now => world.Milliseconds / 1000.0;

	bool TryPeople(Search search)
	{
		if (search.RobotsOnly)
			return false;

		var opponent = searches.Values.FirstOrDefault(other => other != search && Suit(search, other));
		if (opponent == null)
			return false;

		Stop(search.Player);
		Stop(opponent.Player);
		NotePair(search.Player, opponent.Player);
		NotePair(opponent.Player, search.Player);
		world.Matches.Begin(MatchTerms.At(search.Stadium), Side(search), Side(opponent));
		return true;
	}

	/// <summary>Who is new meets only others who are. The longer one waits, the more uneven the two may be.</summary>
	bool Suit(Search one, Search other)
	{
		if (other.RobotsOnly || one.IsNew != other.IsNew || one.Stadium != other.Stadium)
			return false;

		var factor = spread * (1 + Math.Floor(Now - Math.Min(one.Since, other.Since)));
		var (fans, others) = (world.Players[one.Player].Fans + Everybody, world.Players[other.Player].Fans + Everybody);
		return Math.Max(fans, others) <= factor * Math.Min(fans, others) && MatchesToday(one.Player, other.Player) < samePair;
	}

	long Today => world.Now / 86400;

	int MatchesToday(uint player, uint opponent)
	{
		var record = world.Players[player].Matches;
		return record.PairsDay == Today ? record.Pairs.GetValueOrDefault(opponent) : 0;
	}

	void NotePair(uint player, uint opponent)
	{
		var count = MatchesToday(player, opponent) + 1;
		var record = world.Players[player].Matches;
		if (record.PairsDay != Today)
			record.Pairs.Clear();
		record.PairsDay = Today;
		record.Pairs[opponent] = count;
	}

	void MeetRobot(Search search)
	{
		if (TryPeople(search))
			return;

		Stop(search.Player);
		var terms = MatchTerms.At(search.Stadium);
		world.Matches.Begin(terms, Side(search), new(world, world.Robots.Opponent(world.Players[search.Player], terms.Stadium), atStake: true));
	}

	Side Side(Search search) => new(world, world.Profiles.Fill(world.Players[search.Player], Matches.OpponentMask),
		atStake: world.Matches.CanStake(world.Players[search.Player], search.Stadium));
}
