using Zt4Proto;

namespace Server;

sealed class CareerSkill : Handler<PveUseSkillMsg>
{
	protected override void Handle(Session session, PveUseSkillMsg told)
	{
		if (told.UseSkillMsg is { } use)
			World.Skills.Spend(session, (uint)use.SkillId);
	}
}
