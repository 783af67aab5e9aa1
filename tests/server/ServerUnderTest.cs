using Base;
using Google.Protobuf;
using Server;
using Zt4Proto;

namespace Tests;

/// <summary>Runs the real server with its own data folder. Tests advance the server step by step.</summary>
sealed class ServerUnderTest : IDisposable
{
	readonly List<string> folders = [Directory.CreateTempSubdirectory("penalty-server-").FullName];
	readonly string contentFolder = ContentFolder;

	public string Folder => folders[^1];

	public MemoryNetwork Network { get; private set; } = new();

	public ServerClock Clock { get; } = new();

	public ServerHost Host { get; private set; }

	/// <param name="tableChanges">Changes to the server's tables: file, old text and new text</param>
	public ServerUnderTest(params (string File, string OldText, string NewText)[] tableChanges)
	{
		if (tableChanges.Length > 0)
			contentFolder = CopyContent();
		foreach (var (file, oldText, newText) in tableChanges)
		{
			var path = Path.Combine(contentFolder, "server", file);
			var table = File.ReadAllText(path);
			Assert.Contains(oldText, table);
			File.WriteAllText(path, table.Replace(oldText, newText));
		}
		try
		{
			Host = Start();
		}
		catch
		{
			Directory.Delete(Folder, recursive: true);
			throw;
		}
	}

	string CopyContent()
	{
		foreach (var subfolder in new[] { "server", "DataDesign" })
		{
			Directory.CreateDirectory(Path.Combine(Folder, "content", subfolder));
			foreach (var file in Directory.GetFiles(Path.Combine(ContentFolder, subfolder), "*.csv"))
				File.Copy(file, Path.Combine(Folder, "content", subfolder, Path.GetFileName(file)));
		}
		return Path.Combine(Folder, "content");
	}

	public static string ContentFolder
	{
		get
		{
			var folder = new DirectoryInfo(AppContext.BaseDirectory);
			while (!Directory.Exists(Path.Combine(folder.FullName, "content", "server")))
				folder = folder.Parent ?? throw new DirectoryNotFoundException("content/server");
			return Path.Combine(folder.FullName, "content");
		}
	}

	ServerHost Start() => new(new(Folder, contentFolder), Network, Clock, RandomSeed.Seed);

	/// <summary>Restarts the server with the same database.</summary>
	public void Restart()
	{
		Host.Dispose();
		Network = new();
		Host = Start();
	}

	/// <summary>Simulates a killed server: starts a new one with a copy of the files as they are now.</summary>
	public void CrashAndRestart()
	{
		var copy = Directory.CreateTempSubdirectory("penalty-server-").FullName;
		foreach (var file in Directory.GetFiles(Folder, "server.db*"))
			File.Copy(file, Path.Combine(copy, Path.GetFileName(file)));
		Host.Dispose();
		folders.Add(copy);
		Network = new();
		Host = Start();
	}

	public void Step()
	{
		for (var i = 0; i < 3; i++)
			Host.Step();
	}

	/// <summary>Lets time pass in small steps, as for a running server.</summary>
	public void Wait(double seconds, double step = 0.5)
	{
		for (; seconds > 0; seconds -= step)
		{
			Clock.Advance(Math.Min(step, seconds));
			Host.Step();
		}
	}

	/// <summary>Connects to the game server without logging in.</summary>
	public ServerClient Connect() => new(this, Network.Connect("127.0.0.1", Host.GamePort));

	/// <summary>Registers a new player and loads everything the hub needs.</summary>
	public ServerClient Register(string name)
	{
		var client = Connect();
		client.Register(name);
		client.LoadProfile();
		return client;
	}

	/// <summary>Logs the same player in on a new connection.</summary>
	public ServerClient LoginAgain(ServerClient client)
	{
		var newClient = Connect();
		newClient.Login(client.Token);
		newClient.LoadProfile();
		return newClient;
	}

	/// <summary>Changes a player's record directly.</summary>
	public void Change(ServerClient client, Action<Player> change) =>
		Assert.True(Host.World.RunRequest("test", () => change(Host.World.Players[client.Id])));

	/// <summary>Lets one player post a challenge in the world chat and the other accept it, so that their match starts.</summary>
	public void StartFriendlyMatch(Action<IMessage> sendAsAuthor, Action<IMessage> sendAsOpponent)
	{
		sendAsAuthor(new LeagueGroupMsg());
		sendAsAuthor(new InviteFightMsg { RoundCount = 1 });
		Step();
		var id = Host.World.Invites.LatestChallenges(club: 0).Last().MessageId;
		foreach (var (send, phase) in new[]
		{
			(sendAsOpponent, InviteFightPhase.RequestFight),
			(sendAsAuthor, InviteFightPhase.InviterConfirmed),
		})
		{
			send(new InviteFightMsg { MessageId = id, InviteFightGameState = new() { FightPhase = phase } });
			Step();
		}
	}

	public void Dispose()
	{
		Host.Dispose();
		folders.ForEach(f => Directory.Delete(f, recursive: true));
	}
}
