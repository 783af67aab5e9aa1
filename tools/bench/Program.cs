using Bench;
using Common;

Log.Written += (kind, text) =>
{
	if (kind == "error")
		Console.Error.WriteLine(text);
};
if (args is ["drawing"])
{
	Drawing.Run();
	return;
}
Frames.Run();
Crowd.Run(players: args is [var count] ? int.Parse(count) : 1000);
