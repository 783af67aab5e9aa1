using Tests.Match;

namespace Bench;

/// <summary>Measures how long a player on a slow connection waits for their shot, and whether both players see the same result.</summary>
static class ShotLatency
{
	const int Shots = 40;

	/// <summary>
	/// The simulated connections. The budget is the time from the end of the swipe to the kick, in seconds. The run-up alone takes 0.8 to 1.05
	/// s.
	/// </summary>
	static readonly (string Name, double Delay, double Jitter, double StallsPerMinute, double Budget)[] connections =
	[
		("no delay", 0, 0, 0, 1.2),
		("20 ms each way", 0.02, 0, 0, 1.3),
		("80 ms each way", 0.08, 0, 0, 1.5),
		("150 ms each way", 0.15, 0, 0, 1.8),
		("250 ms each way", 0.25, 0, 0, 2.2),
		("80 to 140 ms each way", 0.08, 0.06, 0, 1.7),
		("80 to 140 ms, 4 stalls/min", 0.08, 0.06, 4, 1.7),
	];

	public static IEnumerable<Row> Run() => connections.SelectMany(static connection =>
	{
		// Use enough rounds that no player can win before all shots have been measured.
		using IsolatedClients people = new(60, 2 * Shots,
			(network, time) => new(network, time, connection.Delay, connection.Jitter, connection.StallsPerMinute), "Ana", "Bob");
		people.StartMatch();
		people.PlayUntil(() => people[0].Kicks.Count >= Shots && people[1].Kicks.Count >= Shots, "all shots");

		List<string> first = people[0].Kicks, second = people[1].Kicks;
		var delays = ((List<double>)people[0].KickDelays).Concat((List<double>)people[1].KickDelays).ToList();
		var differing = first.Zip(second).Count(static pair => pair.First != pair.Second) + Math.Abs(first.Count - second.Count);
		return (Row[])
		[
			Row.AtMost($"swipe to shot, {connection.Name}", delays.Median(static w => w), connection.Budget, "0.00 s",
				$"{delays.Count} shots, longest {delays.Max():0.00} s"),
			Row.AtMost("    shots with different results", differing, 0, "0"),
		];
	});
}
