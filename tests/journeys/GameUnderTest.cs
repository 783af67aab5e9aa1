using System.Numerics;
using Base;
using Engine;
using Server;
using ZT4.Client;
using static Engine.ClickTargets;

namespace Tests;

/// <summary>The real game against the real server, without a window: a test clock, bytes in memory, and a hand that touches what it sees.</summary>
sealed class GameUnderTest : IDisposable
{
	/// <summary>Seconds of one rendered frame: how fast the machine is.</summary>
	public float FrameTime { get; set; } = 1 / 30f;

	/// <summary>From the next start on the game knows that nobody else reaches its server.</summary>
	public bool HasLocalServer { get; set; }

	/// <summary>Whose server the game meets from the next start on: a folder of its own for its store, and the address at which it is found. At home there is none.</summary>
	public (string Store, string Address) Visited { get; set; } = ("server", "");

	/// <summary>Moves the game by one frame. Whoever measures frames puts himself in between.</summary>
	public Action<float> Step { get; set; } = GameProgram.Frame;

	/// <summary>Folders of pictures that this run has begun anew. Several tests may share one.</summary>
	static readonly HashSet<string> begun = [];

	readonly string folder = Directory.CreateTempSubdirectory("penalty-journey-").FullName;
	readonly List<string> log = [];
	readonly ServerClock clock = new();
	readonly TimeProvider systemClock = Clock.Provider;
	double time;
	int pictures;

	/// <summary>Seconds since the journey began.</summary>
	public double Now => time;

	public MemoryNetwork Network { get; private set; } = new();

	public ServerHost Server { get; private set; } = null!;

	/// <summary>Errors that the game or the server logged, and what they looked for in vain, such as a picture.</summary>
	public IEnumerable<string> Errors => log.Where(l => l.StartsWith("error") || l.StartsWith("warn: No "));

	/// <summary>The same without the words about a link that a test has cut.</summary>
	public IEnumerable<string> Faults => Errors.Where(e => !e.Contains("Broadcast shutdown message") && e != "error: ShutDown");

	/// <summary>Between two frames, when the window would draw.</summary>
	public event Action? Drawing;

	/// <summary>Whose server it is: a second player comes to the first one's.</summary>
	readonly (int Login, int Content)? remoteServer;

	readonly INetwork? remoteNetwork;

	readonly string? liveContent;

	readonly bool lesson, sandbox;

	readonly (bool Game, bool Server) debug;

	string Content => liveContent ?? ServerUnderTest.ContentFolder;

	/// <param name="journey">names the folder of its pictures</param>
	/// <param name="liveContent">content of the test's own, which it may change while the game runs</param>
	/// <param name="lesson">newcomers are taught first, and led afterwards</param>
	/// <param name="debug">the game is a developer's</param>
	/// <param name="debugServer">and so is its server</param>
	/// <param name="sandbox">the server plays the partners</param>
	public GameUnderTest(string journey, string? liveContent = null, bool lesson = false, bool debug = false, bool debugServer = true, bool sandbox = false)
		: this(journey, null, null, null, liveContent, lesson, (debug, debug && debugServer), sandbox)
	{
	}

	/// <summary>A player at a server that someone else steps, with the clock that someone else moves.</summary>
	public GameUnderTest(string journey, INetwork network, TimeProvider time, int loginPort, int contentPort)
		: this(journey, (loginPort, contentPort), network, time)
	{
	}

	GameUnderTest(string journey, (int, int)? guestAt, INetwork? line, TimeProvider? time, string? liveContent = null, bool lesson = false, (bool, bool) debug = default,
		bool sandbox = false)
	{
		(this.remoteServer, this.remoteNetwork, this.liveContent, this.lesson, this.debug, this.sandbox) = (guestAt, line, liveContent, lesson, debug, sandbox);
		Journey = journey;
		if (begun.Add(Pictures) && Directory.Exists(Pictures))
			Directory.Delete(Pictures, recursive: true);
		Log.Written += Note;
		Clock.Provider = time ?? clock;
		Screen.SetSize(1280, 720);
		RandomSeed.Apply();
		Start();
	}

	string Journey { get; }

	string Pictures => Path.Combine(Screenshots.Folder, Journey);

	void Note(string kind, string text)
	{
		lock (log)
			log.Add($"{kind}: {text}");
	}

	void Start()
	{
		if (remoteServer == null)
			Server = new(new(Path.Combine(folder, Visited.Store), Content) { Debug = debug.Server, Sandbox = sandbox }, Network, clock, RandomSeed.Seed);
		var (login, content) = remoteServer ?? (Server.LoginPort, Server.ContentPort);
		GameProgram.Start(new(Content, PlayerFolder.For(folder, Visited.Address), remoteNetwork ?? Network, "127.0.0.1", login, content)
		{
			WatchContent = liveContent != null,
			HasTutorial = lesson,
			HasLocalServer = HasLocalServer,
			Debug = debug.Game,
			ServerTablesSaved = () => Server.ReloadTables(),
		});
	}

	/// <summary>Ends the server and starts it again over its store, at the same address, after a while.</summary>
	public void RestartServer(double pause)
	{
		ServerOptions options = new(Path.Combine(folder, Visited.Store), Content, Server.LoginPort, 0, Server.ContentPort) { Debug = debug.Server, Sandbox = sandbox };
		Server.Dispose();
		Server = null!;
		Wait(pause);
		Server = new(options, Network, clock, RandomSeed.Seed + 1);
	}

	/// <summary>Lets nobody in any more.</summary>
	public void CloseServer(string reason) => File.WriteAllText(Path.Combine(folder, Visited.Store, "maintenance.txt"), reason);

	/// <summary>The player's link as the server sees it; null while there is none.</summary>
	public Session? Link => Server.World.Online.GetValueOrDefault(DataCenter.Instance.MyId);

	/// <summary>Changes what the server knows of the player.</summary>
	public void OnServer(Action<Server.World, Session> change) => Assert.True(Server.World.Do("test", () => change(Server.World, Link!)));

	/// <summary>Closes game and server and starts both over what they stored.</summary>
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
		Step(FrameTime);
		Drawing?.Invoke();
		Screenshots.Frame();
	}

	/// <summary>All that a frame needs from outside: time passes, the server answers.</summary>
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

	/// <summary>Lets the game go on until something holds; fails with the log's end if it never does.</summary>
	public void Until(Func<bool> holds, string what, double seconds = 60)
	{
		for (var end = time + seconds; !holds();)
		{
			if (time > end)
			{
				Picture("failed", 0);
				Assert.Fail($"{what}: not within {seconds} s.\n{Describe()}");
			}
			Frame();
		}
	}

	public string Describe() => $"On the screen: {string.Join(", ", Visible().Select(n => n.Name).Distinct().Take(80))}\n{string.Join('\n', log.TakeLast(60))}";

	/// <summary>The first node of this name that is switched on.</summary>
	public Node? Find(string name) => Visible().FirstOrDefault(n => n.Name == name);

	public bool Shows(string name) => Find(name) != null;

	/// <summary>Whether a touch in the middle of the widget reaches it. A disabled button can't be tapped.</summary>
	public bool CanTap(string name) => Touchable(name) != null;

	static Node? Touchable(string name) => Visible().FirstOrDefault(n => n.Name == name && n.GetAbove<Button>() is not { Interactable: false } && CanClick(n));

	/// <summary>Everything that answers a touch now.</summary>
	public List<Node> Touchables() => [.. Visible().Where(n => n.Components.Any(c => c is IPointerClick && c.Active) && CanClick(n))];

	static Node? Top(Node node) => UIPointer.Hit(Middle(node));

	public static Vector2 Middle(Node node) => ClickTargets.Center(node);

	/// <summary>Waits until the widget can be touched, then touches it.</summary>
	public void Tap(string name)
	{
		Until(() => CanTap(name), $"a touch on {name} (over it lies {(Find(name) is { } n ? Top(n)?.Path : "nothing, it is not there")})");
		Touch(Middle(Touchable(name)!));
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

	/// <summary>A flick through these points, given in pixels from the lower left.</summary>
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
				var along = (float)sent / Steps * (points.Length - 1);
				var i = Math.Min((int)along, points.Length - 2);
				Pointer.Push(new(Vector2.Lerp(points[i], points[i + 1], along - i), true, from + seconds * sent / Steps));
			}
			Frame();
		}
		Pointer.Push(new(points[^1], false, from + seconds));
		Frame();
	}

	/// <summary>Pulls a slider from its middle to one of its ends.</summary>
	public void Slide(string name, bool up)
	{
		Until(() => CanTap(name), $"a hand on {name}");
		var middle = Middle(Touchable(name)!);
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

	/// <summary>Leaves a picture of the screen once it has settled, for people to look at.</summary>
	public void Picture(string name, double settle = 0.8)
	{
		Wait(settle);
		Screenshots.Save(Path.Combine(Pictures, $"{++pictures:00}-{name}.png"));
	}

	public void Dispose()
	{
		Stop();
		Log.Written -= Note;
		Clock.Provider = systemClock;
		Directory.Delete(folder, recursive: true);
	}
}
