using Zt4Proto;

namespace Server;

/// <summary>A bundle of skill items, or cards of an item of equipment.</summary>
sealed class BuyItem : Handler<ISShopItemMsg>
{
	protected override void Handle(Session session, ISShopItemMsg ask)
	{
		var count = World.Catalogues.Skills.Skills.TryGetValue(ask.ItemId, out var skill)
			? World.Skills.Buy(session, ask.ItemId) ? skill.SkillData.Bundle : 0
			: World.Storefront.BuyEquipment(session.Player, ask.ItemId);
		if (count > 0 && skill != null)
			session.Send(new AcquireSkillsMsg { SkillInfos = { session.Player.Skills[ask.ItemId] } });
		World.Profiles.Push(session, PLAYER_DATA.PpCoin, PLAYER_DATA.PpDiamond);
		session.Send(new ISShopItemMsg { ItemId = ask.ItemId, Type = ask.Type, Count = count, Succeeded = count > 0 });
	}
}
