using Zt4Proto;

namespace Server;

sealed class StartBonus : Handler<StartAdsAddition>
{
	protected override void Handle(Session session, StartAdsAddition ask) => session.Send(World.Bonuses.Start(session));
}
