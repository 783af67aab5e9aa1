using System.Numerics;
using Base;
using Engine;
using Server;
using ZT4.Client;
using static Engine.ClickTargets;

namespace Tests;

/// <summary>
/// Runs the real game with the real server, but without a window. The test controls the clock and the player's input, and the network only
/// exists in memory.
/// </summary>
sealed class GameUnderTest : IDisposable
{
	/// <summary>The duration of a rendered frame, in seconds.</summary>
	public float FrameTime { get; set; } = 1 / 30f;

	/// <summary>Whether the game uses its own server, which no other computer can reach. Takes effect at the next start.</summary>
	public bool HasLocalServer { get; set; }

	/// <summary>
	/// The server that the client connects to after the next start: the name of its data folder, and its address. The address is empty for the
	/// player's own server.
	/// </summary>
	public (string Store, string Address) ServerChoice { get; set; } = ("server", "");

	/// <summary>Runs one frame of the game. Tests can replace this method to measure frames.</summary>
	public Action<float> RunFrame { get; set; } = GameProgram.Frame;

	/// <summary>The screenshot folders that have been emptied in this run. Several tests can share a folder.</summary>
	static readonly HashSet<string> emptiedFolders = [];

	readonly string folder = Directory.CreateTempSubdirectory("penalty-journey-").FullName;
	readonly List<string> log = [];
	readonly ServerClock clock = new();
	readonly TimeProvider systemClock = Clock.Provider;
	double time;
	int screenshotCount;

	/// <summary>How much time has passed since the start of the test, in seconds.</summary>
	public double Now => time;

	public MemoryNetwork Network { get; private set; } = new();

	public ServerHost Server { get; private set; } = null!;

	/// <summary>All errors in the log of the game and the server, and warnings about missing content.</summary>
	public IEnumerable<string> Errors => log.Where(l => l.StartsWith("error") || l.StartsWith("warn: No "));

	/// <summary>All errors except those that a lost connection always causes.</summary>
	public IEnumerable<string> UnexpectedErrors => Errors.Where(e => !e.Contains("Broadcast shutdown message") && e != "error: ShutDown");

	/// <summary>Raised after each frame, when the window would draw the scene.</summary>
	public event Action? Drawing;

	/// <summary>The ports of the server, if the test runs one server for several players. Otherwise null.</summary>
	readonly (int Login, int Content)? remoteServer;

	readonly INetwork? remoteNetwork;

	readonly string? liveContent;

	readonly bool hasTutorial, sandbox;

	readonly (bool Game, bool Server) debug;

	string Content => liveContent ?? ServerUnderTest.ContentFolder;

	/// <param name="screenshotFolder">The name of the folder for screenshots</param>
	/// <param name="liveContent">A content folder that the test can change while the game is running</param>
	/// <param name="hasTutorial">Whether new players see the tutorial</param>
	/// <param name="debug">Whether the developer tools are available</param>
	/// <param name="debugServer">Whether the server's developer tools are available, too</param>
	/// <param name="sandbox">Whether the server simulates the external services</param>
	public GameUnderTest(string screenshotFolder, string? liveContent = null, bool hasTutorial = false, bool debug = false,
		bool debugServer = true, bool sandbox = false)
		: this(screenshotFolder, null, null, null, liveContent, hasTutorial, (debug, debug && debugServer), sandbox)
	{
	}

	/// <summary>Starts the game of another player. The caller runs the server and controls the clock.</summary>
	public GameUnderTest(string screenshotFolder, INetwork network, TimeProvider time, int loginPort, int contentPort)
		: this(screenshotFolder, (loginPort, contentPort), network, time)
	{
	}

	GameUnderTest(string screenshotFolder, (int, int)? serverPorts, INetwork? network, TimeProvider? time, string? liveContent = null,
		bool hasTutorial = false, (bool, bool) debug = default, bool sandbox = false)
	{
		(remoteServer, remoteNetwork) = (serverPorts, network);
		(this.liveContent, this.hasTutorial, this.debug, this.sandbox) = (liveContent, hasTutorial, debug, sandbox);
		FolderName = screenshotFolder;
		if (emptiedFolders.Add(ScreenshotFolder) && Directory.Exists(ScreenshotFolder))
			Directory.Delete(ScreenshotFolder, recursive: true);
		Log.Written += AddToLog;
		Clock.Provider = time ?? clock;
		Screen.SetSize(1280, 720);
		RandomSeed.Apply();
		Start();
	}

	string FolderName { get; }

	string ScreenshotFolder => Path.Combine(Screenshots.Folder, FolderName);

	void AddToLog(string kind, string text)
	{
		lock (log)
			log.Add($"{kind}: {text}");
	}

	void Start()
	{
		if (remoteServer == null)
			Server = new(new(Path.Combine(folder, ServerChoice.Store), Content) { Debug = debug.Server, Sandbox = sandbox }, Network,
				clock, RandomSeed.Seed);
		var (login, content) = remoteServer ?? (Server.LoginPort, Server.ContentPort);
		GameProgram.Start(new(Content, PlayerFolder.For(folder, ServerChoice.Address), remoteNetwork ?? Network, "127.0.0.1",
			login, content)
		{
			WatchContent = liveContent != null,
			HasTutorial = hasTutorial,
			HasLocalServer = HasLocalServer,
			Debug = debug.Game,
			ServerTablesSaved = () => Server.ReloadTables(),
		});
		if (HasLocalServer)
			GameProgram.UseLocalServer(content, Server.RecoverAccountKey);
	}

	/// <summary>Stops the server and starts it again with the same data and the same address.</summary>
	/// <param name="pause">How long the server is down, in seconds</param>
	public void RestartServer(double pause)
	{
		ServerOptions options = new(Path.Combine(folder, ServerChoice.Store), Content, Server.LoginPort, 0, Server.ContentPort)
		{
			Debug = debug.Server,
			Sandbox = sandbox
		};
		Server.Dispose();
		Server = null!;
		Wait(pause);
		Server = new(options, Network, clock, RandomSeed.Seed + 1);
	}

	/// <summary>Starts the server's maintenance mode, in which no player can log in.</summary>
	public void StartMaintenance(string reason) => File.WriteAllText(Path.Combine(folder, ServerChoice.Store, "maintenance.txt"), reason);

	/// <summary>The player's session on the server, or null if they aren't connected.</summary>
	public Session? ServerSession => Server.World.Online.GetValueOrDefault(DataCenter.Instance.MyId);

	/// <summary>Changes the player's data on the server.</summary>
	public void OnServer(Action<Server.World, Session> change) =>
		Assert.True(Server.World.RunRequest("test", () => change(Server.World, ServerSession!)));

	/// <summary>Restarts the game and the server with the data that they have saved.</summary>
	public void Restart()
	{
		Stop();
		Network = new();
		Start();
	}

	void Stop()
	{
		GameProgram.Stop();
		Server?.Dispose();
		Pointer.Reset();
		UIPointer.Reset();
	}

	public void Frame()
	{
		Prepare();
		RunFrame(FrameTime);
		Drawing?.Invoke();
		Screenshots.DrawTextures();
	}

	/// <summary>Prepares a frame: advances the clock and lets the server answer.</summary>
	public void Prepare()
	{
		time += FrameTime;
		clock.Advance(FrameTime);
		Server?.Step();
		BackgroundWork.WaitForAll();
	}

	public void Wait(double seconds)
	{
		for (var end = time + seconds; time < end;)
			Frame();
	}

	/// <summary>Runs the game until a condition is met. If this takes too long, the test fails and shows the end of the log.</summary>
	public void Until(Func<bool> condition, string expected, double seconds = 60)
	{
		for (var end = time + seconds; !condition();)
		{
			if (time > end)
			{
				SaveScreenshot("failed", 0);
				Assert.Fail($"Waited {seconds} s in vain for {expected}.\n{Describe()}");
			}
			Frame();
		}
	}

	public string Describe() =>
		$"Visible nodes: {string.Join(", ", Visible().Select(n => n.Name).Distinct().Take(80))}\n{string.Join('\n', log.TakeLast(60))}";

	/// <summary>Returns the first active node with this name, or null if there is none.</summary>
	public Node? Find(string name) => Visible().FirstOrDefault(n => n.Name == name);

	public bool Shows(string name) => Find(name) != null;

	/// <summary>Whether a click on the centre of the widget reaches it. A disabled button can't be tapped.</summary>
	public bool CanTap(string name) => FindClickable(name) != null;

	static Node? FindClickable(string name) =>
		Visible().FirstOrDefault(n => n.Name == name && n.GetAbove<Button>() is not { Interactable: false } && CanClick(n));

	/// <summary>Returns all nodes that currently react to clicks.</summary>
	public List<Node> FindClickables() => [.. Visible().Where(n => n.Components.Any(c => c is IPointerClick && c.Active) && CanClick(n))];

	static Node? FindTopNode(Node node) => UIPointer.Hit(CenterOf(node));

	public static Vector2 CenterOf(Node node) => ClickTargets.Center(node);

	/// <summary>Waits until the widget can be clicked, then clicks on it.</summary>
	public void Tap(string name)
	{
		Until(() => CanTap(name),
			$"{name} to be clickable ({(Find(name) is { } n ? $"covered by {FindTopNode(n)?.Path}" : "it isn't visible")})");
		Touch(CenterOf(FindClickable(name)!));
	}

	public void Touch(Vector2 at)
	{
		Pointer.Push(new(at, false, time));
		Frame();
		Pointer.Push(new(at, true, time));
		Frame();
		Frame();
		Pointer.Push(new(at, false, time));
		Frame();
	}

	/// <summary>Swipes along these points, which are given in pixels from the lower left corner.</summary>
	public void Swipe(double seconds, params Vector2[] points)
	{
		Pointer.Push(new(points[0], false, time));
		Frame();
		var from = time;
		const int Steps = 24;
		var sent = 0;
		while (sent <= Steps)
		{
			for (; sent <= Steps && seconds * sent / Steps <= time - from + FrameTime; sent++)
			{
				var progress = (float)sent / Steps * (points.Length - 1);
				var i = Math.Min((int)progress, points.Length - 2);
				Pointer.Push(new(Vector2.Lerp(points[i], points[i + 1], progress - i), true, from + seconds * sent / Steps));
			}
			Frame();
		}
		Pointer.Push(new(points[^1], false, from + seconds));
		Frame();
	}

	/// <summary>Drags a slider from its centre to one of its ends.</summary>
	public void Slide(string name, bool up)
	{
		Until(() => CanTap(name), $"{name} to be clickable");
		var middle = CenterOf(FindClickable(name)!);
		Swipe(0.2, middle, middle + new Vector2(up ? 300 : -300, 0));
	}

	public void Press(string key)
	{
		Keys.Push(key);
		Frame();
		Frame();
	}

	public void Type(string text)
	{
		Keys.Type(text);
		Frame();
	}

	/// <summary>Waits until the screen has settled, then saves a screenshot for people to look at.</summary>
	public void SaveScreenshot(string name, double settleTime = 0.8)
	{
		Wait(settleTime);
		Screenshots.Save(Path.Combine(ScreenshotFolder, $"{++screenshotCount:00}-{name}.png"));
	}

	public void Dispose()
	{
		Stop();
		Log.Written -= AddToLog;
		Clock.Provider = systemClock;
		Directory.Delete(folder, recursive: true);
	}
}
