using System.Globalization;
using Common;
using Zt4Proto;

namespace Server;

/// <summary>
/// Tells each caller where the game server is, and the caller closes the link.
/// While a file "maintenance.txt" lies in the data folder, callers get its text instead.
/// </summary>
sealed class LoginServer(ServerOptions options, INetwork network, int gamePort) : IDisposable
{
	const int MostCallers = 2000;

	readonly IPipeListener listener = network.Listen(options.Host, options.LoginPort);
	readonly List<(IPipe Pipe, FrameReader Reader)> callers = [];

	public int Port => listener.Port;

	public void Step()
	{
		while (listener.Accept() is { } pipe)
		{
			callers.Add((pipe, new()));
			if (callers.Count > MostCallers)
				Drop(0);
		}

		for (var i = callers.Count - 1; i >= 0; i--)
			if (!Serve(callers[i].Pipe, callers[i].Reader))
				Drop(i);
	}

	bool Serve(IPipe pipe, FrameReader reader)
	{
		try
		{
			// One question a step is plenty.
			if (reader.Fill(pipe) && reader.Next(out var frame) && frame.Code == (int)OPCODE_GAME.OpAskGameServer)
				pipe.Write(Coder.Encode(Maintenance is { } notice
					? new PushGameserverMsg { Maintain = notice }
					: new() { Server = pipe.Local, Port = gamePort.ToString(CultureInfo.InvariantCulture) }));
			return pipe.State != PipeState.Closed;
		}
		catch (InvalidDataException)
		{
			return false;
		}
	}

	string? Maintenance
	{
		get
		{
			var file = Path.Combine(options.DataFolder, "maintenance.txt");
			return !File.Exists(file) ? null : File.ReadAllText(file).Trim() is { Length: > 0 } text ? text : "The servers are closed for maintenance.";
		}
	}

	void Drop(int index)
	{
		callers[index].Pipe.Dispose();
		callers.RemoveAt(index);
	}

	public void Dispose()
	{
		while (callers.Count > 0)
			Drop(callers.Count - 1);
		listener.Dispose();
	}
}
