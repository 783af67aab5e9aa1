using System.Globalization;

namespace ZT4.Client;

// The logs of the practice range. Each visit gets its own folder, and each shot its own file.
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
		// A series of automatic shots ends with a report, so it doesn't need a text log.
		if (replayFile == null)
			SimpleLog.Instance.CreateLog($"round-{shots++.ToString(CultureInfo.InvariantCulture)}.txt", withText: autoKickConfig == null);
		else
			SimpleLog.Instance.CreateLog("replay.txt");
	}
}
