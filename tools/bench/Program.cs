/*
 * Runs the named benchmarks, or all of them without arguments, and prints their rows as one table.
 * For each name it starts itself again with "--rows", and that child process does the measuring.
 * Exit code 1 means that a child failed; a missed budget shows only in its row.
 */
using System.Diagnostics;
using Bench;
using Base;

OrderedDictionary<string, Func<IEnumerable<Row>>> benchmarks = new()
{
	["stadium"] = StadiumFrames.Run,
	["canvas"] = CanvasFrames.Run,
	["logic"] = LogicFrames.Run,
	["start"] = StartupTime.Run,
	["match"] = MatchFrames.Run,
	["protocol"] = MessageDecoding.Run,
	["latency"] = ShotLatency.Run,
	["balance"] = AttributeBalance.Run,
	["skills"] = SkillBalance.Run,
	["people"] = MatchmakingQuality.Run,
	["overload"] = Overload.Run,
	["server"] = ServerLoad.Run,
};

Log.Written += (kind, text) =>
{
	if (kind == "error")
		Console.Error.WriteLine(text);
};
switch (args)
{
	case [StartupTime.BareWindow]:
		StartupTime.ShowBareWindow();
		return 0;
	case [CareerDifficulty.WorkerOption]:
		CareerTaskRunner.Serve();
		return 0;
	case ["career", .. var which]:
		return CareerDifficulty.Run(which);
	// Applies only if each further argument is valid, so "people 20" lands here, while "people
	// skills" goes on to run two benchmarks.
	case ["people", .. { Length: > 0 } which]
		when which.All(static one => one == MatchmakingQuality.NewPlayers || int.TryParse(one, out var count) && count > 1):
		foreach (var row in MatchmakingQuality.Run(which, examplesPerProblem: 3))
			Console.WriteLine(row);
		return 0;
	case ["--rows", var name]:
		foreach (var row in benchmarks[name]())
			Console.WriteLine(row);
		return 0;
	// An empty argument list passes this check and reaches the default case.
	case var names when !names.All(benchmarks.ContainsKey):
		Console.Error.WriteLine($"Available benchmarks: {string.Join(", ", benchmarks.Keys)}. To measure career levels:\n{CareerDifficulty.Usage}");
		return 2;
	default:
		Console.WriteLine(new Row("", "measured", "budget"));
		// Count visits each name, so the remaining benchmarks still run after one has failed.
		return (args is [] ? [.. benchmarks.Keys] : args).Count(name => !RunInOwnProcess(name)) == 0 ? 0 : 1;
}

// Run each benchmark in its own process. The game can only exist once per process, and earlier benchmarks would affect the memory.
static bool RunInOwnProcess(string name)
{
	Console.WriteLine($"\n{name}");
	using var process = Process.Start(Environment.ProcessPath!, ["--rows", name]);
	process.WaitForExit();
	return process.ExitCode == 0;
}
