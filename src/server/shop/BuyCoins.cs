/*
 * Buys the coin pack, pushes both balances and then answers. A count of 0 means that the purchase
 * was refused.
 */
using Zt4Proto;

namespace Server;

sealed class BuyCoins : Handler<CoSShopCoinPackMsg>
{
	protected override void Handle(Session session, CoSShopCoinPackMsg request)
	{
		var coins = World.Storefront.BuyCoins(session, request.CoinPackId);
		World.Profiles.Push(session, PLAYER_DATA.PpCoin, PLAYER_DATA.PpDiamond);
		session.Send(new CoSShopCoinPackMsg { CoinPackId = request.CoinPackId, Count = coins, Succeeded = coins > 0 });
	}
}
