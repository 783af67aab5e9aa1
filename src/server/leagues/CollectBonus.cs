using Zt4Proto;

namespace Server;

/// <summary>Pays the coins that players earn every minute through their league.</summary>
sealed class CollectBonus : Handler<GetLeagueReward>
{
	const int MinCoins = 30;

	protected override void Handle(Session session, GetLeagueReward request)
	{
		var player = session.Player;
		var coins = World.Leagues.BonusCoins(player);
		// Don't respond to refused requests, because the client treats every response as a success.
		if (coins < MinCoins || request.IsDouble && !session.TryUseVideo(SpecialTicket.LeagueBonus))
			return;

		World.Gifts.GiveInAnswer(session, [new(Wallet.CoinItem, request.IsDouble ? 2 * coins : coins)], "league bonus");
		World.Tasks.Count(player, TaskType.GetLeaguaCoins);
		player.League.BonusTakenAt = World.Now;
		session.Send(new GetLeagueReward { IsDouble = request.IsDouble, LeagueCoinAward = World.Leagues.Bonus(player) });
	}
}
