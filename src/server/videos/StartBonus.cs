using Zt4Proto;

namespace Server;

sealed class StartBonus : Handler<StartAdsAddition>
{
	protected override void Handle(Session session, StartAdsAddition request)
	{
		session.Send(World.Bonuses.Start(session));
		// Offer the bonus again, because the client hides it after every response.
		session.Send(World.Bonuses.Next(session.Player));
	}
}
