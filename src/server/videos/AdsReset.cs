using Zt4Proto;

namespace Server;

/// <summary>Sends how many more videos the player can watch for a reward today.</summary>
sealed class AdsReset : Handler<AdsResetTime>
{
	protected override void Handle(Session session, AdsResetTime request)
	{
		if (World.AdOffers.Status(session.Player, request.AdsId) is { } record)
			session.Send(record);
	}
}
