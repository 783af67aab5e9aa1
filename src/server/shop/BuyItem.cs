/*
 * Looks the id up among the skills first and treats it as equipment only if no skill has it. Both
 * ways yield a count, where 0 means refused.
 */
using Zt4Proto;
using IndexType = Zt4Proto.ECSIndexes.Types.IndexType;

namespace Server;

/// <summary>Lets the player buy several uses of a skill, or cards for a piece of equipment.</summary>
sealed class BuyItem : Handler<ISShopItemMsg>
{
	protected override void Handle(Session session, ISShopItemMsg request)
	{
		var count = World.Catalogues.Skills.Skills.TryGetValue(request.ItemId, out var skill)
			? World.Skills.Buy(session, request.ItemId) ? skill.SkillData.Bundle : 0
			: World.Storefront.BuyEquipment(session, request.ItemId);
		// Storefront already hands over equipment cards itself, so only a skill that was really
		// bought needs its new state sent here.
		if (count > 0 && skill != null)
		{
			session.Send(new AcquireSkillsMsg { SkillInfos = { session.Player.Skills[request.ItemId] } });
			World.Gifts.EnsureSeen(session,
				[new(World.Catalogues.Items.GlobalIdOf(IndexType.Skill, request.ItemId), count, new(), IsChest: false)]);
		}
		World.Profiles.Push(session, PLAYER_DATA.PpCoin, PLAYER_DATA.PpDiamond);
		session.Send(new ISShopItemMsg { ItemId = request.ItemId, Type = request.Type, Count = count, Succeeded = count > 0 });
	}
}
