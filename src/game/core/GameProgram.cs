using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Starts, runs and stops the game, with or without a window.</summary>
public static class GameProgram
{
	public static GameOptions Options { get; private set; } = null!;

	/// <summary>Whether the game should close.</summary>
	public static bool WantsQuit { get; set; }

	/// <summary>The error that prevented the game from starting, or null.</summary>
	public static string? Failure { get; internal set; }

	static ContentWatch? contentWatch;
	static bool isContentOpen;

	/// <summary>Opens the content folder and starts to load the first scenes. To save time, call this before the window opens.</summary>
	public static void Open(string contentFolder)
	{
		var registration = Task.Run(static () => Template.Register(typeof(GameProgram).Assembly));
		Assets.Open(contentFolder);
		Assets.Preload<Csv>("DataDesign/MTF");
		Assets.Preload<Texture>("UI/Load/stadium");
		registration.GetAwaiter().GetResult();
		Assets.Preload("Scenes/Start", "Scenes/" + Constants.ArtSceneName, "Scenes/GameDesign", "Scenes/" + Constants.LogicSceneName);
		// Load a particle effect early, because the first one takes longer to load than all later ones.
		Assets.Preload("Effects/GoalFireworks");
		isContentOpen = true;
	}

	public static void Start(GameOptions options)
	{
		Options = options;
		(WantsQuit, Failure) = (false, null);
		Log.File = new(Path.Combine(options.DataFolder, "log"));
		if (!isContentOpen)
			Open(options.ContentFolder);
		isContentOpen = false;
		SavedSettings.Open(options.DataFolder);
		Clock.Scale = 1;
		Managers.Start();
		contentWatch = options.WatchContent ? new(options.ContentFolder) : null;
		if (Scenes.Load("Start") == null)
			throw new InvalidDataException("The game can't start: its first scene is missing or damaged. Please reinstall the game.");
		Constants.DebugMode = options.Debug;
		if (options.Debug)
			Node.Create("DeveloperTools").Add<DeveloperTools>();
	}

	/// <summary>Connects the game to its local server, which only becomes ready after the game has started.</summary>
	/// <param name="recoverKey">Returns the given account key if it's valid, otherwise a new one. Null if the server has no players</param>
	public static void UseLocalServer(int contentPort, Func<string, string?> recoverKey)
	{
		Archive.RecoverAccount(recoverKey);
		Options = Options with { ServerHost = "127.0.0.1", ContentPort = contentPort };
	}

	/// <summary>Updates the game for one rendered frame, without drawing it.</summary>
	public static void Frame(float seconds)
	{
		Pointer.BeginFrame();
		Keys.BeginFrame();
		Fault.Guard(UIPointer.Frame, "The pointer");
		World.Frame(seconds);
		SavedSettings.SaveWhenDue();
		if (contentWatch?.Take() is { Length: > 0 } files)
			LiveContent.Apply(files);
	}

	public static void Stop()
	{
		// Before stopping the game, wait for files that are still loading in the background. Otherwise, a test that starts the game again in the
		// same process could get incomplete files.
		BackgroundWork.WaitForAll();
		World.Quit();
		World.Clear();
		Singletons.Reset();
		Constants.LocalTest = false;
		SavedSettings.Save();
		contentWatch?.Dispose();
		contentWatch = null;
		Log.File = null;
	}
}
