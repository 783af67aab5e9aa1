using Zt4Proto;

namespace Server;

/// <summary>No such bags are on sale; the others are bought with real money.</summary>
sealed class BuyGiftBag : Handler<ASShopGiftBagMsg>
{
	protected override void Handle(Session session, ASShopGiftBagMsg ask) => session.Send(new ASShopGiftBagMsg { GiftBagId = ask.GiftBagId });
}
