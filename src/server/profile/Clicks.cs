/*
 * Adds the click counts that a client reports to one database row per day and button, with limits
 * on what a single message can contribute.
 */
using Zt4Proto;

namespace Server;

/// <summary>Adds up by day which buttons players use.</summary>
sealed class Clicks : Handler<ClickStatisticsMsg>
{
	const int MostButtons = 50, LongestName = 64;

	protected override void Handle(Session session, ClickStatisticsMsg told)
	{
		// Entries after the 50th are ignored, longer names are skipped, and a count of 25000 adds
		// only 10000.
		foreach (var (button, count) in told.ButtonClickCount.Take(MostButtons))
			if (button.Length <= LongestName)
				World.Store.Change("INSERT INTO click (day, button, count) VALUES ($1, $2, $3) ON CONFLICT (day, button) DO UPDATE SET count = count + $3",
					World.Now / 86400, button, Math.Min(count, 10000));
	}
}
