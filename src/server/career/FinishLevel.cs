/*
 * Hands BaseNum and SubNum to World.Careers.Finish without replying itself.
 */
using Zt4Proto;

namespace Server;

sealed class FinishLevel : Handler<PveLevelFinishMsg>
{
	protected override void Handle(Session session, PveLevelFinishMsg told) => World.Careers.Finish(session, told.BaseNum, told.SubNum);
}
