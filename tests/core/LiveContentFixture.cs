using Base;

namespace Tests;

/// <summary>One game over content of its own, in which files are saved as a designer would. The tests of the class share it.</summary>
public sealed class LiveContentFixture : IDisposable
{
	readonly List<string> log = [];

	internal ContentCopy Content { get; } = new();

	internal GameUnderTest Game { get; }

	public LiveContentFixture()
	{
		Game = new("live-content", Content.Folder);
		Game.Register("Ana");
		Log.Written += Note;
	}

	void Note(string kind, string text) => log.Add($"{kind}: {text}");

	/// <summary>Lets the game run until it has seen what is saved.</summary>
	/// <returns>What it has against it.</returns>
	internal List<string> Save(string file, Action<ContentCopy> save)
	{
		log.Clear();
		save(Content);
		// The news comes from the system, in its own time.
		for (var watch = System.Diagnostics.Stopwatch.StartNew(); !log.Exists(l => l.Contains("Reloaded") && l.Contains(file)); Thread.Sleep(1))
		{
			Assert.True(watch.Elapsed < ChildProcess.Timeout, $"{file} went unnoticed");
			Game.Frame();
		}
		Game.Wait(1);
		return log.FindAll(static l => !l.StartsWith("info"));
	}

	internal List<string> Change(string file, string old, string now) => Save(file, content => content.Change(file, old, now));

	public void Dispose()
	{
		Log.Written -= Note;
		Game.Dispose();
		Content.Dispose();
	}
}
