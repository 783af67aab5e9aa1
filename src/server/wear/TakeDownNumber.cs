using Zt4Proto;

namespace Server;

/// <summary>Takes the number off a jersey or shorts, and puts it back into the player's inventory. This costs diamonds.</summary>
sealed class TakeDownNumber : Handler<TakeDownJerseyNumber>
{
	protected override void Handle(Session session, TakeDownJerseyNumber request)
	{
		var player = session.Player;
		var wardrobe = player.Wardrobe;
		if (!wardrobe.Kits.TryGetValue(request.JerseyId, out var kit))
			return;

		if (!World.Catalogues.Wear.Numbers.TryGetValue(kit.NumberId, out var data)
			|| !World.Wallet.PayDiamonds(player, data.RemoveCost, "number taken off"))
		{
			// The request is refused, but the client already shows the jersey without its number. Send the jersey again to restore the
			// number.
			session.Send(new GainJerseyMsg { Jerseys = { kit } });
			session.Send(new TakeDownJerseyNumber { JerseyId = kit.JerseyId, NumberId = kit.NumberId });
			return;
		}

		kit.NumberId = 0;
		var number = Outfits.GetOrAddNumber(player, data.NumberId);
		if (!data.Special)
			number.Count++;
		World.Profiles.Push(session, PLAYER_DATA.PpAttributes, PLAYER_DATA.PpDiamond);
		session.Send(new TakeDownJerseyNumber { JerseyId = kit.JerseyId, NumberId = data.NumberId, Succeeded = true, Record = number });
		World.Wallet.SendDiamondChange(session, -data.RemoveCost);
	}
}
