/*
 * Lets the daily shop decide whether the player may take the item, then answers with a message
 * that suits the gift's kind, or with an error.
 */
using Zt4Proto;
using IndexType = Zt4Proto.ECSIndexes.Types.IndexType;

namespace Server;

/// <summary>Gives the player one of the daily discounted items, which they pay for by watching a video.</summary>
sealed class TakeDiscountedItem : Handler<BuyDiscountItemMsg>
{
	protected override void Handle(Session session, BuyDiscountItemMsg request)
	{
		// Null means that nothing was given, and hasChanged then selects which of the two errors
		// the client gets.
		if (World.DailyShop.TakeDiscountedItem(session, request.Id, out var hasChanged) is not { } gift)
		{
			session.Send(World.DailyShop.Discounts(session.Player));
			session.Send(new FaildInfoMsg { Faildinfo = hasChanged ? FaildInfo.HaveRefresh : FaildInfo.HaveBounght });
			return;
		}

		// Only the skill message identifies the item by its catalogue index; the others that name
		// an item use gift.Item.
		var (kind, index) = World.Catalogues.Items[gift.Item];
		session.Send(kind switch
		{
			IndexType.Coin => new CoinPackMsg { Count = gift.Count, Succeeded = true },
			IndexType.Appearance => new BuyFacede { Id = gift.Item, Count = gift.Count, Succeeded = true },
			IndexType.Skill => new ISShopItemMsg { ItemId = index, Count = gift.Count, Succeeded = true },
			IndexType.ChestDrop => new ChSShopChestMsg { ChestLvId = gift.Item, Count = 1, Succeeded = true, Contents = { gift.Content } },
			_ => new GainRewardMsg { Rewards = { gift.AsPackage() } },
		});
		session.Send(World.DailyShop.Discounts(session.Player));
	}
}
