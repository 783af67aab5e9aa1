using Zt4Proto;

namespace Server;

/// <summary>
/// Sends the remaining videos of a place when the client's day has ended. Always reply, or the client will ask again and again.
/// </summary>
sealed class AdsReset : Handler<AdsResetTime>
{
	protected override void Handle(Session session, AdsResetTime request)
	{
		if (World.AdOffers.Reset(session.Player, request.AdsId) is { } record)
			session.Send(record);
	}
}
