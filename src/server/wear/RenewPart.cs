using Zt4Proto;

namespace Server;

/// <summary>Renews one expired costume part for diamonds.</summary>
sealed class RenewPart : Handler<ShopCostumeValidTime>
{
	protected override void Handle(Session session, ShopCostumeValidTime request)
	{
		if (!session.Player.Wardrobe.Parts.TryGetValue(request.PartId, out var part))
			return;

		var cost = World.Expiry.Renew(session.Player, [part]);

		// Send the expiry time of the costume part even if the renewal was refused, because the client stores this time from every
		// response.
		session.Send(new ShopCostumeValidTime { PartId = part.PartId, EndTime = part.EndTime, Succeeded = cost > 0 });
		if (cost > 0)
			World.Wallet.SendDiamondChange(session, -cost);
	}
}
