using Zt4Proto;

namespace Server;

/// <summary>Manages which skills players own and how often they can still use each one in matches.</summary>
sealed class Skills(World world)
{
	/// <summary>
	/// Uses one of the player's skill cards, and buys new ones if there are none left. Returns false if the player doesn't own the skill or
	/// can't pay.
	/// </summary>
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

	/// <summary>
	/// Sells the player more cards for a skill that they have unlocked. Each card allows the player to use the skill once.
	/// </summary>
	public bool Buy(Session session, uint skill) =>
		world.Catalogues.Skills.Skills.TryGetValue(skill, out var entry)
		&& entry.SkillData.StadiumLv <= session.Player.Stadium && Buy(session, entry.SkillData);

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

	/// <summary>Returns the player's record of a skill, and creates it if necessary.</summary>
	public static SkillInfo GetOrAdd(Player player, uint skill)
	{
		if (!player.Skills.TryGetValue(skill, out var held))
			player.Skills[skill] = held = new() { SkillId = skill, SkillLevel = 1 };
		return held;
	}
}
