/*
 * Sells all the missing energy at once or none, at a fixed price per point.
 */
using Zt4Proto;

namespace Server;

/// <summary>Refills the player's energy for diamonds.</summary>
sealed class BuyEnergy : Handler<RefillEnergy>
{
	int pricePerPoint;

	protected override void Start() => pricePerPoint = World.Settings.Int("energy", "RefillEnergy");

	protected override void Handle(Session session, RefillEnergy request)
	{
		var player = session.Player;
		// The price depends on the current energy, so update it first. With 4 points missing at 2
		// diamonds each, the player pays 8.
		World.Energy.Refresh(player);
		var missing = World.Energy.Limit(player) - player.Energy;
		if (missing > 0 && World.Wallet.PayDiamonds(player, missing * pricePerPoint, "energy"))
			World.Energy.Change(player, missing);
		World.Profiles.Push(session, PLAYER_DATA.PpEnergy, PLAYER_DATA.PpDiamond);
	}
}
