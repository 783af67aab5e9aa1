using Zt4Proto;

namespace Server;

/// <summary>Offers bets on matches between fictional clubs.</summary>
sealed class Bets
{
	const long SecondsPerDay = 86400;
	const int StakeStep = 5000;

	/// <summary>The first Monday of 1970, in days since 1970.</summary>
	const int FirstMonday = 4;

	readonly World world;

	/// <summary>
	/// The possible matches between fictional clubs for each day of the week, from Monday. If a day has several, they alternate from week
	/// to week.
	/// </summary>
	readonly List<Rule>[] weekdays = [.. Enumerable.Range(0, 7).Select(static _ => new List<Rule>())];

	sealed record Rule(GamblingEventMsg Data, int Weekday, int StartHour, int EndHour, double[] Chances);

	/// <summary>A match between two fictional clubs on which players can bet.</summary>
	/// <param name="Day">The day on which the match takes place, in days since 1970</param>
	sealed record FictionalMatch(long Day, Rule Rule, long Start, long End);

	public enum Refusal { None, Closed, NotEnoughCoins, BetAlready, InvalidStake, NotOpen, Unknown }

	public Bets(World world)
	{
		this.world = world;
		foreach (var rule in world.Catalogues.Tables.Read("bets").Select(Read))
			weekdays[rule.Weekday].Add(rule);
		if (Array.TrueForAll(weekdays, static rules => rules.Count == 0))
			throw new InvalidDataException("bets.csv contains no matches");
		world.Scheduler.Repeat(() => Next() is var next && next.Start > world.Now ? next.Start : next.End, Settle);
	}

	static Rule Read(CatalogueRow row)
	{
		var data = row.ToMessage<GamblingEventMsg>();
		data.OptionId.Add([0, 1, 2]);
		if (!Enum.TryParse<DayOfWeek>(row.Text("weekday"), out var day) || data.Odds.Count != 3 || data.ResultStrings.Count != 3)
			throw row.Fault("a match needs a weekday, three odds and three result texts");
		return new(data, ((int)day + 6) % 7, row.Int("start_hour"), row.Int("end_hour"), row.Numbers("chances"));
	}

	FictionalMatch MatchOn(long day)
	{
		var (week, weekday) = Math.DivRem(day - FirstMonday, 7);
		// Players may have bet on a match that was later removed from bets.csv. If the table has no match for this weekday, use the match
		// of another weekday, so that these bets still get a result.
		var rules = weekdays[weekday] is { Count: > 0 } rulesOfDay ? rulesOfDay : weekdays.First(static rules => rules.Count > 0);
		var rule = SavedRule(day) ?? rules[(int)(week % rules.Count)];
		return new(day, rule, day * SecondsPerDay + rule.StartHour * 3600, day * SecondsPerDay + rule.EndHour * 3600);
	}

	/// <summary>
	/// Returns the row of bets.csv with the clubs and odds of a match on which players have bet, or null if the row is unknown. The server
	/// saves which row belongs to the match, because rows that are added later could otherwise replace the match with another one.
	/// </summary>
	Rule? SavedRule(long day) => world.Store.Query("SELECT rule FROM bet_match WHERE event = $1", r => r.GetInt64(0), day) is [var id]
		? weekdays.SelectMany(static rules => rules).FirstOrDefault(r => r.Data.RuleId == id) : null;

	void SaveRule(FictionalMatch match) =>
		world.Store.Change("INSERT OR IGNORE INTO bet_match (event, rule) VALUES ($1, $2)", match.Day, match.Rule.Data.RuleId);

	/// <summary>Returns the first match after a given day, or the last match before it.</summary>
	/// <param name="step">1 for the first match after the day, -1 for the last match before it</param>
	FictionalMatch FindMatch(long day, int step)
	{
		do
			day += step;
		while (weekdays[(day - FirstMonday) % 7].Count == 0);
		return MatchOn(day);
	}

	/// <summary>Returns the first match whose betting period hasn't ended.</summary>
	FictionalMatch Next()
	{
		// Start with yesterday's match, because its betting period can last until after midnight.
		var match = FindMatch(world.Day - 2, 1);
		while (match.End <= world.Now)
			match = FindMatch(match.Day, 1);
		return match;
	}

	(int Outcome, string Score)? Result(long day) =>
		world.Store.Query("SELECT outcome, score FROM bet_result WHERE event = $1", r => (r.GetInt32(0), r.GetString(1)), day)
			is [var result] ? result : null;

	/// <summary>
	/// Chooses random results for finished matches between fictional clubs, and pays the players who have bet on the right result.
	/// </summary>
	void Settle()
	{
		var next = Next();
		var unsettled = world.Store.Query("SELECT DISTINCT event FROM bet WHERE event < $1 AND event NOT IN (SELECT event FROM bet_result)",
			r => r.GetInt64(0), next.Day);
		foreach (var day in unsettled.Append(FindMatch(next.Day, -1).Day).Distinct())
			if (Result(day) == null)
				Settle(MatchOn(day));

		foreach (var session in world.Online.Values)
			session.Send(Message(session.Player));
	}

	void Settle(FictionalMatch match)
	{
		var randomValue = world.Random.NextDouble();
		var outcome = randomValue < match.Rule.Chances[0] ? 0 : randomValue < match.Rule.Chances[0] + match.Rule.Chances[1] ? 1 : 2;
		var loserGoals = world.Random.Next(3);
		var winnerGoals = outcome == 1 ? loserGoals : loserGoals + 1 + world.Random.Next(3);
		SaveRule(match);
		world.Store.Change("INSERT INTO bet_result (event, outcome, score) VALUES ($1, $2, $3)",
			match.Day, outcome, outcome == 2 ? $"{loserGoals} : {winnerGoals}" : $"{winnerGoals} : {loserGoals}");

		foreach (var (id, coins) in world.Store.Query("SELECT player, coins FROM bet WHERE event = $1 AND outcome = $2",
			r => (r.GetInt64(0), r.GetInt64(1)), match.Day, outcome))
			if (world.Players.Find(id) is { } player)
				world.Mailbox.Post(player, MailKind.Bet, [new(Wallet.CoinItem, (int)(coins * match.Rule.Data.Odds[outcome]))], match.Rule.Data.Title);
	}

	public Refusal Place(Player player, uint day, uint outcome, uint coins)
	{
		var match = Next();
		if (outcome > 2 || day > match.Day)
			return Refusal.Unknown;
		if (day != match.Day)
			return Refusal.Closed;
		if (match.Start > world.Now)
			return Refusal.NotOpen;
		if (OwnBet(player, match.Day) != null)
			return Refusal.BetAlready;
		if (coins > match.Rule.Data.MaxBet || coins < match.Rule.Data.MinBet || coins % StakeStep != 0)
			return Refusal.InvalidStake;
		if (!world.Wallet.PayCoins(player, coins, "bet"))
			return Refusal.NotEnoughCoins;

		SaveRule(match);
		world.Store.Change("INSERT INTO bet (event, player, outcome, coins) VALUES ($1, $2, $3, $4)", match.Day, player.Id, outcome, coins);
		return Refusal.None;
	}

	(int Outcome, long Coins)? OwnBet(Player player, long day) =>
		world.Store.Query("SELECT outcome, coins FROM bet WHERE event = $1 AND player = $2",
			r => (r.GetInt32(0), r.GetInt64(1)), day, player.Id)
			is [var bet] ? bet : null;

	/// <summary>Returns the previous, current and next match for betting, and the player's bets on them.</summary>
	public GetGamblingsMsg Message(Player player)
	{
		var next = Next();
		var previous = FindMatch(next.Day, -1);
		var message = new GetGamblingsMsg { EventList = { Describe(previous), Describe(next), Describe(FindMatch(next.Day, 1)) } };
		if (OwnBet(player, previous.Day) is { } last)
			message.MyEventList.Add(Describe(previous, last));
		// Add the current match even if the player hasn't bet on it. Otherwise, the client wouldn't show the match.
		message.MyEventList.Add(Describe(next, OwnBet(player, next.Day)));
		return message;
	}

	GamblingEventMsg Describe(FictionalMatch match)
	{
		var result = Result(match.Day);
		return new(match.Rule.Data)
		{
			RuleId = (uint)match.Day,
			StartTime = (uint)match.Start,
			EndTime = (uint)match.End,
			IsOver = result != null,
			BetOption = result?.Outcome ?? -1,
			Score = result?.Score ?? "",
		};
	}

	PlayerGamblingEventMsg Describe(FictionalMatch match, (int Outcome, long Coins)? bet) => new()
	{
		RuleId = (uint)match.Day,
		IsOver = match.End <= world.Now,
		MyBetOption = bet?.Outcome ?? -1,
		MyBet = (uint)(bet?.Coins ?? 0),
		WinCount = bet is { } b ? (uint)(b.Coins * match.Rule.Data.Odds[b.Outcome]) : 0,
		TotalChip = (uint)TotalStakes(match),
	};

	/// <summary>Returns the sum of all bets on a match, including simulated bets of robots.</summary>
	long TotalStakes(FictionalMatch match)
	{
		var playerStakes = world.Store.Query("SELECT coalesce(sum(coins), 0) FROM bet WHERE event = $1", r => r.GetInt64(0), match.Day)[0];
		var elapsedShare = Math.Clamp((double)(world.Now - match.Start) / (match.End - match.Start), 0, 1);
		return playerStakes + (long)(elapsedShare * (200 + match.Day % 83)) * StakeStep;
	}
}
