/*
 * Passes the bet to World.Bets and echoes the request with the refusal as its error code, whether
 * or not the bet was accepted.
 */
using Zt4Proto;

namespace Server;

sealed class PlaceBet : Handler<PlaceBetGamblingMsg>
{
	protected override void Handle(Session session, PlaceBetGamblingMsg request)
	{
		var refusal = World.Bets.Place(session.Player, request.RuleId, request.OptionId, request.Chip);
		if (refusal == Bets.Refusal.None)
		{
			// Sent before the echo, and only for an accepted bet.
			World.Profiles.Push(session, PLAYER_DATA.PpCoin);
			session.Send(World.Bets.Message(session.Player));
		}
		session.Send(new PlaceBetGamblingMsg { RuleId = request.RuleId, OptionId = request.OptionId, Chip = request.Chip, Error = (int)refusal });
	}
}
