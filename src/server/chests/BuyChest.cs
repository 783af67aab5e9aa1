using Zt4Proto;

namespace Server;

/// <summary>Opens a chest from the store. The player pays with coins or diamonds, or watches a video for a free chest.</summary>
sealed class BuyChest : Handler<ChSShopChestMsg>
{
	protected override void Handle(Session session, ChSShopChestMsg request)
	{
		var player = session.Player;
		var type = World.FreeChests.RemainingToday(player, request.ChestLvId) > 0 && request.Type == BuyType.Gem ? BuyType.Ads : request.Type;
		var answer = new ChSShopChestMsg { ChestLvId = request.ChestLvId, Type = type, Count = 1, Succeeded = Pay(session, player, request) };
		if (answer.Succeeded)
			answer.Contents.Add(World.Gifts.GiveInAnswer(session, [new(request.ChestLvId, 1)], "chest")[0].Content);
		session.Send(answer);

		// Send the number of free chests even if the purchase has failed, because the client has already subtracted one.
		session.Send(World.FreeChests.Message(player));
	}

	bool Pay(Session session, Player player, ChSShopChestMsg request)
	{
		if (World.Catalogues.Chests.FindOffer(request.ChestLvId) is not { } sale)
			return false;

		var hasFree = World.FreeChests.RemainingToday(player, request.ChestLvId) > 0;
		if (request.ChestLvId == FreeChests.Small)
		{
			if (request.Type == BuyType.NewGuide
				? !session.TryTakeFreeFirstUse("guide chest")
				: !(hasFree && (session.TryTakeFreeFirstUse("free chest") || session.TryUseVideo())))
				return false;

			World.Tasks.Count(player, TaskType.GetFresChest);
			if (request.Type != BuyType.NewGuide)
				World.FreeChests.CountOpened(player, request.ChestLvId);
			return true;
		}
		if (hasFree)
		{
			// If the player hasn't watched the video for a free chest, refuse the request instead of charging them for the chest.
			if (!session.TryUseVideo())
				return false;
			World.FreeChests.CountOpened(player, request.ChestLvId);
			return true;
		}

		var isPaid = sale.GemPrice > 0
			? World.Wallet.PayDiamonds(player, (long)sale.GemPrice, "chest")
			: World.Wallet.PayCoins(player, World.Catalogues.Chests.CoinPrice(player.Stadium), "chest");
		if (isPaid)
			World.Profiles.Push(session, sale.GemPrice > 0 ? PLAYER_DATA.PpDiamond : PLAYER_DATA.PpCoin);
		return isPaid;
	}
}
