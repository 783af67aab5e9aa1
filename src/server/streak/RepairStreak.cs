/*
 * Forwards a streak repair to Streaks.Repair, where ContinueType 1 pays with coins and other
 * values use a video.
 */
using Zt4Proto;

namespace Server;

sealed class RepairStreak : Handler<WinningStreakFailContinueMsg>
{
	protected override void Handle(Session session, WinningStreakFailContinueMsg request) =>
		World.Streaks.Repair(session, withCoins: request.ContinueType == 1);
}
