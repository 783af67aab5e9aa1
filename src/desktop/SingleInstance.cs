using System.Diagnostics;
using Base;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>
/// Brings the running game to the front if the player tries to start it again. The two processes communicate through files in the data
/// folder.
/// </summary>
/// <param name="dataFolder">The folder that both processes use</param>
/// <param name="server">The server from this process's command line, or an empty string if there is none</param>
sealed class SingleInstance(string dataFolder, string server)
{
	static readonly TimeSpan checkInterval = TimeSpan.FromSeconds(0.5), timeout = TimeSpan.FromSeconds(3);

	/// <summary>Asks the running game to come to the front. Contains the server from the second process's command line.</summary>
	readonly string showWindowRequestFile = Path.Combine(dataFolder, "come-forward");

	/// <summary>The running game renames the request to this file if the player wants to play on another server.</summary>
	readonly string refusalFile = Path.Combine(dataFolder, "other-server");

	long lastCheck;

	/// <summary>Brings the window to the front if the player has tried to start the game again on the same server.</summary>
	public void CheckForRequest()
	{
		if (Stopwatch.GetElapsedTime(lastCheck) < checkInterval)
			return;
		lastCheck = Stopwatch.GetTimestamp();
		if (File.Exists(showWindowRequestFile))
			AnswerShowWindowRequest();
	}

	// Only call this if there is a request, because the lambda expression makes the whole method allocate memory.
	void AnswerShowWindowRequest()
	{
		var requestedServer = "";
		if (!Try(() => requestedServer = File.ReadAllText(showWindowRequestFile)))
			return;
		if (requestedServer != "" && requestedServer != server)
		{
			Try(() => File.Move(showWindowRequestFile, refusalFile, overwrite: true));
			return;
		}
		if (!DeleteRequest())
			return;
		if (IsWindowMinimized())
			RestoreWindow();
		SetWindowFocused();
	}

	/// <summary>
	/// Asks the running game to come to the front. Returns false if it's connected to another server, or doesn't answer, for example because
	/// it's frozen.
	/// </summary>
	public bool ShowRunningInstance()
	{
		Win32.LetOthersTakeFocus();
		if (!Try(() => File.Delete(refusalFile)) || !Try(() => SafeFile.Write(showWindowRequestFile, server)))
			return false;
		for (var start = Stopwatch.GetTimestamp(); File.Exists(showWindowRequestFile); Thread.Sleep(50))
			if (Stopwatch.GetElapsedTime(start) > timeout)
			{
				DeleteRequest();
				return false;
			}
		if (!File.Exists(refusalFile))
			return true;
		Try(() => File.Delete(refusalFile));
		return false;
	}

	bool DeleteRequest() => Try(() => File.Delete(showWindowRequestFile));

	/// <summary>
	/// Runs a file operation and returns whether it succeeded. It can fail if the player has started the game twice, because both processes
	/// access the same file.
	/// </summary>
	static bool Try(Action fileOperation)
	{
		try
		{
			fileOperation();
			return true;
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			return false;
		}
	}
}
