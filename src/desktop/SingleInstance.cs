using System.Diagnostics;
using Base;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>
/// Brings the running game to the front if the player tries to start it again. The two processes communicate through files in the data
/// folder.
/// </summary>
/// <param name="data">The folder that both processes use</param>
/// <param name="server">The server from this process's command line, or an empty string if there is none</param>
sealed class SingleInstance(string data, string server)
{
	static readonly TimeSpan checkInterval = TimeSpan.FromSeconds(0.5), timeout = TimeSpan.FromSeconds(3);

	/// <summary>Asks the running game to come to the front. Contains the server from the second process's command line.</summary>
	readonly string request = Path.Combine(data, "come-forward");

	/// <summary>The running game renames the request to this file if the player wants to play on another server.</summary>
	readonly string refusal = Path.Combine(data, "other-server");

	long lastCheck;

	/// <summary>Brings the window to the front if the player has tried to start the game again on the same server.</summary>
	public void Answer()
	{
		if (Stopwatch.GetElapsedTime(lastCheck) < checkInterval)
			return;
		lastCheck = Stopwatch.GetTimestamp();
		if (File.Exists(request))
			AnswerRequest();
	}

	// Only call this if there is a request, because the lambda expression makes the whole method allocate memory.
	void AnswerRequest()
	{
		var wanted = "";
		if (!Try(() => wanted = File.ReadAllText(request)))
			return;
		if (wanted != "" && wanted != server)
		{
			Try(() => File.Move(request, refusal, overwrite: true));
			return;
		}
		if (!Take())
			return;
		if (IsWindowMinimized())
			RestoreWindow();
		SetWindowFocused();
	}

	/// <summary>
	/// Asks the running game to come to the front. Returns false if it's connected to another server, or doesn't answer, for example because
	/// it's frozen.
	/// </summary>
	public bool Call()
	{
		Win32.LetOthersComeForward();
		if (!Try(() => File.Delete(refusal)) || !Try(() => SafeFile.Write(request, server)))
			return false;
		for (var since = Stopwatch.GetTimestamp(); File.Exists(request); Thread.Sleep(50))
			if (Stopwatch.GetElapsedTime(since) > timeout)
			{
				Take();
				return false;
			}
		if (!File.Exists(refusal))
			return true;
		Try(() => File.Delete(refusal));
		return false;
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
