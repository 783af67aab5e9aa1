using Zt4Proto;

namespace Server;

/// <summary>Sends the player's league group when they open the hub.</summary>
sealed class GetLeagueGroup : Handler<LeagueGroupMsg>
{
	protected override void Handle(Session session, LeagueGroupMsg request)
	{
		session.Send(World.Leagues.Group(session.Player, withLooks: true));
		session.EnterHub();
		// Show the result of the last league season if the player hasn't seen it yet, for example because their computer was asleep.
		World.Leagues.SendResult(session);
	}
}
