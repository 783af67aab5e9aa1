using Zt4Proto;

namespace Server;

/// <summary>Sends the daily offers. The client requests them when its own day ends, but they only change at midnight UTC.</summary>
sealed class GetDailyOffers : Handler<DailyStore>
{
	protected override void Handle(Session session, DailyStore request) => session.Send(World.DailyShop.Message(session));
}
