using Zt4Proto;

namespace Server;

sealed class RequestPlayerData : Handler<RequestPlayerDataMsg>
{
	protected override void Handle(Session session, RequestPlayerDataMsg ask)
	{
		// An answer about anyone else would land in the opponent's profile.
		if (ask.Ids.Contains(session.PlayerId))
			World.Profiles.Push(session, ask.RequestMask & Profiles.All);
	}
}
