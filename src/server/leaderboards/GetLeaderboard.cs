/*
 * Answers with the requested leaderboard and ignores types above Leaderboards.Streaks without a
 * reply.
 */
using Zt4Proto;

namespace Server;

sealed class GetLeaderboard : Handler<LeaderBoardMsg>
{
	protected override void Handle(Session session, LeaderBoardMsg request)
	{
		if (request.Type <= Leaderboards.Streaks)
			session.Send(World.Leaderboards.Board(session.Player, request.Type));
	}
}
