/*
 * Spends the skill reported during a career match, ignoring messages without UseSkillMsg.
 */
using Zt4Proto;

namespace Server;

sealed class CareerSkill : Handler<PveUseSkillMsg>
{
	protected override void Handle(Session session, PveUseSkillMsg message)
	{
		if (message.UseSkillMsg is { } use)
			World.Skills.Spend(session, (uint)use.SkillId);
	}
}
