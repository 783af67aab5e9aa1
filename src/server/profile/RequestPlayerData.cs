using Zt4Proto;

namespace Server;

sealed class RequestPlayerData : Handler<RequestPlayerDataMsg>
{
	protected override void Handle(Session session, RequestPlayerDataMsg request)
	{
		if (request.Ids.Contains(session.PlayerId))
			World.Profiles.Push(session, request.RequestMask & Profiles.All);

		// Apart from the player's own data, only send that of the current opponent. The client would show any other player's data as the
		// opponent's.
		if (World.Matches.Of(session.PlayerId) is { } match && match.Other(match.Side(session.PlayerId)) is var opponent
			&& request.Ids.Contains(opponent.Id))
			session.Send(new PushPlayerDataMsg { Data = opponent.Profile, PushMask = request.RequestMask & Matches.OpponentMask });
	}
}
