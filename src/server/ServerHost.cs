using Common;

namespace Server;

/// <summary>The three servers that the game talks to, in one program: login, game and content.</summary>
public sealed class ServerHost : IDisposable
{
	readonly World world;
	readonly LoginServer login;
	readonly GameServer game;
	readonly ContentServer content;

	public int LoginPort => login.Port;

	public int GamePort => game.Port;

	public int ContentPort => content.Port;

	/// <summary>For tests, between two steps.</summary>
	internal World World => world;

	/// <param name="seed">Makes every draw repeatable; keys of accounts stay random.</param>
	/// <exception cref="IOException">A port is taken, or another server works in the same data folder.</exception>
	/// <exception cref="InvalidDataException">A catalogue or the store cannot be used; the text says why.</exception>
	public ServerHost(ServerOptions options, INetwork network, TimeProvider time, int? seed = null)
	{
		world = new(options, time, seed);
		List<IDisposable> opened = [world];
		T Open<T>(T server) where T : IDisposable
		{
			opened.Add(server);
			return server;
		}

		try
		{
			game = Open(new GameServer(options, network, world));
			login = Open(new LoginServer(options, network, world, game.Port));
			content = Open(new ContentServer(options, network, login.Port, world.Settings));
		}
		catch
		{
			foreach (var part in opened)
				part.Dispose();
			throw;
		}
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
			var pause = 2;
			try
			{
				Step();
			}
			catch (Exception e)
			{
				// One fault must not end everybody's game.
				Log.Error(e, "server");
				pause = 1000;
			}
			stop.WaitHandle.WaitOne(pause);
		}
	}

	public void Dispose()
	{
		login.Dispose();
		content.Dispose();
		game.Dispose();
		world.Dispose();
	}
}
