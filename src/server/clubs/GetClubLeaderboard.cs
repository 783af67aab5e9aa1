using Zt4Proto;

namespace Server;

sealed class GetClubLeaderboard : Handler<ClubLeaderBoardMsg>
{
	const int Rows = 100;

	/// <summary>How many milliseconds the leaderboard of clubs is cached, because calculating it takes a long time.</summary>
	const long CacheTime = 60_000;

	readonly List<uint> rankedIds = [];
	readonly List<ClubRecord> topClubs = [];
	long cachedUntil;

	protected override void Handle(Session session, ClubLeaderBoardMsg request)
	{
		var own = World.Clubs.Of(session.Player);
		if (cachedUntil <= World.ActiveMilliseconds || own != null && !rankedIds.Contains(own.Id))
			RankClubs();
		session.Send(new ClubLeaderBoardMsg
		{
			AllClubsRanks = { topClubs },
			MyClubLeaderboardInfo = own == null ? null : World.Clubs.Record(own),

			// The rank is -1 if the player has no club.
			MyRank = own == null ? -1 : rankedIds.IndexOf(own.Id) + 1,
		});
	}

	void RankClubs()
	{
		cachedUntil = World.ActiveMilliseconds + CacheTime;
		rankedIds.Clear();
		topClubs.Clear();
		Club[] clubs = [.. World.Clubs.All.OrderByDescending(World.Clubs.TotalFans)];
		rankedIds.AddRange(clubs.Select(static c => c.Id));
		topClubs.AddRange(clubs.Take(Rows).Select(World.Clubs.Record));
	}
}
