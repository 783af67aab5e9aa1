using Zt4Proto;

namespace Server;

/// <summary>Pays the diamonds that players get when they reach a league level for the first time.</summary>
sealed class CollectLevelGift : Handler<GetLeagueLvReward>
{
	protected override void Handle(Session session, GetLeagueLvReward request)
	{
		var player = session.Player;
		var level = (int)Math.Min(request.LeagueLv, 1000);
		var gift = level < 1 || level > player.League.MaxLevel || player.League.Gifts.Contains(level)
			? 0
			: World.Leagues.Level(level).DivisionGemprize;
		if (gift > 0)
		{
			player.League.Gifts.Add(level);
			World.Gifts.GiveInAnswer(session, [new(Wallet.DiamondItem, gift)], "league reached");
		}
		session.Send(new GetLeagueLvReward { LeagueLv = request.LeagueLv, Succeeded = gift > 0 });
	}
}
