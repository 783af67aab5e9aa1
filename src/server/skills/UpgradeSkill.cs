using Zt4Proto;

namespace Server;

/// <summary>Upgrades a skill by one level for coins or diamonds.</summary>
sealed class UpgradeSkill : Handler<UpgradeSkillMsg>
{
	protected override void Handle(Session session, UpgradeSkillMsg request)
	{
		var player = session.Player;
		var level = player.Skills.GetValueOrDefault(request.SkillId)?.SkillLevel ?? 1;
		if (!World.Catalogues.Skills.Skills.TryGetValue(request.SkillId, out var skill) || skill.SkillData.StadiumLv > player.Stadium
			|| level >= skill.Enhancements.Count || skill.Enhancements[level].UnlockLevel > player.Stadium
			|| !Pay(player, skill.Enhancements[level]))
		{
			// Send the current skill level even if the upgrade was refused, because the client applies the level in every response.
			session.Send(new UpgradeSkillMsg { SkillId = request.SkillId, SkillLevel = level });
			return;
		}

		World.Tasks.Count(player, TaskType.ItemUpGrade);
		var next = skill.Enhancements[level];
		Skills.GetOrAdd(player, request.SkillId).SkillLevel = next.SkillLevel;
		World.Profiles.Push(session, next.GemCost > 0 ? PLAYER_DATA.PpDiamond : PLAYER_DATA.PpCoin);
		session.Send(new UpgradeSkillMsg { SkillId = request.SkillId, SkillLevel = next.SkillLevel, Succeeded = true });
	}

	bool Pay(Player player, SkillEnhancement level) => level.GemCost > 0
		? World.Wallet.PayDiamonds(player, level.GemCost, "skill level")
		: World.Wallet.PayCoins(player, level.CoinCost, "skill level");
}
