using System.Globalization;
using Base;
using Zt4Proto;

namespace Server;

/// <summary>
/// Tells each caller where the game server is, and the caller closes the link.
/// While a file "maintenance.txt" lies in the data folder, callers get its text instead, and so they do while nothing
/// can be stored: they would be thrown out again at once.
/// </summary>
sealed class LoginServer(ServerOptions options, INetwork network, World world, int gamePort, TimeProvider time, Action ring)
	: RequestServer<FrameReader>(network, options.Host, options.LoginPort, maxClients: 2000, time, ring)
{
	readonly string notice = Path.Combine(options.DataFolder, "maintenance.txt");

	protected override NextStep Serve(IPipe pipe, FrameReader reader)
	{
		// One question is all that a game has.
		reader.Fill(pipe);
		if (reader.Next(out var frame) && frame.Code == (int)OPCODE_GAME.OpAskGameServer)
			pipe.Write(Coder.Encode(Notice is { } text
				? new PushGameserverMsg { Maintain = text }
				: new() { Server = pipe.Local, Port = gamePort.ToString(CultureInfo.InvariantCulture) }));
		return NextStep.Wait;
	}

	/// <summary>Words or a text's id. Never an empty text, or the callers would wait for an address.</summary>
	string? Notice => File.Exists(notice)
		? File.ReadAllText(notice).Trim() is { Length: > 0 } text ? text : "The servers are closed for maintenance."
		: world.CanStore() ? null : "TXT_DiskFull";
}
