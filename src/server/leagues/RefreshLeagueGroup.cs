/*
 * Answers a league group request with the player's current fans and his group, without looks.
 */
using Zt4Proto;

namespace Server;

sealed class RefreshLeagueGroup : Handler<LeagueGroupChangedMsg>
{
	protected override void Handle(Session session, LeagueGroupChangedMsg request) => session.Send(new LeagueGroupChangedMsg
	{
		CurrentFans = (int)session.Player.Fans,
		Group = World.Leagues.Group(session.Player, withLooks: false),
	});
}
