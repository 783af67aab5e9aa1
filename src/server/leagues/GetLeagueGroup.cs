using Zt4Proto;

namespace Server;

/// <summary>The game asks for it each time the hub opens: from now on windows may open there.</summary>
sealed class GetLeagueGroup : Handler<LeagueGroupMsg>
{
	protected override void Handle(Session session, LeagueGroupMsg request)
	{
		session.Send(World.Leagues.Group(session.Player, withLooks: true));
		session.EnterHub();
		// Who slept when the period ended, and is back over the same link, has not heard of it.
		World.Leagues.SendResult(session);
	}
}
