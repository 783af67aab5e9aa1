using Zt4Proto;

namespace Server;

sealed class StartBonus : Handler<StartAdsAddition>
{
	protected override void Handle(Session session, StartAdsAddition request)
	{
		session.Send(World.Bonuses.Start(session));
		// After the response above, the client no longer offers the bonus, even if the request was refused. So send the current offer
		// again.
		session.Send(World.Bonuses.Next(session.Player));
	}
}
