using System.Diagnostics;
using Bench;
using Base;

OrderedDictionary<string, Func<IEnumerable<Row>>> measures = new()
{
	["stadium"] = StadiumFrames.Run,
	["canvas"] = CanvasFrames.Run,
	["logic"] = LogicFrames.Run,
	["start"] = StartUp.Run,
	["match"] = RealMatch.Run,
	["link"] = Frames.Run,
	["lines"] = Lines.Run,
	["balance"] = Balance.Run,
	["skills"] = SkillWorth.Run,
	["people"] = Evenings.Run,
	["siege"] = Siege.Run,
	["server"] = Crowd.Run,
};

Log.Written += (kind, text) =>
{
	if (kind == "error")
		Console.Error.WriteLine(text);
};
switch (args)
{
	case [StartUp.BareWindow]:
		StartUp.ShowBareWindow();
		return 0;
	case [Career.Worker]:
		CareerTasks.Serve();
		return 0;
	case ["career", .. var which]:
		return Career.Run(which);
	case ["people", .. { Length: > 0 } which] when which.All(static one => one == Evenings.New || int.TryParse(one, out var count) && count > 1):
		foreach (var row in Evenings.Run(which, stories: 3))
			Console.WriteLine(row);
		return 0;
	case ["--rows", var name]:
		foreach (var row in measures[name]())
			Console.WriteLine(row);
		return 0;
	case var names when !names.All(measures.ContainsKey):
		Console.Error.WriteLine($"Available benchmarks: {string.Join(", ", measures.Keys)}. To measure career levels:\n{Career.Usage}");
		return 2;
	default:
		Console.WriteLine(new Row("", "measured", "budget"));
		return (args is [] ? [.. measures.Keys] : args).Count(name => !RunAlone(name)) == 0 ? 0 : 1;
}

// Each measure has a process of its own: there is one world and one window in each, and none inherits another's memory.
static bool RunAlone(string name)
{
	Console.WriteLine($"\n{name}");
	using var measure = Process.Start(Environment.ProcessPath!, ["--rows", name]);
	measure.WaitForExit();
	return measure.ExitCode == 0;
}
