using Base;

namespace Tests;

/// <summary>
/// A running game with its own copy of the content. Tests can save files in it, as a designer would. All tests of the class share the game.
/// </summary>
public sealed class LiveContentFixture : IDisposable
{
	readonly List<string> log = [];

	internal ContentCopy Content { get; } = new();

	internal GameUnderTest Game { get; }

	public LiveContentFixture()
	{
		Game = new("live-content", Content.Folder);
		Game.Register("Ana");
		Log.Written += AddToLog;
	}

	void AddToLog(string kind, string text) => log.Add($"{kind}: {text}");

	/// <summary>Saves a content file and runs the game until it has reloaded the file.</summary>
	/// <returns>The warnings and errors that were logged</returns>
	internal List<string> Save(string file, Action<ContentCopy> save)
	{
		log.Clear();
		save(Content);
		// The operating system reports changed files after a short delay.
		for (var watch = System.Diagnostics.Stopwatch.StartNew(); !log.Exists(l => l.Contains("Reloaded") && l.Contains(file)); Thread.Sleep(1))
		{
			Assert.True(watch.Elapsed < ChildProcess.Timeout, $"{file} wasn't reloaded");
			Game.Frame();
		}
		Game.Wait(1);
		return log.FindAll(static l => !l.StartsWith("info"));
	}

	internal List<string> Change(string file, string oldText, string newText) =>
		Save(file, content => content.Change(file, oldText, newText));

	public void Dispose()
	{
		Log.Written -= AddToLog;
		Game.Dispose();
		Content.Dispose();
	}
}
