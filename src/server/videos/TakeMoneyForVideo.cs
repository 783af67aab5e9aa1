/*
 * Pays coins or diamonds for a video through AdOffers.TakeMoney, and reports a refusal as a count
 * of 0.
 */
using Zt4Proto;

namespace Server;

sealed class TakeMoneyForVideo : Handler<GetAdsReward>
{
	protected override void Handle(Session session, GetAdsReward request)
	{
		// Every type except Coin is treated as diamonds.
		var id = request.RewardType == BuyType.Coin ? AdOffers.Coins : AdOffers.Diamonds;
		var grant = World.AdOffers.TakeMoney(session, id);
		session.Send(new GetAdsReward { RewardType = request.RewardType, Count = grant?.Count ?? 0 });
		session.Send(World.AdOffers.Status(session.Player, id)!);
	}
}
