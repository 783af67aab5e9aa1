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
			// Don't write text logs for automatic shots. The developer only needs their success rate, which is reported after the last shot.
			SimpleLog.Instance.CreateLog($"round-{shots++.ToString(CultureInfo.InvariantCulture)}.txt", withText: autoKickConfig == null);
		else
			SimpleLog.Instance.CreateLog("replay.txt");
	}
}
