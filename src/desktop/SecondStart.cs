using System.Diagnostics;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Who starts the game a second time wants to see the one that runs. The two meet at a file in the data folder.</summary>
sealed class SecondStart(string data)
{
	static readonly TimeSpan lookEvery = TimeSpan.FromSeconds(0.5), patience = TimeSpan.FromSeconds(3);

	readonly string call = Path.Combine(data, "come-forward");
	long looked;

	/// <summary>The game that runs comes to the front when it is called.</summary>
	public void Answer()
	{
		if (Stopwatch.GetElapsedTime(looked) < lookEvery)
			return;
		looked = Stopwatch.GetTimestamp();
		if (!File.Exists(call) || !Take())
			return;
		if (IsWindowMinimized())
			RestoreWindow();
		SetWindowFocused();
	}

	/// <summary>Calls the game that runs. False when it does not answer, as one that hangs.</summary>
	public bool Call()
	{
		Win32.LetOthersComeForward();
		if (!Try(() => File.WriteAllText(call, "")))
			return false;
		for (var since = Stopwatch.GetTimestamp(); File.Exists(call); Thread.Sleep(50))
			if (Stopwatch.GetElapsedTime(since) > patience)
			{
				Take();
				return false;
			}
		return true;
	}

	bool Take() => Try(() => File.Delete(call));

	/// <summary>On some systems a file that the other has open cannot be touched.</summary>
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
