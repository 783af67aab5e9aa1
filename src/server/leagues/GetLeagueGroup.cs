using Zt4Proto;

namespace Server;

/// <summary>
/// Sends the player's league group. The client requests it whenever the hub opens, so this also marks the player as being in the hub.
/// </summary>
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
