/*
 * Answers with the province leaderboard, whatever the request contains.
 */
using Zt4Proto;

namespace Server;

sealed class ProvinceBoard : Handler<RegionLeaderboardMsg>
{
	protected override void Handle(Session session, RegionLeaderboardMsg ask) => session.Send(World.Boards.Provinces());
}
