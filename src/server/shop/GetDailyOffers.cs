using Zt4Proto;

namespace Server;

/// <summary>Sends the player the current daily offers.</summary>
sealed class GetDailyOffers : Handler<DailyStore>
{
	protected override void Handle(Session session, DailyStore request) => session.Send(World.DailyShop.Message(session));
}
