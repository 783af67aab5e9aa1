namespace Tests;

/// <summary>
/// Simulates many players on one server. Everyone must find matches without long waits, and friends must meet. "./bench people" runs longer
/// simulations. Use SEED=7 ./test --filter PlayerSimulationTests for other random behaviour.
/// </summary>
public sealed class PlayerSimulationTests
{
	/// <param name="pairs">Number of pairs of friends among the players</param>
	/// <param name="randomPlayers">Number of additional players who do random things</param>
	[Theory]
	[InlineData(2, 1, 0, 6)]
	[InlineData(3, 1, 0, 6)]
	[InlineData(9, 2, 0, 3)]
	[InlineData(3, 1, 5, 3)]
	[InlineData(20, 3, 10, 1)]
	public void Matchmaking_takes_at_most_30_seconds_unless_the_player_is_waiting_for_a_particular_opponent(
		int people, int pairs, int randomPlayers, int evenings)
	{
		const int MaxInvitations = 12, MaxStrangerMatches = 5, HoursOffline = 9, MaxAvoidableRobots = 1;

		List<string> robots = [];
		for (var evening = 0; evening < evenings; evening++)
		{
			using PlayerSimulation simulation = new(people, pairs, randomPlayers, 100 * RandomSeed.Seed + evening);
			// Start shortly before midnight.
			simulation.Server.Clock.Advance(11.8 * 3600);
			// Restart during the first match of the friends.
			simulation.Run(20);
			simulation.Restart();
			simulation.Run(900);
			simulation.Restart(HoursOffline);
			simulation.Run(900);

			var observer = simulation.Observer;
			robots.AddRange(observer.AvoidableRobots.Select(observer.Describe));
			Assert.All(observer.MissedFriends.Concat(observer.LostAnswers).Concat(observer.RepeatedInvitations),
				fault => Assert.Fail(observer.Describe(fault)));
			Assert.All(observer.Waits.Where(static wait => wait.Seconds > LongestWait(wait.Search)), wait =>
				Assert.Fail(
					$"{wait.Seconds} s:\n{observer.Describe(wait.Search.StartTime - 60, wait.Search.StartTime + wait.Seconds, wait.Search.Person)}"));
			Assert.InRange(observer.MostInvitations, 0, MaxInvitations);
			Assert.InRange(observer.MostMatchesOfStrangers, 0, MaxStrangerMatches);
		}
		// A player who has waited for a friend may miss another opponent by a few seconds, so one avoidable match against a robot is
		// allowed.
		Assert.True(robots.Count <= MaxAvoidableRobots, string.Join('\n', robots));
	}

	/// <summary>
	/// Returns the longest acceptable waiting time, in seconds. It's unlimited for a rematch, or if the screen names the awaited opponent
	/// and offers to find someone else. With many players online, the awaited opponent must be a friend.
	/// </summary>
	static double LongestWait(OpponentSearch search) =>
		search.IsExplained || search is { AreFewPlayersOnline: true, OffersOtherOpponent: true } or { Kind: SearchKind.Rematch }
			? double.PositiveInfinity
		: search.Kind != SearchKind.Play ? 7
		// The player gets a robot as opponent 3 seconds after the last invitation has expired.
		: search.AreFewPlayersOnline ? Observer.MaxSearchTime + 3 + 1
		: 11;

	/// <summary>The two players have arranged to meet, but one of them may start to search later.</summary>
	[Theory]
	[InlineData(0)]
	[InlineData(20)]
	[InlineData(45)]
	public void Matchmaking_brings_two_new_players_together_within_four_minutes(int delay)
	{
		const int MaxMinutes = 4;

		var (minutes, _, log) = PlayerSimulation.MeetForTheFirstTime(delay, RandomSeed.Seed);
		Assert.True(minutes <= MaxMinutes, $"{minutes} min:\n{log}");
	}
}
