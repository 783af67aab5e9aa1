using Zt4Proto;

namespace Server;

sealed class StartBonus : Handler<StartAdsAddition>
{
	protected override void Handle(Session session, StartAdsAddition request)
	{
		session.Send(World.Bonuses.Start(session));
		// The client hides the offered bonus after any reply. Send the offer again, because it is still valid if the bonus was refused.
		session.Send(World.Bonuses.Next(session.Player));
	}
}
