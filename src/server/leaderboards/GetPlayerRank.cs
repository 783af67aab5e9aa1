/*
 * Answers type 0 with the league group place and type 1 with the province rank, and ignores other
 * types and unknown players.
 */
using Zt4Proto;

namespace Server;

/// <summary>Sends a player's rank in their league group or in their province.</summary>
sealed class GetPlayerRank : Handler<GetLeagueMaxRankMsg>
{
	protected override void Handle(Session session, GetLeagueMaxRankMsg request)
	{
		if (request.Type > 1 || World.Players.Find(request.UserId) is not { } player)
			return;

		var inProvince = request.Type == 1;
		// Rank 0 means no rank, because the player has no province or group.
		var rank = !inProvince ? World.Leagues.Place(player)
			: player.Province.Length == 0 ? 0
			: World.Leaderboards.Rank(player, Leaderboards.OfProvince);
		session.Send(new GetLeagueMaxRankMsg
		{
			UserId = request.UserId,
			Type = request.Type,
			Rank = (uint)rank,
			LeagueLv = (uint)player.League.Level,
			Region = player.Province,
		});
	}
}
