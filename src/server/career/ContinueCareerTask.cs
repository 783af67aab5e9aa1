/*
 * Tries to continue a career level; if Continue returns null, the reply carries ErrCode 1 and
 * ContinuesLeft's count.
 */
using Zt4Proto;

namespace Server;

sealed class ContinueCareerTask : Handler<PveRestartLevelMsg>
{
	protected override void Handle(Session session, PveRestartLevelMsg request)
	{
		var left = World.Careers.Continue(session);
		session.Send(new PveRestartLevelMsg { ErrCode = left == null ? 1 : 0, RemainAdsCount = left ?? World.Careers.ContinuesLeft(session.Player) });
	}
}
