using Zt4Proto;

namespace Server;

/// <summary>
/// Puts a skill into one of the player's skill slots, or removes it. Each slot holds one skill for shooting and one for keeping.
/// </summary>
sealed class ChangeSlot : Handler<ChangeSkillGrooveMsg>
{
	protected override void Handle(Session session, ChangeSkillGrooveMsg request)
	{
		var answer = request.Clone();
		answer.Succeeded = Change(session.Player, request);
		session.Send(answer);
	}

	bool Change(Player player, ChangeSkillGrooveMsg request)
	{
		if (request.GroovePos >= player.Slots.Count || request.GrooveType is not (GrooveType.ShootGroove or GrooveType.KeepGroove))
			return false;

		var isShooting = request.GrooveType == GrooveType.ShootGroove;
		var slot = player.Slots[(int)request.GroovePos];
		var skill = request.ChangeType == ChangeGrooveType.AddSkill ? request.SkillId : 0;
		if (skill != 0 && !(slot.GrooveState == GrooveState.Opened && Fits(player, skill, isShooting)))
			return false;

		if (isShooting)
			slot.ShootSkillId = skill;
		else
			slot.KeepSkillId = skill;
		return true;
	}

	/// <summary>
	/// Whether the player owns a skill that suits the role (shooting or keeping) and isn't in a skill slot for this role yet.
	/// </summary>
	bool Fits(Player player, uint skill, bool isShooting) =>
		player.Skills.GetValueOrDefault(skill) is { OwnedCount: > 0 }
		&& World.Catalogues.Skills.Skills.TryGetValue(skill, out var entry)
		&& entry.SkillData.TurnType is var type
		&& (type == SkillType.CommonSkill || type == (isShooting ? SkillType.ShootSkill : SkillType.KeepSkill))
		&& player.Slots.All(s => (isShooting ? s.ShootSkillId : s.KeepSkillId) != skill);
}
