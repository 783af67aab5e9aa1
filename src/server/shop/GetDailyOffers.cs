using Zt4Proto;

namespace Server;

/// <summary>The game asks for new offers when its day ends; they change at midnight only.</summary>
sealed class GetDailyOffers : Handler<DailyStore>
{
	protected override void Handle(Session session, DailyStore request) => session.Send(World.DailyShop.Message(session));
}
