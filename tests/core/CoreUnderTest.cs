using System.Diagnostics;
using Base;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>The game without a server, over the real content and an empty data folder, with a clock of its own.</summary>
sealed class CoreUnderTest : IDisposable
{
	readonly TimeProvider systemClock = Clock.Provider;

	public string Folder { get; } = Directory.CreateTempSubdirectory("penalty-core-").FullName;

	public ServerClock Time { get; } = new();

	public List<string> Log { get; } = [];

	/// <summary>Without those of the loading screen, which finds no server here.</summary>
	public IEnumerable<string> Errors => Log.Where(static l => l.StartsWith("error") && !l.Contains("[Download]") && !l.Contains("[VCLoad]"));

	public CoreUnderTest()
	{
		Base.Log.Written += AddToLog;
		RandomSeed.Apply();
		Clock.Provider = Time;
		Screen.SetSize(1280, 720);
		Start();
	}

	void Start() => GameProgram.Start(new(ServerUnderTest.ContentFolder, Folder, new MemoryNetwork(), "127.0.0.1", 1, 0));

	/// <summary>Closes the game and starts it over what it stored.</summary>
	public void Restart()
	{
		GameProgram.Stop();
		Start();
	}

	void AddToLog(string kind, string text)
	{
		lock (Log)
			Log.Add($"{kind}: {text}");
	}

	public void Frame(float seconds = 1 / 30f)
	{
		Time.Advance(seconds);
		BackgroundWork.WaitForAll();
		GameProgram.Frame(seconds);
	}

	public void Frames(int count, float seconds = 1 / 30f)
	{
		for (; count > 0; count--)
			Frame(seconds);
	}

	/// <summary>Scenes are read on other threads, so their end takes real time.</summary>
	public void Until(Func<bool> holds)
	{
		for (var watch = Stopwatch.StartNew(); !holds(); Thread.Sleep(1))
		{
			Assert.True(watch.Elapsed < ChildProcess.Timeout, string.Join('\n', Log.TakeLast(40)));
			Frame();
		}
	}

	public void Dispose()
	{
		GameProgram.Stop();
		Base.Log.Written -= AddToLog;
		Clock.Provider = systemClock;
		Directory.Delete(Folder, recursive: true);
	}
}
