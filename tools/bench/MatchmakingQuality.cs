using Tests;

namespace Bench;

/// <summary>Measures matchmaking: simulated players use the real server for an hour of simulated time.</summary>
static class MatchmakingQuality
{
	const int Hour = 3600;

	/// <summary>The command-line argument for the simulation of two new players who want to meet.</summary>
	public const string NewPlayers = "new";

	/// <summary>What players still accept: invitations per minute, matches with the same stranger, and robots in a row.</summary>
	const int MaxInvitationsPerMinute = 12, MaxMatchesWithStranger = 6, MaxRobotsInARow = 10;

	/// <summary>The highest share of matches against robots, in percent, and for which numbers of players it applies.</summary>
	const int MaxRobotPercentage = 25, MinOnline = 10, MaxOnline = 40;

	/// <summary>How long a player may wait although no one could come, in seconds.</summary>
	const int MaxHopelessWait = 5;

	public static IEnumerable<Row> Run() => Run([NewPlayers, "2", "3", "9", "10", "12", "20", "40", "300"], examplesPerProblem: 1);

	/// <param name="playerCounts">Numbers of players, or <see cref="NewPlayers"/></param>
	/// <param name="examplesPerProblem">How many examples to print for each kind of problem</param>
	public static IEnumerable<Row> Run(string[] playerCounts, int examplesPerProblem) =>
		playerCounts.SelectMany(count => count == NewPlayers ? SimulateNewPlayers() : SimulateEvenings(int.Parse(count), examplesPerProblem));

	/// <summary>Simulates two new players who press "Play" at different times.</summary>
	static IEnumerable<Row> SimulateNewPlayers()
	{
		const int MaxDelay = 45, Step = 3, RunsPerDelay = 12;
		var runs = Enumerable.Range(0, (MaxDelay / Step + 1) * RunsPerDelay).AsParallel().AsOrdered()
			.Select(static i => (Delay: i / RunsPerDelay * Step,
				Meeting: PlayerSimulation.MeetForTheFirstTime(i / RunsPerDelay * Step, 1000 * RandomSeed.Seed + i))).ToArray();
		var (delay, median, longest) = runs.GroupBy(static run => run.Delay)
			.Select(static times => (times.Key, times.Median(static run => run.Meeting.Minutes),
				times.MaxBy(static run => run.Meeting.Minutes).Meeting))
			.MaxBy(static times => times.Item2);
		yield return Row.AtMost("two new players meet within", median, 2, "0.0 min",
			$"median for the worst delay between them, {delay} of up to {MaxDelay} s; longest {longest.Minutes:0.0} min");
		if (median > 2)
			Console.WriteLine(longest.Log);
		yield return new("    longest wait of the first player", $"{runs.Max(static run => run.Meeting.Wait):0.0} s",
			Note: "they can play someone else at any time");
	}

	/// <summary>
	/// Simulates several evenings in parallel, and more of them if there are few players. Otherwise, a few long waits would decide the result.
	/// </summary>
	static IEnumerable<Row> SimulateEvenings(int playerCount, int examplesPerProblem)
	{
		var evenings = Enumerable.Range(1, playerCount < 100 ? Math.Max(8, 60 / playerCount) : 1);
		return Rows(playerCount, examplesPerProblem, evenings.AsParallel().AsOrdered().Select(evening =>
		{
			using PlayerSimulation simulation = new(playerCount, friendPairs: Math.Max(1, (playerCount + 1) / 5), randomPlayerCount: 0,
				100 * RandomSeed.Seed + evening);
			simulation.Run(Hour);
			return simulation.Observer;
		}).ToArray());
	}

	static IEnumerable<Row> Rows(int count, int examplesPerProblem, Observer[] observers)
	{
		yield return new($"{count} people, {observers.Length} h: matches", $"{observers.Sum(static e => e.Matches)}",
			Note: $"{observers.Sum(static e => e.RobotMatches)} against robots");
		if (count is >= MinOnline and <= MaxOnline)
			yield return Row.AtMost("    of them against robots",
				100.0 * observers.Sum(static e => e.RobotMatches) / observers.Sum(static e => e.Matches), MaxRobotPercentage, "0.0 '%'");
		var waits = observers.SelectMany(e => e.Waits).ToLookup(w => (Key: w.Search.Kind, w.Search.AreFewPlayersOnline, w.Search.IsExplained));
		foreach (var (among, few, budget) in new[] { ("few", true, Observer.MaxSearchTime), ("many", false, 6) })
			if (waits[(SearchKind.Play, few, false)].ToList() is { Count: > 20 } played)
			{
				yield return Wait($"    from Play to the match, {among} players online", played, budget);
				if (!few)
					yield return Wait("        in the last 15 minutes", played.Where(static w => w.Search.StartTime > 0.75 * Hour), budget);
				if (waits[(SearchKind.Play, few, true)].ToList() is { Count: > 0 } explained)
					yield return new("        waits for a named opponent", $"{explained.Count}",
						Note: $"longest {explained.Max(static w => w.Seconds):0} s; they can play someone else at any time");
				yield return Wait("    from \"Find someone else\" to the match",
					waits[(SearchKind.OtherOpponent, few, false)].Concat(waits[(SearchKind.OtherOpponent, few, true)]), 6);
			}
		foreach (var (what, which) in new (string, Func<Observer, List<Observer.Fault>>)[]
		{
			("robots although a player was free", static e => e.AvoidableRobots),
			("friends who didn't meet", static e => e.MissedFriends),
			("accepted invitations without a match", static e => e.LostAnswers),
			("invitations after declining twice", static e => e.RepeatedInvitations),
		})
		{
			yield return Row.AtMost($"    {what}", observers.Sum(e => which(e).Count), 0, "0");
			foreach (var example in observers.SelectMany(e => which(e).Select(e.Describe)).Take(examplesPerProblem))
				Console.WriteLine(example);
		}
		var (longest, hopelessSearch) = observers.SelectMany(e => e.Waits.Select(wait => (e, wait.Search)))
			.MaxBy(static wait => wait.Search.HopelessWait);
		yield return Row.AtMost("    wait although no one could come", hopelessSearch.HopelessWait, MaxHopelessWait, "0.0 s",
			$"longest: {hopelessSearch.Person.Name} at {TimeSpan.FromSeconds(hopelessSearch.StartTime):h\\:mm\\:ss}");
		if (hopelessSearch.HopelessWait > MaxHopelessWait)
			Console.WriteLine(longest.Describe(hopelessSearch.StartTime - 60, hopelessSearch.LastJoinableTime + 60, [.. longest.People]));
		yield return Row.AtMost("    invitations a player gets per minute", observers.Max(static e => e.MostInvitations),
			MaxInvitationsPerMinute, "0", "maximum");
		if (count > 12)
			yield return Row.AtMost("    matches between the same two strangers",
				observers.Max(static e => e.MostMatchesOfStrangers), MaxMatchesWithStranger, "0", "maximum");
		if (count == 3)
			yield return Row.AtMost("    robots in a row while two friends play", observers.Max(static e => e.MostRobots), MaxRobotsInARow,
				"0", "maximum");
	}

	static Row Wait(string what, IEnumerable<(OpponentSearch Search, double Seconds)> waits, double budget)
	{
		var seconds = waits.Select(static w => w.Seconds).Order().ToList();
		return seconds.Count == 0 ? new(what, "no one") : Row.AtMost(what, seconds[seconds.Count * 95 / 100], budget, "0.0 s",
			$"95th percentile; median {seconds[seconds.Count / 2]:0.0} s, longest {seconds[^1]:0.0} s, {seconds.Count} searches");
	}
}
