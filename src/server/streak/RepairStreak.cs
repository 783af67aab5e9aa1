using Zt4Proto;

namespace Server;

sealed class RepairStreak : Handler<WinningStreakFailContinueMsg>
{
	protected override void Handle(Session session, WinningStreakFailContinueMsg ask) => World.Streaks.Repair(session, withCoins: ask.ContinueType == 1);
}
