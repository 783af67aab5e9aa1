using System.Diagnostics;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>
/// Brings the running game to the front if the player tries to start it again. The two processes communicate through a file in the data
/// folder.
/// </summary>
sealed class SecondStart(string data)
{
	static readonly TimeSpan checkInterval = TimeSpan.FromSeconds(0.5), timeout = TimeSpan.FromSeconds(3);

	readonly string request = Path.Combine(data, "come-forward");
	long lastCheck;

	/// <summary>Brings the window to the front if the player has tried to start the game again.</summary>
	public void Answer()
	{
		if (Stopwatch.GetElapsedTime(lastCheck) < checkInterval)
			return;
		lastCheck = Stopwatch.GetTimestamp();
		if (!File.Exists(request) || !Take())
			return;
		if (IsWindowMinimized())
			RestoreWindow();
		SetWindowFocused();
	}

	/// <summary>Asks the running game to come to the front. Returns false if it doesn't answer, for example because it's frozen.</summary>
	public bool Call()
	{
		Win32.LetOthersComeForward();
		if (!Try(() => File.WriteAllText(request, "")))
			return false;
		for (var since = Stopwatch.GetTimestamp(); File.Exists(request); Thread.Sleep(50))
			if (Stopwatch.GetElapsedTime(since) > timeout)
			{
				Take();
				return false;
			}
		return true;
	}

	bool Take() => Try(() => File.Delete(request));

	/// <summary>
	/// Runs a file operation and returns whether it succeeded. It can fail if the player has started the game twice, because both processes
	/// access the same file.
	/// </summary>
	static bool Try(Action work)
	{
		try
		{
			work();
			return true;
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			return false;
		}
	}
}
