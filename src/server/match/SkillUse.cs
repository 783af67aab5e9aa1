using Zt4Proto;

namespace Server;

/// <summary>
/// Uses one of the player's skill cards in the current round. If the player has none left, the server automatically sells them new ones.
/// </summary>
sealed class SkillUse() : MatchCommand<UseSkillMsg>(CommandSender.BothInRound, new(Burst: 5, Interval: 1))
{
	const int MaxPerRound = 2;

	protected override bool TryAccept(Match match, Side side, UseSkillMsg use) =>
		match.Terms.AllowsSkills && use.FrameId <= match.Round.Frames.LastSkillFrame && side.SkillsUsed < MaxPerRound
		&& IsInSlot(World.Players[side.Id], (uint)use.SkillId, isShooter: side == match.Shooter);

	protected override void Apply(Match match, Side side, UseSkillMsg use)
	{
		if (!World.Skills.Spend(side.Session!, (uint)use.SkillId))
			return;

		side.SkillsUsed++;
		side.Statistics.Skills.Add((uint)use.SkillId);
		use.PlayerId = (int)side.Id;
		use.SkillLevel = World.Players[side.Id].Skills[(uint)use.SkillId].SkillLevel;
		side.Skills.Add(use);
		(side == match.Shooter ? side.Recording.ShooteruseSkillMsgs : side.Recording.KeeperuseSkillMsgs).Add(use);
		base.Apply(match, side, use);
	}

	static bool IsInSlot(Player player, uint skill, bool isShooter) => skill != 0 && player.Slots.Any(slot =>
		slot.GrooveState == GrooveState.Opened && (isShooter ? slot.ShootSkillId : slot.KeepSkillId) == skill);
}
