using Base;
using Engine;

namespace ZT4.Client;

/// <summary>The whole game without its window. The program or a test starts it and gives it its frames.</summary>
public static class GameProgram
{
	public static GameOptions Options { get; private set; } = null!;

	/// <summary>The game asks to be closed.</summary>
	public static bool WantsQuit { get; set; }

	/// <summary>Why no game could begin; null while all is well.</summary>
	public static string? Failure { get; internal set; }

	static ContentWatch? watch;
	static bool opened;

	/// <summary>Opens the content and begins to read the first scenes. Who has a window to open meanwhile calls it before <see cref="Start"/>.</summary>
	public static void Open(string contentFolder)
	{
		var classes = Task.Run(static () => Template.Register(typeof(GameProgram).Assembly));
		Assets.Open(contentFolder);
		Assets.Preload<Csv>("DataDesign/MTF");
		Assets.Preload<Texture>("UI/Load/stadium");
		classes.GetAwaiter().GetResult();
		Assets.Preload("Scenes/Start", "Scenes/" + Constants.ArtSceneName, "Scenes/GameDesign", "Scenes/" + Constants.LogicSceneName);
		// The first effect takes long to read, whichever it is.
		Assets.Preload("Effects/GoalFireworks");
		opened = true;
	}

	public static void Start(GameOptions options)
	{
		Options = options;
		(WantsQuit, Failure) = (false, null);
		Log.File = new(Path.Combine(options.DataFolder, "log"));
		if (!opened)
			Open(options.ContentFolder);
		opened = false;
		Stored.Open(options.DataFolder);
		Clock.Scale = 1;
		Managers.Start();
		watch = options.WatchContent ? new(options.ContentFolder) : null;
		if (Scenes.Load("Start") == null)
			throw new InvalidDataException("The game can't start: its first scene is missing or damaged. Please reinstall the game.");
		Constants.DebugMode = options.Debug;
		if (options.Debug)
			Node.Create("Workshop").Add<Workshop>();
	}

	/// <summary>The server was still being opened when the game began, without its address. Now it listens.</summary>
	public static void SetServer(string server, int contentPort) => Options = Options with { ServerHost = server, ContentPort = contentPort };

	/// <summary>One rendered frame: input, then everything that moves. Drawing follows. No fault gets out of it.</summary>
	public static void Frame(float seconds)
	{
		Pointer.BeginFrame();
		Keys.BeginFrame();
		Fault.Guard(UIPointer.Frame, "The pointer");
		World.Frame(seconds);
		Stored.SaveWhenDue();
		if (watch?.Take() is { Length: > 0 } files)
			LiveContent.Apply(files);
	}

	public static void Stop()
	{
		// What is still being read would find the next game's content half open.
		BackgroundWork.WaitForAll();
		World.Quit();
		World.Clear();
		Singletons.Reset();
		Stored.Save();
		watch?.Dispose();
		watch = null;
		Log.File = null;
	}
}
