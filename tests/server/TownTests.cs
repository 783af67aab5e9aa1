namespace Tests;

/// <summary>
/// Simulates many players on one server. Everyone must find matches without long waits, and friends must meet. "./bench people" runs longer
/// simulations. Use SEED=7 ./test --filter TownTests for other random behaviour.
/// </summary>
public sealed class TownTests
{
	/// <param name="pairs">Number of pairs of friends among the players</param>
	/// <param name="restless">Number of additional players who do random things</param>
	[Theory]
	[InlineData(2, 1, 0, 6)]
	[InlineData(3, 1, 0, 6)]
	[InlineData(9, 2, 0, 3)]
	[InlineData(3, 1, 5, 3)]
	[InlineData(20, 3, 10, 1)]
	public void Matchmaking_takes_at_most_30_seconds_unless_the_player_is_waiting_for_a_particular_opponent(
		int people, int pairs, int restless, int evenings)
	{
		const int MostCalls = 12, MostMeetings = 5, Night = 9, BadLuck = 1;

		List<string> robots = [];
		for (var evening = 0; evening < evenings; evening++)
		{
			using PlayerSimulation town = new(people, pairs, restless, 100 * RandomSeed.Seed + evening);
			// Start shortly before midnight.
			town.Server.Clock.Advance(11.8 * 3600);
			// Restart during the first match of the friends.
			town.Run(20);
			town.Restart();
			town.Run(900);
			town.Restart(Night);
			town.Run(900);

			var observer = town.Observer;
			robots.AddRange(observer.AvoidableRobots.Select(observer.Describe));
			Assert.All(observer.MissedFriends.Concat(observer.LostAnswers).Concat(observer.RepeatedInvitations),
				fault => Assert.Fail(observer.Describe(fault)));
			Assert.All(observer.Waits.Where(static wait => wait.Seconds > LongestWait(wait.Press)), wait =>
				Assert.Fail($"{wait.Seconds} s:\n{observer.Describe(wait.Press.At - 60, wait.Press.At + wait.Seconds, wait.Press.Person)}"));
			Assert.InRange(observer.MostInvitations, 0, MostCalls);
			Assert.InRange(observer.MostMatchesOfStrangers, 0, MostMeetings);
		}
		// A player who has waited for a friend may miss another opponent by a few seconds, so one avoidable match against a robot is
		// allowed.
		Assert.True(robots.Count <= BadLuck, string.Join('\n', robots));
	}

	/// <summary>
	/// Returns the longest acceptable waiting time, in seconds. It's unlimited for a rematch, or if the screen names the awaited opponent
	/// and offers to find someone else. With many players online, the awaited opponent must be a friend.
	/// </summary>
	static double LongestWait(OpponentSearch press) =>
		press.IsExplained || press is { IsAmongFew: true, HasChoice: true } or { SearchKind: SearchKind.Again } ? double.PositiveInfinity
		: press.SearchKind != SearchKind.Play ? 7
		// A robot steps in 3 seconds after the last invitation has expired.
		: press.IsAmongFew ? Observer.MaxSearchTime + 3 + 1
		: 11;

	/// <summary>The two players have arranged to meet, but one of them may start to search later.</summary>
	[Theory]
	[InlineData(0)]
	[InlineData(20)]
	[InlineData(45)]
	public void Matchmaking_brings_two_new_players_together_within_four_minutes(int delay)
	{
		const int Most = 4;

		var (minutes, _, story) = PlayerSimulation.MeetForTheFirstTime(delay, RandomSeed.Seed);
		Assert.True(minutes <= Most, $"{minutes} min:\n{story}");
	}
}
