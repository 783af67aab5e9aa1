using Zt4Proto;

namespace Server;

/// <summary>
/// Sends the league group. The client requests it whenever the hub opens, so this also marks the player as being in the hub.
/// </summary>
sealed class GetLeagueGroup : Handler<LeagueGroupMsg>
{
	protected override void Handle(Session session, LeagueGroupMsg request)
	{
		session.Send(World.Leagues.Group(session.Player, withLooks: true));
		session.EnterHub();
		// If the player's computer was asleep when the league period ended, they haven't seen the result yet.
		World.Leagues.SendResult(session);
	}
}
