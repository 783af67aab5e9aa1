using Zt4Proto;

namespace Server;

sealed class GetLeaderboard : Handler<LeaderBoardMsg>
{
	protected override void Handle(Session session, LeaderBoardMsg ask)
	{
		if (ask.Type <= Leaderboards.Streaks)
			session.Send(World.Leaderboards.Board(session.Player, ask.Type));
	}
}
