using Zt4Proto;

namespace Server;

/// <summary>A player uses a skill. It costs an item, against robots too; when none is left a bundle is bought on the spot.</summary>
sealed class SkillUse : MatchHandler<UseSkillMsg>
{
	const int MostARound = 2;

	protected override void Handle(Match match, Side side, UseSkillMsg use)
	{
		var player = World.Players[side.Id];
		if (!match.IsRoundOpen || !match.Terms.Skills || side.SkillsUsed >= MostARound
			|| !IsInSlot(player, (uint)use.SkillId, isShooter: side == match.Shooter)
			|| !World.Skills.Spend(side.Session!, (uint)use.SkillId))
			return;

		side.SkillsUsed++;
		side.Deeds.Skills.Add((uint)use.SkillId);
		use.PlayerId = (int)side.Id;
		use.SkillLevel = player.Skills[(uint)use.SkillId].SkillLevel;
		(side == match.Shooter ? side.Round.ShooteruseSkillMsgs : side.Round.KeeperuseSkillMsgs).Add(use);
		match.Other(side).Send(use);
	}

	static bool IsInSlot(Player player, uint skill, bool isShooter) => skill != 0 && player.Slots.Any(slot =>
		slot.GrooveState == GrooveState.Opened && (isShooter ? slot.ShootSkillId : slot.KeepSkillId) == skill);
}
