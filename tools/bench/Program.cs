using Bench;
using Common;

Log.Written += (kind, text) =>
{
	if (kind == "error")
		Console.Error.WriteLine(text);
};
Frames.Run();
Crowd.Run(players: args is [var count] ? int.Parse(count) : 1000);
