/*
 * Reports whether the target game's prizes are doubled, which costs diamonds unless they already
 * were.
 */
using Zt4Proto;

namespace Server;

sealed class DoubleTargets : Handler<DoubleGameRewardMsg>
{
	protected override void Handle(Session session, DoubleGameRewardMsg request) =>
		session.Send(new DoubleGameRewardMsg { Succeeded = World.TargetGames.Double(session) });
}
