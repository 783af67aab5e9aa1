/*
 * Checks when SimpleLog creates match folders, which entries it writes and how many folders it
 * keeps, with the simulated clock determining the folder names.
 */
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public class GameLogTests
{
	[Fact]
	public void The_match_log_keeps_the_last_five_matches()
	{
		using var game = new CoreUnderTest();
		var log = SimpleLog.Instance;
		log.ReciveMessage(new StartGameMsg());
		Assert.Null(log.WriteRoundBuffer());
		Assert.False(Directory.Exists(log.LogRootDir));

		log.LogLevel = LogLevel.Info;
		game.Time.Set(new(2026, 12, 18, 2, 5, 9, TimeSpan.Zero));
		log.ReciveMessage(new StartGameMsg());
		// Folder names use a 12-hour clock, so 14:05:09 also becomes 020509. The suffix "-2" keeps
		// the second match apart from the first.
		game.Time.Set(new(2026, 12, 18, 14, 5, 9, TimeSpan.Zero));
		log.ReciveMessage(new StartGameMsg());
		Assert.Equal(["20261218-020509", "20261218-020509-2"], Folders());

		log.CreateLog("k-round-3.txt");
		log.LogDebug("debug");
		log.LogInfo("info");
		log.LogFatal("fatal");
		Game.Instance.SetKickSpot(2);
		Assert.EndsWith("20261218-020509-2/k-round-3rep2.bin", log.WriteRoundBuffer());
		log.Close();
		log.LogInfo("late");
		Assert.Equal(["info", "fatal"], File.ReadAllLines(Path.Combine(log.LogRootDir, "20261218-020509-2", "k-round-3.txt")));

		// Together with the two earlier matches this makes eight, of which five folders may
		// remain.
		for (var i = 0; i < 6; i++)
		{
			game.Time.Advance(60);
			log.ReciveMessage(new StartGameMsg());
		}
		Assert.Equal(5, Folders().Length);

		string[] Folders() => [.. Directory.GetDirectories(log.LogRootDir).Select(f => Path.GetFileName(f)).Order()];
	}
}
