using Zt4Proto;

namespace Server;

/// <summary>A place's day has ended. Without an answer it would ask again and again.</summary>
sealed class AdsReset : Handler<AdsResetTime>
{
	protected override void Handle(Session session, AdsResetTime request)
	{
		if (World.AdOffers.Reset(session.Player, request.AdsId) is { } record)
			session.Send(record);
	}
}
