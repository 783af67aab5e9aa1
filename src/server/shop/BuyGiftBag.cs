/*
 * Buys from the weekly bag, pushes the balances, then sends the answer and the bag's state after
 * the purchase.
 */
using Zt4Proto;

namespace Server;

sealed class BuyGiftBag : Handler<ASShopGiftBagMsg>
{
	protected override void Handle(Session session, ASShopGiftBagMsg request)
	{
		var answer = World.WeekBag.Buy(session, request.GiftBagId);
		World.Profiles.Push(session, PLAYER_DATA.PpDiamond, PLAYER_DATA.PpCoin);
		session.Send(answer);
		session.Send(World.WeekBag.Message(session.Player));
	}
}
