using System.Globalization;

namespace ZT4.Client;

// Writes a log file for each shot in the practice range.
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
		if (replayFile == null)
			// Automatic shots don't need a text log, because the series ends with a report.
			SimpleLog.Instance.CreateLog($"round-{shots++.ToString(CultureInfo.InvariantCulture)}.txt", withText: autoKickConfig == null);
		else
			SimpleLog.Instance.CreateLog("replay.txt");
	}
}
