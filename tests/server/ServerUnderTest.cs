using Common;
using Server;

namespace Tests;

/// <summary>The real server with its store in a folder of its own, stepped by hand.</summary>
sealed class ServerUnderTest : IDisposable
{
	readonly string folder = Directory.CreateTempSubdirectory("penalty-server-").FullName;
	readonly string content;

	public MemoryNetwork Network { get; private set; } = new();

	public ServerClock Clock { get; } = new();

	public ServerHost Host { get; private set; }

	public ServerUnderTest(string? content = null)
	{
		this.content = content ?? ContentFolder;
		Host = Start();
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

	ServerHost Start() => new(new(folder, content), Network, Clock, seed: 1);

	/// <summary>Ends the server and starts it anew over the same store.</summary>
	public void Restart()
	{
		Host.Dispose();
		Network = new();
		Host = Start();
	}

	public void Step()
	{
		for (var i = 0; i < 3; i++)
			Host.Step();
	}

	/// <summary>Lets time pass in steps, as a running server would see it.</summary>
	public void Wait(double seconds, double step = 0.5)
	{
		for (; seconds > 0; seconds -= step)
		{
			Clock.Advance(Math.Min(step, seconds));
			Host.Step();
		}
	}

	/// <summary>A link to the game server, without login.</summary>
	public ServerClient Connect() => new(this, Network.Connect("127.0.0.1", Host.GamePort));

	/// <summary>A new player who stands before the hub.</summary>
	public ServerClient Register(string name)
	{
		var client = Connect();
		client.Register(name);
		client.Load();
		return client;
	}

	public void Dispose()
	{
		Host.Dispose();
		Directory.Delete(folder, recursive: true);
	}
}
