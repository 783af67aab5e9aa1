/*
 * Ranks all clubs by total fans and sends the top rows with the player's own entry.
 */
using Zt4Proto;

namespace Server;

sealed class ClubBoard : Handler<ClubLeaderBoardMsg>
{
	const int Rows = 100;

	protected override void Handle(Session session, ClubLeaderBoardMsg ask)
	{
		var ranks = World.Clubs.All.OrderByDescending(World.Clubs.TotalFans).ToList();
		var own = World.Clubs.Of(session.Player);
		// The player's rank is searched in the full list, so it can exceed 100.
		session.Send(new ClubLeaderBoardMsg
		{
			AllClubsRanks = { ranks.Take(Rows).Select(World.Clubs.Record) },
			MyClubLeaderboardInfo = own == null ? null : World.Clubs.Record(own),

			// 0 would be a rank.
			MyRank = own == null ? -1 : ranks.FindIndex(c => c.Id == own.Id) + 1,
		});
	}
}
