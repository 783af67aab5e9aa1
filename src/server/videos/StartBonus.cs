using Zt4Proto;

namespace Server;

sealed class StartBonus : Handler<StartAdsAddition>
{
	protected override void Handle(Session session, StartAdsAddition request)
	{
		session.Send(World.Bonuses.Start(session));
		// The client hides the offered bonus when it receives the response. If the player didn't get the bonus, offer it again.
		session.Send(World.Bonuses.Next(session.Player));
	}
}
