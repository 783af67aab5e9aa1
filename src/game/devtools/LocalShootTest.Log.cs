using System.Globalization;

namespace ZT4.Client;

// One folder for a stay in the range, one file for each shot.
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
		// A run of a thousand shots is read from its report.
		if (replayFile == null)
			SimpleLog.Instance.CreateLog($"round-{shots++.ToString(CultureInfo.InvariantCulture)}.txt", withText: autoKickConfig == null);
		else
			SimpleLog.Instance.CreateLog("replay.txt");
	}
}
