using System.Diagnostics.CodeAnalysis;
using Base;

namespace Server;

/// <summary>Runs the three servers that the client connects to: login, game and content.</summary>
public sealed class ServerHost : IDisposable
{
	readonly ServerOptions options;
	readonly INetwork network;
	readonly TimeProvider time;
	readonly int? seed;
	World world;
	LoginServer login;
	GameServer game;
	ContentServer content;
	Sandbox? sandbox;
	volatile bool tablesChanged;

	readonly ManualResetEventSlim wakeUp = new(false, spinCount: 0);

	public int LoginPort => login.Port;

	public int GamePort => game.Port;

	public int ContentPort => content.Port;

	/// <summary>
	/// The state of the game server, for tests. Only use it between two calls of <see cref="Step"/>, because it isn't thread-safe.
	/// </summary>
	internal World World => world;

	/// <param name="seed">Makes the random numbers repeatable, for tests</param>
	/// <exception cref="IOException">A port is in use, or another server uses the same data folder.</exception>
	/// <exception cref="InvalidDataException">
	/// A content table or the database can't be used; the message says why. A damaged database throws a <see cref="DamagedStoreException"/>
	/// instead.
	/// </exception>
	public ServerHost(ServerOptions options, INetwork network, TimeProvider time, int? seed = null)
	{
		(this.options, this.network, this.time, this.seed) = (options, network, time, seed);
		Open(options);
	}

	/// <summary>Replaces a damaged database with the latest intact backup, or with an empty database if there is none.</summary>
	public static void RestoreBackup(string dataFolder) => Store.RestoreBackup(dataFolder);

	/// <summary>
	/// Returns a valid account key for the player who has used this server last, in case their client has lost its own. Whoever gets the
	/// key can use the account, so only call this for the game's local server, and never because of a message from the network. Not
	/// thread-safe.
	/// </summary>
	/// <param name="key">The client's current account key, which is returned if it's valid</param>
	/// <returns>The account key, or null if this server has no players yet</returns>
	public string? RecoverAccountKey(string key)
	{
		string? found = null;
		var succeeded = world.RunRequest("account recovery", () => found = world.Accounts.UseKey(key) != 0 ? key
			: world.Accounts.LastPlayer is not 0 and var player ? world.Accounts.CreateKey(player, "recovery") : null);
		return succeeded && world.Commit() ? found : null;
	}

	[MemberNotNull(nameof(world), nameof(login), nameof(game), nameof(content))]
	void Open(ServerOptions options)
	{
		world = new(options, time, seed);
		List<IDisposable> disposables = [world];
		T Keep<T>(T server) where T : IDisposable
		{
			disposables.Add(server);
			return server;
		}

		try
		{
			game = Keep(new GameServer(options, network, world, wakeUp.Set));
			login = Keep(new LoginServer(options, network, world, game.Port, time, wakeUp.Set));
			Partners partners = new(world.Settings, options.Sandbox);
			sandbox = options.Sandbox ? Keep(new Sandbox(options, world, partners)) : null;
			content = Keep(new ContentServer(options, network, login.Port, world.Settings, partners, sandbox, time, wakeUp.Set));
			if (sandbox != null)
				Log.Info("Sandbox mode: purchases are free and anyone can sign in as anyone. "
					+ $"Control panel: http://127.0.0.1:{content.Port}{Sandbox.BasePath}");
		}
		catch
		{
			foreach (var disposable in disposables)
				disposable.Dispose();
			throw;
		}
	}

	/// <summary>
	/// Restarts the server with the current content tables as soon as no match is running. Can be called from any thread.
	/// </summary>
	public void ReloadTables()
	{
		tablesChanged = true;
		wakeUp.Set();
	}

	void ApplyTables()
	{
		tablesChanged = false;
		// Create a temporary game world to check the changed tables, because many classes only check their tables when they are created.
		var trialFolder = Directory.CreateTempSubdirectory("penalty-tables-").FullName;
		try
		{
			new World(options with { DataFolder = trialFolder }, time, seed).Dispose();
		}
		catch (InvalidDataException e)
		{
			// If a changed table contains errors, the server keeps running with the old tables.
			Log.Error(e.Message);
			return;
		}
		finally
		{
			Directory.Delete(trialFolder, recursive: true);
		}
		var samePorts = options with { LoginPort = LoginPort, GamePort = GamePort, ContentPort = ContentPort };
		Dispose();
		Open(samePorts);
	}

	/// <summary>Handles waiting connections, messages and scheduled actions, and returns immediately if there are none.</summary>
	public void Step()
	{
		if (tablesChanged && !world.Matches.AnyRuns)
			ApplyTables();
		world.Scheduler.BeginStep();
		content.Step();
		login.Step();
		game.Step();
		// The operating system limits how many connections the login, game and content servers can have in total. If one of them can't
		// accept any more, close idle connections of all three.
		if (content.IsFull || login.IsFull || game.IsFull)
		{
			content.DropIdle();
			login.DropIdle();
			game.DropIdle();
		}
	}

	/// <summary>Runs the server on the calling thread until it is stopped.</summary>
	public void Run(CancellationToken stop)
	{
		while (!stop.IsCancellationRequested)
			try
			{
				wakeUp.Reset();
				Step();
				wakeUp.Wait(world.Scheduler.TimeToNext, stop);
			}
			catch (OperationCanceledException)
			{
				break;
			}
			catch (Exception e)
			{
				// Keep the server running after an error, or the matches of all players would end.
				TryLog(e);
				stop.WaitHandle.WaitOne(1000);
			}
		try
		{
			// Handle the last messages of the clients. If the client has started this server, both stop at the same time, so some messages
			// may still be waiting.
			Step();
		}
		catch (Exception e)
		{
			TryLog(e);
		}
	}

	static void TryLog(Exception e)
	{
		try
		{
			Log.Error(e, "server");
		}
		catch (Exception)
		{
			// Continue without the log entry, because logging can fail too, for example if the disk is full.
		}
	}

	public void Dispose()
	{
		login.Dispose();
		content.Dispose();
		game.Dispose();
		sandbox?.Dispose();
		world.Dispose();
	}
}
