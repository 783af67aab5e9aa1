using System.Diagnostics;
using Base;
using Tests;

namespace Bench;

/// <summary>Many people on one server, each side in a process of its own: how long a command takes to the other one, and what the server costs.</summary>
static class Crowd
{
	const double Seconds = 10;

	/// <summary>A usual evening, and one on which everybody comes.</summary>
	const int Many = 1000, All = 5000;

	public static IEnumerable<Row> Run()
	{
		TcpNetwork.PrepareForManyConnections();
		foreach (var row in With(Rest))
			yield return row;
		foreach (var row in With(static server => Play(server, Many, middle: 1, late: 4)))
			yield return row;
		foreach (var row in With(static server => Play(server, All, middle: 5, late: null)))
			yield return row;
		foreach (var row in With(Return))
			yield return row;
	}

	/// <summary>Each measure has a server of its own.</summary>
	static Row[] With(Func<ServerProgram, IEnumerable<Row>> measure) => With((data, content) =>
	{
		using ServerProgram server = new(data, content);
		return measure(server).ToArray();
	});

	static Row[] With(Func<string, string, Row[]> measure)
	{
		var folder = Directory.CreateTempSubdirectory("penalty-bench-").FullName;
		try
		{
			return measure(Path.Combine(folder, "data"), Content(folder));
		}
		finally
		{
			Directory.Delete(folder, recursive: true);
		}
	}

	/// <summary>The server has been started anew, and everybody's game calls it again.</summary>
	static Row[] Return(string data, string content)
	{
		const int Count = 3000, Within = 5;
		string[] keys;
		using (ServerProgram server = new(data, content))
		{
			Extras extras = new(server.GamePort);
			extras.Register(Count);
			keys = [.. extras.Keys];
		}
		using ServerProgram next = new(data, content);
		var (cutOff, wait) = new Extras(next.GamePort).Return(keys, Within);
		return
		[
			Row.AtMost($"lost connections when {Count} reconnect in {Within} s", cutOff, 0, "0"),
			Row.AtMost("    longest response time for connected players", wait, 200, "0 ms"),
		];
	}

	/// <summary>The catalogues, but nobody gets tired of waiting for people, and all may come from one address.</summary>
	public static string Content(string folder)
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
			.Replace("match,search_people,4|6", "match,search_people,60|90")
			.Replace("LoginMsg,accounts_an_hour,10", "LoginMsg,accounts_an_hour,1000000"));
		return Path.Combine(folder, "content");
	}

	static IEnumerable<Row> Rest(ServerProgram server)
	{
		Extras extras = new(server.GamePort);
		yield return Row("no players");
		extras.Register(1);
		yield return Row("one player in the hub");

		Row Row(string who)
		{
			// What has just run is still compiled anew in the background.
			extras.Live(2 * Seconds);
			return Bench.Row.AtMost($"processor time with {who}", 100 * Work(server, () => extras.Live(2 * Seconds)) / (2 * Seconds), 0.2, "0.00", "% of a core");
		}
	}

	/// <summary>Seconds that its processors have worked meanwhile.</summary>
	static double Work(ServerProgram server, Action meanwhile)
	{
		server.Process.Refresh();
		var before = server.Process.TotalProcessorTime;
		meanwhile();
		server.Process.Refresh();
		return (server.Process.TotalProcessorTime - before).TotalSeconds;
	}

	/// <param name="middle">most milliseconds of the middle command</param>
	/// <param name="late">the same of 99 in 100; null where nothing is asked of them</param>
	static IEnumerable<Row> Play(ServerProgram server, int count, double middle, double? late)
	{
		Extras extras = new(server.GamePort);
		server.Process.Refresh();
		var before = server.Process.WorkingSet64;
		var watch = Stopwatch.StartNew();
		extras.Register(count);
		yield return new($"new players per second, with {count} players", $"{count / watch.Elapsed.TotalSeconds:0}");

		yield return Row.AtMost("    matchmaking time if all press Play together", extras.Meet(), 5, "0.0 s");
		// The first second belongs to the matches that have just begun.
		extras.Live(1);
		extras.Delays.Clear();
		var work = Work(server, () => extras.Live(Seconds)) / Seconds;
		var delays = extras.Delays.Order().ToList();
		yield return new("    match commands per second", $"{delays.Count / Seconds:0}", Note: $"{100 * work:0} % of a core");
		yield return Row.AtMost("    median latency to the opponent", delays[delays.Count / 2], middle, "0.0 ms");
		var last = delays[delays.Count * 99 / 100];
		yield return late is { } most ? Row.AtMost("    99th percentile of the latency", last, most, "0.0 ms") : new("    99th percentile of the latency", $"{last:0.0} ms");
		server.Process.Refresh();
		yield return new("    memory per player", $"{(server.Process.WorkingSet64 - before) / 1024 / count} KB");
	}
}
