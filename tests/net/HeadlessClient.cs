/*
 * Runs the game's client code in the test process, connected to a MemoryNetwork and driven by a
 * ServerClock. The constructor replaces the clock, starts the game and initialises its managers by
 * hand. After that, time only moves when a test calls Frame, directly or through Frames, Wait or
 * Until. Messages that reach the registered recorder and everything logged are kept for
 * assertions. Clock and log are static, so Dispose must undo the changes to them.
 */
using Base;
using Engine;
using Google.Protobuf;
using ZT4;
using ZT4.Client;
using Zt4Proto;

namespace Tests.Net;

/// <summary>
/// The client's network connection, player data and match clock, without scenes or user interface. The test controls its frames.
/// </summary>
sealed class HeadlessClient : IDisposable
{
	const float FrameTime = 1 / 30f;

	readonly string folder = Directory.CreateTempSubdirectory("penalty-bare-").FullName;
	/// <summary>
	/// Field initialisers run before the constructor's body, so this holds the provider that was
	/// set before the constructor replaces it.
	/// </summary>
	readonly TimeProvider systemClock = Clock.Provider;
	readonly MessageRecorder recorder;

	public ServerClock Time { get; }

	public MemoryNetwork Network { get; }

	/// <summary>Called before each frame, so that tests can simulate the server or the opponent.</summary>
	public Action? BeforeFrame { get; set; }

	public List<string> Log { get; } = [];

	public IEnumerable<string> Errors => Log.Where(l => l.StartsWith("error"));

	public HeadlessClient(MemoryNetwork? network = null, ServerClock? time = null)
	{
		Network = network ?? new();
		Time = time ?? new();
		Clock.Provider = Time;
		RandomSeed.Apply();
		// Subscribing before the start also captures errors that the start itself logs.
		Base.Log.Written += AddToLog;
		GameProgram.Start(new(ServerUnderTest.ContentFolder, folder, Network, "127.0.0.1", 1, 0));
		GameBoot.Instance.Node.Destroy();
		_ = GameConfigurations.Instance;
		TextManager.Instance.Initial();
		ViewManager.Instance.Initial();
		Game.Instance.Initial();
		Application.Instance.Initial = true;

		recorder = Node.Create("Witness").Add<MessageRecorder>();
		EntityManager.Instance.RegisterEntity(recorder);
	}

	void AddToLog(string kind, string text)
	{
		lock (Log)
			Log.Add($"{kind}: {text}");
	}

	/// <summary>Adds the two players of a match without 3D models.</summary>
	public (Player Me, Player Opponent) AddPlayers(bool robot)
	{
		var me = Add(Etype.MyPlayer);
		var opponent = Add(Etype.OppPlayer);
		me.Profile.BasicData = new() { Id = 7 };
		opponent.Profile.BasicData = new() { Id = 8, IsRobot = robot, RobotGrade = 1 };
		return (me, opponent);

		static Player Add(Etype type)
		{
			var node = Node.Create(type.ToString());
			node.Active = false;
			var player = node.Add<Player>();
			player.PlayerType = type;
			EntityManager.Instance.RegisterEntity(player);
			return player;
		}
	}

	public void Frame()
	{
		BeforeFrame?.Invoke();
		// The clock advances first and by the same step, so the game's frame already sees the time
		// at its end.
		Time.Advance(FrameTime);
		GameProgram.Frame(FrameTime);
	}

	public void Frames(int count)
	{
		for (; count > 0; count--)
			Frame();
	}

	/// <summary>
	/// Rounding matters because 1 / 30f is slightly more than a thirtieth: one second gives
	/// 29.999998, which a plain cast would cut to 29 frames.
	/// </summary>
	public void Wait(double seconds) => Frames((int)Math.Round(seconds / FrameTime));

	/// <summary>
	/// The condition is checked before each frame, so one that already holds costs no frame. The
	/// limit counts simulated time: 20 seconds are 600 frames, however fast they run.
	/// </summary>
	public void Until(Func<bool> condition, double seconds = 20)
	{
		for (var framesLeft = seconds / FrameTime; !condition(); framesLeft--)
		{
			Assert.True(framesLeft > 0, $"The condition wasn't met in time.\n{string.Join('\n', Log.TakeLast(30))}");
			Frame();
		}
	}

	/// <summary>Returns how often the client has received a message or event with this code.</summary>
	public int CountReceived(OPCODE_GAME code) => recorder.Messages.Count(m => m.OpCode() == code);

	public IEnumerable<IMessage> Messages => recorder.Messages;

	public void Dispose()
	{
		// The game stops while its log, clock and folder are still in place, and the folder is
		// deleted last.
		GameProgram.Stop();
		Base.Log.Written -= AddToLog;
		Clock.Provider = systemClock;
		Directory.Delete(folder, recursive: true);
	}

	sealed class MessageRecorder : Entity
	{
		public readonly List<IMessage> Messages = [];

		public override Etype GetEntityType() => Etype.Fan1;

		public override void ReciveMessage(IMessage message) => Messages.Add(message);
	}
}
