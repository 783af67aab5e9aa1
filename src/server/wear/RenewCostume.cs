/*
 * Gathers the player's combined but expired parts of the requested costume and passes them to
 * World.Expiry.Renew in one call; a cost of 0 counts as refusal.
 */
using Zt4Proto;

namespace Server;

/// <summary>Renews all expired parts of a costume for diamonds.</summary>
sealed class RenewCostume : Handler<CostumeRenewalFeeAllMsg>
{
	protected override void Handle(Session session, CostumeRenewalFeeAllMsg request)
	{
		CostumePartData[] parts = [.. session.Player.Wardrobe.Parts.Values.Where(p =>
			WearCatalogue.CostumeOf(p.PartId) == request.CostumeId && p.Combined && !World.Expiry.IsValid(p))];
		var cost = World.Expiry.Renew(session.Player, parts);
		session.Send(cost > 0
			? new CostumeRenewalFeeAllMsg { CostumeId = request.CostumeId, Succeeded = true, Parts = { parts } }
			: new CostumeRenewalFeeAllMsg { CostumeId = request.CostumeId });
		// Negative because the diamonds were spent; a refused renewal sends no balance change.
		if (cost > 0)
			World.Wallet.SendDiamondChange(session, -cost);
	}
}
