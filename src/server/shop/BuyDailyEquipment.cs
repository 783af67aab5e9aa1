/*
 * Sells daily equipment cards for diamonds, but only while the client shows today's offers.
 */
using Zt4Proto;

namespace Server;

sealed class BuyDailyEquipment : Handler<BuyEquip>
{
	protected override void Handle(Session session, BuyEquip request)
	{
		if (World.DailyShop.HasOldOffers(session))
		{
			// Refuses without charging. Message also records the new day as shown, so the next
			// attempt can succeed.
			session.Send(new BuyEquip { Id = request.Id });
			session.Send(World.DailyShop.Message(session));
			session.Send(World.DailyShop.Discounts(session.Player));
			return;
		}
		var cards = World.DailyShop.BuyEquipment(session, request.Id);
		World.Profiles.Push(session, PLAYER_DATA.PpDiamond);
		session.Send(new BuyEquip { Id = request.Id, ShopedCount = cards, IsSucceed = cards > 0 });
	}
}
