using Zt4Proto;

namespace Server;

/// <summary>
/// Finds an opponent: first whom one has just played, wherever he wants to play, then anybody at the same stadium, and a robot only
/// when nobody comes.
/// </summary>
sealed class Matchmaker(World world)
{
	/// <summary>Seconds after which a waiting player hears that the other one cannot come any more.</summary>
	const double Look = 1;

	readonly double[] patience = world.Settings.Numbers("match", "search_seconds");
	readonly double[] patienceForPeople = world.Settings.Numbers("match", "search_people");
	readonly double patienceForFriend = world.Settings.Number("match", "search_again");
	readonly int samePair = world.Settings.Int("match", "same_pair");
	readonly Dictionary<uint, Search> searches = [];

	sealed record Search(uint Player, StadiumItem Stadium, bool RobotsOnly)
	{
		public Agenda.Alarm? Alarm { get; set; }

		/// <summary>Whom he has just played, as long as he waits for nobody else.</summary>
		public uint? Friend { get; set; }
	}

	public void Seek(Session session, int stadium)
	{
		Stop(session.PlayerId);
		var player = session.Player;
		var search = new Search(player.Id, world.Catalogues.Stadiums[stadium], IsSuspicious(player.Id));
		search.Friend = Friend(search);
		searches[player.Id] = search;
		if (search.Friend is { } asked && world.Invites.MeetAgain(player, asked) || TryPeople(search))
			return;

		if (search.Friend is not { } friend)
		{
			var range = world.Online.Keys.Any(id => id != player.Id && world.Matches.IsFree(id) && !IsSuspicious(id)) ? patienceForPeople : patience;
			search.Alarm = world.Agenda.In(range[0] + world.Random.NextDouble() * (range[1] - range[0]), () => MeetRobot(search));
			return;
		}
		// Each of them sees it: for whom he waits, and that he is waited for.
		session.Send(new PushPlayerDataMsg { Data = world.Profiles.Fill(world.Players[friend], Matches.OpponentMask), PushMask = Matches.OpponentMask });
		world.Tell(friend, new ChallengeMsg { Room = player.Nickname });
		AwaitFriend(search, world.Milliseconds + (long)(patienceForFriend * 1000));
	}

	/// <returns>False when he was not searching any more.</returns>
	public bool Stop(uint player)
	{
		if (!searches.Remove(player, out var search))
			return false;

		search.Alarm?.Cancel();
		LetGo(search);
		return true;
	}

	/// <summary>He waits for his friend no longer.</summary>
	void LetGo(Search search)
	{
		if (search.Friend is { } friend)
			world.Tell(friend, new CancelChallengeMsg());
		search.Friend = null;
	}

	/// <summary>He waits for this player and nobody else.</summary>
	public bool Awaits(uint player, uint friend) => searches.TryGetValue(player, out var search) && search.Friend == friend;

	/// <summary>He has had enough of waiting, whoever it was for.</summary>
	/// <returns>False when he was not searching any more.</returns>
	public bool Cancel(uint player)
	{
		world.Matches.Company.Part(player);
		return Stop(player);
	}

	bool IsSuspicious(uint player) => world.Matches.Honesty.IsSuspicious(world.Players[player]);

	uint? Friend(Search search) => !search.RobotsOnly && world.Matches.Company.Of(search.Player) is { } friend && !IsSuspicious(friend) ? friend : null;

	void AwaitFriend(Search search, long until) => search.Alarm = world.Agenda.In(Look, () =>
	{
		if (world.Milliseconds < until && Friend(search) != null)
			AwaitFriend(search, until);
		else
			MeetRobot(search);
	});

	bool TryPeople(Search search)
	{
		if (search.RobotsOnly)
			return false;

		var fans = world.Players[search.Player].Fans;
		var opponent = search.Friend is { } friend
			? searches.GetValueOrDefault(friend)
			: searches.Values.Where(other => other != search && other is { RobotsOnly: false, Friend: null } && other.Stadium == search.Stadium)
				.MinBy(other => Math.Abs(world.Players[other.Player].Fans - fans));
		if (opponent == null)
			return false;

		Meet(search, opponent);
		return true;
	}

	/// <summary>Two accounts that feed each other gain nothing: from so many matches of a day on, nothing is at stake between them.</summary>
	void Meet(Search one, Search other)
	{
		var isPaid = MatchesToday(one.Player, other.Player) < samePair;
		NotePair(one.Player, other.Player);
		NotePair(other.Player, one.Player);

		// Friends meet where both may play.
		var stadium = one.Stadium.Id < other.Stadium.Id ? one.Stadium : other.Stadium;
		foreach (var search in new[] { one, other })
		{
			Stop(search.Player);
			if (search.Stadium != stadium)
				world.Tell(search.Player, new HandleStadiumsMsg { StadiumId = stadium.Id });
		}
		world.Matches.Begin(MatchTerms.At(stadium), Side(one, stadium, isPaid), Side(other, stadium, isPaid));
	}

	int MatchesToday(uint player, uint opponent)
	{
		var record = world.Players[player].Matches;
		return record.PairsDay == world.Day ? record.Pairs.GetValueOrDefault(opponent) : 0;
	}

	void NotePair(uint player, uint opponent)
	{
		var count = MatchesToday(player, opponent) + 1;
		var record = world.Players[player].Matches;
		if (record.PairsDay != world.Day)
			record.Pairs.Clear();
		record.PairsDay = world.Day;
		record.Pairs[opponent] = count;
	}

	void MeetRobot(Search search)
	{
		LetGo(search);
		if (TryPeople(search))
			return;

		Stop(search.Player);
		var terms = MatchTerms.At(search.Stadium);
		world.Matches.Begin(terms, Side(search, terms.Stadium), new(world, world.Robots.Opponent(world.Players[search.Player], terms.Stadium), atStake: true));
	}

	Side Side(Search search, StadiumItem stadium, bool isPaid = true) => new(world, world.Profiles.Fill(world.Players[search.Player], Matches.OpponentMask),
		atStake: isPaid && world.Matches.CanStake(world.Players[search.Player], stadium));
}
