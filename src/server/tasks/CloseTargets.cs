/*
 * Ends the player's target game and pays its prizes, keeping unused balls.
 */
using Zt4Proto;

namespace Server;

sealed class CloseTargets : Handler<SendGameRewardMail>
{
	protected override void Handle(Session session, SendGameRewardMail message) => World.TargetGames.PayRewards(session.Player);
}
