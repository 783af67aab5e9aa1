using System.Globalization;

namespace ZT4.Client;

// Logging. Each visit to the practice range gets its own folder, and each shot its own file.
partial class LocalShootTest
{
	const int MaxRounds = 60;

	static int shots;

	static void StartLog()
	{
		shots = 0;
		SimpleLog.Instance.BeginFolder();
	}

	void BeginRoundLog()
	{
		// Automatic shots don't need a text log, because a report follows at the end.
		if (replayFile == null)
			SimpleLog.Instance.CreateLog($"round-{shots++.ToString(CultureInfo.InvariantCulture)}.txt", withText: autoKickConfig == null);
		else
			SimpleLog.Instance.CreateLog("replay.txt");
	}
}
