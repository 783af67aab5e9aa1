using System.Globalization;
using Base;
using Zt4Proto;

namespace Server;

/// <summary>
/// Tells clients the address of the game server. If the data folder contains a file "maintenance.txt", clients get its text instead.
/// </summary>
sealed class LoginServer(ServerOptions options, INetwork network, World world, int gamePort, TimeProvider time, Action wakeUp)
	: RequestServer<FrameReader>(network, options.Host, options.LoginPort, maxClients: 2000, time, wakeUp)
{
	readonly string noticePath = Path.Combine(options.DataFolder, "maintenance.txt");

	protected override NextStep Serve(IPipe pipe, FrameReader reader)
	{
		reader.Fill(pipe);
		if (reader.TryRead(out var frame) && frame.Code == (int)OPCODE_GAME.OpAskGameServer)
			pipe.Write(Coder.Encode(Notice is { } text
				? new PushGameserverMsg { Maintain = text }
				: new() { Server = pipe.Local, Port = gamePort.ToString(CultureInfo.InvariantCulture) }));
		return NextStep.Wait;
	}

	/// <summary>
	/// The notice that clients get instead of the game server's address, as plain text or a text id; otherwise null. It must not be empty,
	/// because clients would keep waiting for an address.
	/// </summary>
	string? Notice => File.Exists(noticePath)
		? File.ReadAllText(noticePath).Trim() is { Length: > 0 } text ? text : "The servers are closed for maintenance."
		: world.CanStore() ? null : "TXT_DiskFull";
}
