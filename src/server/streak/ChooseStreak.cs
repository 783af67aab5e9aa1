/*
 * Passes the player's choice to continue or end their streak to Streaks.Choose, which sends the
 * answer.
 */
using Zt4Proto;

namespace Server;

sealed class ChooseStreak : Handler<WinningStreakChallengeMsg>
{
	protected override void Handle(Session session, WinningStreakChallengeMsg request) => World.Streaks.Choose(session, request.ContinueChanllenge);
}
