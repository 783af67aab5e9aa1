using Common;

namespace Server;

/// <summary>The three servers that the game talks to, in one program: login, game and content.</summary>
public sealed class ServerHost : IDisposable
{
	readonly LoginServer login;
	readonly GameServer game;
	readonly ContentServer content;

	public int LoginPort => login.Port;

	public int GamePort => game.Port;

	public int ContentPort => content.Port;

	/// <param name="seed">Makes every draw repeatable; keys of accounts stay random.</param>
	/// <exception cref="IOException">A port is taken.</exception>
	/// <exception cref="InvalidDataException">A catalogue or the store cannot be used; the text says why.</exception>
	public ServerHost(ServerOptions options, INetwork network, TimeProvider time, int? seed = null)
	{
		game = new(options, network, time, seed);
		login = new(options, network, game.Port);
		content = new(options, network, login.Port);
	}

	/// <summary>One pass over everything that waits: callers, messages, answers, due clocks. Never waits itself.</summary>
	public void Step()
	{
		content.Step();
		login.Step();
		game.Step();
	}

	/// <summary>Steps on the calling thread until it is told to stop.</summary>
	public void Run(CancellationToken stop)
	{
		while (!stop.IsCancellationRequested)
		{
			Step();
			stop.WaitHandle.WaitOne(2);
		}
	}

	public void Dispose()
	{
		login.Dispose();
		content.Dispose();
		game.Dispose();
	}
}
