/*
 * Answers with the totals of all provinces, whatever the request contains.
 */
using Zt4Proto;

namespace Server;

sealed class GetProvinceLeaderboard : Handler<RegionLeaderboardMsg>
{
	protected override void Handle(Session session, RegionLeaderboardMsg request) => session.Send(World.Leaderboards.Provinces());
}
