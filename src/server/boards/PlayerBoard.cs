/*
 * Sends the leaderboard of the requested type, ignoring types above Boards.Streaks.
 */
using Zt4Proto;

namespace Server;

sealed class PlayerBoard : Handler<LeaderBoardMsg>
{
	protected override void Handle(Session session, LeaderBoardMsg ask)
	{
		if (ask.Type <= Boards.Streaks)
			session.Send(World.Boards.Board(session.Player, ask.Type));
	}
}
