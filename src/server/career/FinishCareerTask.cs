/*
 * Passes a finished level's two numbers to World.Careers, sending no reply itself.
 */
using Zt4Proto;

namespace Server;

sealed class FinishCareerTask : Handler<PveLevelFinishMsg>
{
	protected override void Handle(Session session, PveLevelFinishMsg message) => World.Careers.Finish(session, message.BaseNum, message.SubNum);
}
