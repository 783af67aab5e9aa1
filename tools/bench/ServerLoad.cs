using System.Diagnostics;
using Base;
using Tests;

namespace Bench;

/// <summary>Measures the latency, memory and processor time of a server with many players. The clients run in a separate process.</summary>
static class ServerLoad
{
	const double MeasuringTime = 10;

	/// <summary>The number of players on a normal evening, and on the busiest one.</summary>
	const int UsualCount = 1000, MaxCount = 5000;

	public static IEnumerable<Row> Run()
	{
		TcpNetwork.PrepareForManyConnections();
		foreach (var row in Measure(Idle))
			yield return row;
		foreach (var row in Measure(static server => Load(server, UsualCount, maxMedian: 1, maxPercentile: 4)))
			yield return row;
		foreach (var row in Measure(static server => Load(server, MaxCount, maxMedian: 5, maxPercentile: null)))
			yield return row;
		foreach (var row in Measure(Reconnect))
			yield return row;
	}

	/// <summary>Runs a benchmark with a new server.</summary>
	static Row[] Measure(Func<ServerProgram, IEnumerable<Row>> benchmark) => Measure((data, content) =>
	{
		using ServerProgram server = new(data, content);
		return benchmark(server).ToArray();
	});

	static Row[] Measure(Func<string, string, Row[]> benchmark)
	{
		var folder = Directory.CreateTempSubdirectory("penalty-bench-").FullName;
		try
		{
			return benchmark(Path.Combine(folder, "data"), CreateContent(folder));
		}
		finally
		{
			Directory.Delete(folder, recursive: true);
		}
	}

	/// <summary>Measures how the server copes if all players reconnect after a restart.</summary>
	static Row[] Reconnect(string data, string content)
	{
		const int Count = 3000, Seconds = 5;
		string[] deviceTokens;
		using (ServerProgram server = new(data, content))
		{
			SimulatedClients clients = new(server.GamePort);
			clients.Register(Count);
			deviceTokens = [.. clients.DeviceTokens];
		}
		using ServerProgram next = new(data, content);
		var (disconnected, wait) = new SimulatedClients(next.GamePort).Reconnect(deviceTokens, Seconds);
		return
		[
			Row.AtMost($"lost connections when {Count} reconnect in {Seconds} s", disconnected, 0, "0"),
			Row.AtMost("    longest response time for connected players", wait, 200, "0 ms"),
		];
	}

	/// <summary>
	/// Creates a copy of the server's content that lets players wait longer for each other, and allows many accounts per IP address.
	/// </summary>
	public static string CreateContent(string folder)
	{
		var source = new DirectoryInfo(AppContext.BaseDirectory);
		while (!Directory.Exists(Path.Combine(source.FullName, "content", "server")))
			source = source.Parent ?? throw new DirectoryNotFoundException("content/server");

		foreach (var part in new[] { "server", "DataDesign" })
		{
			var target = Directory.CreateDirectory(Path.Combine(folder, "content", part));
			foreach (var file in Directory.GetFiles(Path.Combine(source.FullName, "content", part), "*.csv"))
				File.Copy(file, Path.Combine(target.FullName, Path.GetFileName(file)));
		}
		var settings = Path.Combine(folder, "content", "server", "settings.csv");
		File.WriteAllText(settings, File.ReadAllText(settings)
			.Replace("match,robot_after,3,", "match,robot_after,90,")
			.Replace("LoginMsg,accounts_an_hour,10", "LoginMsg,accounts_an_hour,1000000"));
		return Path.Combine(folder, "content");
	}

	static IEnumerable<Row> Idle(ServerProgram server)
	{
		SimulatedClients clients = new(server.GamePort);
		yield return Row("no players");
		clients.Register(1);
		yield return Row("one player in the hub");

		Row Row(string who)
		{
			// Wait first, because the runtime optimises recently used code in the background.
			clients.Run(2 * MeasuringTime);
			return Bench.Row.AtMost($"processor time with {who}",
				100 * ProcessorTime(server, () => clients.Run(2 * MeasuringTime)) / (2 * MeasuringTime),
				0.2, "0.00", "% of a core");
		}
	}

	/// <summary>Returns how much processor time the server uses while an action runs, in seconds.</summary>
	static double ProcessorTime(ServerProgram server, Action action)
	{
		server.Process.Refresh();
		var before = server.Process.TotalProcessorTime;
		action();
		server.Process.Refresh();
		return (server.Process.TotalProcessorTime - before).TotalSeconds;
	}

	/// <param name="maxMedian">The budget for the median latency, in milliseconds</param>
	/// <param name="maxPercentile">The budget for the 99th percentile of the latency, in milliseconds; null for no budget</param>
	static IEnumerable<Row> Load(ServerProgram server, int count, double maxMedian, double? maxPercentile)
	{
		SimulatedClients clients = new(server.GamePort);
		server.Process.Refresh();
		var before = server.Process.WorkingSet64;
		var watch = Stopwatch.StartNew();
		clients.Register(count);
		yield return new($"new players per second, with {count} players", $"{count / watch.Elapsed.TotalSeconds:0}");

		yield return Row.AtMost("    matchmaking time if all press Play together", clients.StartMatches(), 5, "0.0 s");
		// Ignore the first second, because the matches have just started.
		clients.Run(1);
		clients.Delays.Clear();
		var cores = ProcessorTime(server, () => clients.Run(MeasuringTime)) / MeasuringTime;
		var delays = clients.Delays.Order().ToList();
		yield return new("    match commands per second", $"{delays.Count / MeasuringTime:0}", Note: $"{100 * cores:0} % of a core");
		yield return Row.AtMost("    median latency to the opponent", delays[delays.Count / 2], maxMedian, "0.0 ms");
		var percentile = delays[delays.Count * 99 / 100];
		yield return maxPercentile is { } budget
			? Row.AtMost("    99th percentile of the latency", percentile, budget, "0.0 ms")
			: new("    99th percentile of the latency", $"{percentile:0.0} ms");
		server.Process.Refresh();
		yield return new("    memory per player", $"{(server.Process.WorkingSet64 - before) / 1024 / count} KB");
	}
}
