using Zt4Proto;

namespace Server;

sealed class StartBonus : Handler<StartAdsAddition>
{
	protected override void Handle(Session session, StartAdsAddition request)
	{
		session.Send(World.Bonuses.Start(session));
		// The client removes the offer after any reply. Send it again, because it is still valid if the video was refused.
		session.Send(World.Bonuses.Next(session.Player));
	}
}
