using Zt4Proto;

namespace Server;

sealed class ChooseStreak : Handler<WinningStreakChallengeMsg>
{
	protected override void Handle(Session session, WinningStreakChallengeMsg ask) => World.Streaks.Choose(session, ask.ContinueChanllenge);
}
