using Common;

namespace Server;

/// <summary>Keeps the players' links and hands every message to its handler.</summary>
sealed class GameServer(ServerOptions options, INetwork network, TimeProvider time, int? seed) : IDisposable
{
	readonly IPipeListener listener = network.Listen(options.Host, options.GamePort);
	readonly TimeProvider time = time;
	readonly Random random = seed is { } s ? new(s) : new();

	public int Port => listener.Port;

	public void Step()
	{
	}

	public void Dispose() => listener.Dispose();
}
