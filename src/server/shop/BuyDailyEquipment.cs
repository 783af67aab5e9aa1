using Zt4Proto;

namespace Server;

sealed class BuyDailyEquipment : Handler<BuyEquip>
{
	protected override void Handle(Session session, BuyEquip ask)
	{
		if (World.DailyShop.HasOldOffers(session))
		{
			session.Send(new BuyEquip { Id = ask.Id });
			session.Send(World.DailyShop.Message(session));
			session.Send(World.DailyShop.Discounts(session.Player));
			return;
		}
		var cards = World.DailyShop.BuyEquipment(session.Player, ask.Id);
		World.Profiles.Push(session, PLAYER_DATA.PpDiamond);
		session.Send(new BuyEquip { Id = ask.Id, ShopedCount = cards, IsSucceed = cards > 0 });
	}
}
