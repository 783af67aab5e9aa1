using System.Diagnostics.CodeAnalysis;
using Base;

namespace Server;

/// <summary>The three servers that the game talks to, in one program: login, game and content.</summary>
public sealed class ServerHost : IDisposable
{
	public const string DiskFull = "Your disk is full, so the game can't save. Free up some space, then restart.";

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

	/// <summary>Rung by whatever needs another step.</summary>
	readonly ManualResetEventSlim wakeUp = new(false, spinCount: 0);

	public int LoginPort => login.Port;

	public int GamePort => game.Port;

	public int ContentPort => content.Port;

	/// <summary>For tests, between two steps.</summary>
	internal World World => world;

	/// <param name="seed">Makes every draw repeatable; keys of accounts stay random.</param>
	/// <exception cref="IOException">A port is taken, or another server works in the same data folder.</exception>
	/// <exception cref="InvalidDataException">A catalogue or the store cannot be used; the text says why. One that is damaged has an exception of its own.</exception>
	public ServerHost(ServerOptions options, INetwork network, TimeProvider time, int? seed = null)
	{
		(this.options, this.network, this.time, this.seed) = (options, network, time, seed);
		Open(options);
	}

	/// <summary>Puts the last copy of a damaged store in its place, or begins anew without one. What was damaged stays beside it.</summary>
	public static void RestoreBackup(string dataFolder) => Store.RestoreBackup(dataFolder);

	[MemberNotNull(nameof(world), nameof(login), nameof(game), nameof(content))]
	void Open(ServerOptions options)
	{
		world = new(options, time, seed);
		List<IDisposable> opened = [world];
		T Keep<T>(T server) where T : IDisposable
		{
			opened.Add(server);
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
				Log.Info($"Sandbox mode: purchases are free and anyone can sign in as anyone. Control panel: http://127.0.0.1:{content.Port}{Sandbox.BasePath}");
		}
		catch
		{
			foreach (var part in opened)
				part.Dispose();
			throw;
		}
	}

	/// <summary>
	/// From any thread. As soon as no match runs the server starts over with its tables as they are now, and the players' games log in
	/// again. Broken tables are logged and change nothing.
	/// </summary>
	public void ReloadTables()
	{
		tablesChanged = true;
		wakeUp.Set();
	}

	void ApplyTables()
	{
		tablesChanged = false;
		// Tables are checked by all that is built on them, so a whole world is tried, over a store of its own.
		var trial = Directory.CreateTempSubdirectory("penalty-tables-").FullName;
		try
		{
			new World(options with { DataFolder = trial }, time, seed).Dispose();
		}
		catch (InvalidDataException e)
		{
			Log.Error(e.Message);
			return;
		}
		finally
		{
			Directory.Delete(trial, recursive: true);
		}
		var samePlace = options with { LoginPort = LoginPort, GamePort = GamePort, ContentPort = ContentPort };
		Dispose();
		Open(samePlace);
	}

	/// <summary>One pass over everything that has come or is due: callers, messages, answers, clocks. Never waits itself.</summary>
	public void Step()
	{
		if (tablesChanged && !world.Matches.AnyRuns)
			ApplyTables();
		world.Scheduler.BeginStep();
		content.Step();
		login.Step();
		game.Step();
		// All three draw on the same handles: who only stands about gives way to those who wait at any of the doors.
		if (content.IsFull || login.IsFull || game.IsFull)
		{
			content.DropIdle();
			login.DropIdle();
			game.DropIdle();
		}
	}

	/// <summary>Steps on the calling thread until it is told to stop. It sleeps until something has come or a clock is due.</summary>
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
				// One fault must not end everybody's game.
				TryLog(e);
				stop.WaitHandle.WaitOne(1000);
			}
		try
		{
			// The game that closes with its own server has just said its last words.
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
			// A line in the log may need a file, and there may be none left to open.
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
