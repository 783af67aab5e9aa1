using Zt4Proto;

namespace Server;

/// <summary>The badges of the two players of a match: a place in the league level and one in the province.</summary>
sealed class RankOf : Handler<GetLeagueMaxRankMsg>
{
	protected override void Handle(Session session, GetLeagueMaxRankMsg ask)
	{
		if (ask.Type > 1 || World.Players.Find(ask.UserId) is not { } player)
			return;

		var inProvince = ask.Type == 1;
		session.Send(new GetLeagueMaxRankMsg
		{
			UserId = ask.UserId,
			Type = ask.Type,
			Rank = inProvince && player.Province.Length == 0 ? 0 : (uint)World.Boards.Rank(player, inProvince ? Boards.OfProvince : Boards.OfLevel),
			LeagueLv = (uint)player.League.Level,
			Region = player.Province,
		});
	}
}
