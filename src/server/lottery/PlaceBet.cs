using Zt4Proto;

namespace Server;

sealed class PlaceBet : Handler<PlaceBetGamblingMsg>
{
	protected override void Handle(Session session, PlaceBetGamblingMsg ask)
	{
		var refusal = World.Bets.Place(session.Player, ask.RuleId, ask.OptionId, ask.Chip);
		if (refusal == Bets.Refusal.None)
		{
			World.Profiles.Push(session, PLAYER_DATA.PpCoin);
			session.Send(World.Bets.Message(session.Player));
		}
		session.Send(new PlaceBetGamblingMsg { RuleId = ask.RuleId, OptionId = ask.OptionId, Chip = ask.Chip, Error = (int)refusal });
	}
}
