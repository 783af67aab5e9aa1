using Zt4Proto;

namespace Server;

sealed class StartBonus : Handler<StartAdsAddition>
{
	protected override void Handle(Session session, StartAdsAddition request)
	{
		session.Send(World.Bonuses.Start(session));
		// The game takes the offer away with any answer; after a film that did not count it still stands.
		session.Send(World.Bonuses.Next(session.Player));
	}
}
