using Zt4Proto;

namespace Server;

/// <summary>The skill items that players hold.</summary>
sealed class Skills(World world)
{
	/// <summary>Takes one item; without any it buys a bundle first, also of a gift that the player's stadiums don't sell yet: he sees its price in the match.</summary>
	/// <returns>False when he can neither use nor buy it.</returns>
	public bool Spend(Session session, uint skill)
	{
		var player = session.Player;
		if (!player.Skills.TryGetValue(skill, out var held))
			return false;
		if (held.OwnedCount <= 0 && !(world.Catalogues.Skills.Skills.TryGetValue(skill, out var entry) && Buy(session, entry.SkillData)))
			return false;

		held.OwnedCount--;
		session.Send(new ReviseSkillInfoMsg { SkillInfo = held });
		return true;
	}

	/// <summary>Buys a bundle of a skill that the player's stadiums sell.</summary>
	public bool Buy(Session session, uint skill) =>
		world.Catalogues.Skills.Skills.TryGetValue(skill, out var entry) && entry.SkillData.StadiumLv <= session.Player.Stadium && Buy(session, entry.SkillData);

	bool Buy(Session session, SkillData data)
	{
		var player = session.Player;
		var isPaid = data.PriceDiamond > 0
			? world.Wallet.PayDiamonds(player, data.PriceDiamond, "skill items")
			: world.Wallet.PayCoins(player, data.PriceCoin, "skill items");
		if (!isPaid)
			return false;

		GetOrAdd(player, data.SkillId).OwnedCount += data.Bundle;
		world.Profiles.Push(session, data.PriceDiamond > 0 ? PLAYER_DATA.PpDiamond : PLAYER_DATA.PpCoin);
		return true;
	}

	/// <summary>The player's record of a skill, made when it is his first item.</summary>
	public static SkillInfo GetOrAdd(Player player, uint skill)
	{
		if (!player.Skills.TryGetValue(skill, out var held))
			player.Skills[skill] = held = new() { SkillId = skill, SkillLevel = 1 };
		return held;
	}
}
