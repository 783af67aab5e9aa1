using Zt4Proto;

namespace Server;

/// <summary>The skill items that players hold.</summary>
sealed class Skills(World world)
{
	/// <summary>Takes one item; without any it buys a bundle first.</summary>
	/// <returns>False when he can neither use nor buy it.</returns>
	public bool Spend(Session session, uint skill)
	{
		var player = session.Player;
		if (!player.Skills.TryGetValue(skill, out var held))
			return false;
		if (held.OwnedCount <= 0 && !Buy(session, skill))
			return false;

		held.OwnedCount--;
		session.Send(new ReviseSkillInfoMsg { SkillInfo = held });
		return true;
	}

	/// <summary>Buys a bundle at the price of the catalogue.</summary>
	public bool Buy(Session session, uint skill)
	{
		var player = session.Player;
		if (!world.Catalogues.Skills.Skills.TryGetValue(skill, out var entry) || entry.SkillData.StadiumLv > player.Stadium)
			return false;

		var data = entry.SkillData;
		var isPaid = data.PriceDiamond > 0
			? world.Purse.PayDiamonds(player, data.PriceDiamond, "skill items")
			: world.Purse.PayCoins(player, data.PriceCoin, "skill items");
		if (!isPaid)
			return false;

		Hold(player, skill).OwnedCount += data.Bundle;
		world.Profiles.Push(session, data.PriceDiamond > 0 ? PLAYER_DATA.PpDiamond : PLAYER_DATA.PpCoin);
		return true;
	}

	/// <summary>The player's record of a skill, made when it is his first item.</summary>
	public static SkillInfo Hold(Player player, uint skill)
	{
		if (!player.Skills.TryGetValue(skill, out var held))
			player.Skills[skill] = held = new() { SkillId = skill, SkillLevel = 1 };
		return held;
	}
}
