using Zt4Proto;

namespace Server;

sealed class GetClubLeaderboard : Handler<ClubLeaderBoardMsg>
{
	const int Rows = 100;

	/// <summary>How many milliseconds the leaderboard of clubs is cached, because calculating it takes a long time.</summary>
	const long CacheTime = 60_000;

	readonly List<uint> ranks = [];
	readonly List<ClubRecord> best = [];
	long until;

	protected override void Handle(Session session, ClubLeaderBoardMsg request)
	{
		var own = World.Clubs.Of(session.Player);
		if (until <= World.ActiveMilliseconds || own != null && !ranks.Contains(own.Id))
			Rank();
		session.Send(new ClubLeaderBoardMsg
		{
			AllClubsRanks = { best },
			MyClubLeaderboardInfo = own == null ? null : World.Clubs.Record(own),

			// The rank is -1 if the player has no club.
			MyRank = own == null ? -1 : ranks.IndexOf(own.Id) + 1,
		});
	}

	void Rank()
	{
		until = World.ActiveMilliseconds + CacheTime;
		ranks.Clear();
		best.Clear();
		Club[] clubs = [.. World.Clubs.All.OrderByDescending(World.Clubs.TotalFans)];
		ranks.AddRange(clubs.Select(static c => c.Id));
		best.AddRange(clubs.Take(Rows).Select(World.Clubs.Record));
	}
}
