using System.Diagnostics;
using Base;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>Runs the game without a server. Uses the real content, an empty data folder and a simulated clock.</summary>
sealed class CoreUnderTest : IDisposable
{
	readonly TimeProvider systemClock = Clock.Provider;

	public string Folder { get; } = Directory.CreateTempSubdirectory("penalty-core-").FullName;

	public ServerClock Time { get; } = new();

	public List<string> Log { get; } = [];

	/// <summary>All logged errors, except those of the loading screen, which can't find a server in these tests.</summary>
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

	/// <summary>Closes the game and starts it again with the same data.</summary>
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

	public void RunFrames(int count, float seconds = 1 / 30f)
	{
		for (; count > 0; count--)
			Frame(seconds);
	}

	/// <summary>Runs the game until a condition is met. Scenes are loaded on other threads, so this takes real time.</summary>
	public void Until(Func<bool> condition)
	{
		for (var watch = Stopwatch.StartNew(); !condition(); Thread.Sleep(1))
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
