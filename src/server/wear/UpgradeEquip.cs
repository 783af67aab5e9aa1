/*
 * Checks the rank, cards and coins, raises the rank, and converts leftover cards to coins at the
 * highest rank.
 */
using Zt4Proto;

namespace Server;

/// <summary>Upgrades equipment by one rank for cards and coins.</summary>
sealed class UpgradeEquip : Handler<UpgradeEquipMsg>
{
	protected override void Handle(Session session, UpgradeEquipMsg request)
	{
		var player = session.Player;
		var wear = World.Catalogues.Wear;
		// ranks[item.Rank] is the row for the next rank: at rank 1, index 1 holds the price of
		// rank 2. PayCoins comes last, so that a request refused by an earlier check costs
		// nothing.
		if (!player.Wardrobe.Equips.TryGetValue(request.EquipId, out var item) || item.Rank == 0
			|| !wear.Ranks.TryGetValue(request.EquipId, out var ranks) || item.Rank >= ranks.Count
			|| item.FragmentCount < ranks[item.Rank].CardCost
			|| !World.Wallet.PayCoins(player, ranks[item.Rank].CoinCost, "equipment rank"))
		{
			session.Send(new UpgradeEquipMsg { EquipId = request.EquipId, Failed = true });
			return;
		}

		World.Tasks.Count(player, TaskType.EquipUpgrade);
		// Must be read before Rank increases, or it would be the row after the one that was paid
		// for.
		var next = ranks[item.Rank];
		item.Rank++;
		item.FragmentCount -= next.CardCost;
		var answer = new UpgradeEquipMsg { EquipId = request.EquipId, CostFragmentCount = next.CardCost };
		if (item.Rank == ranks.Count && item.FragmentCount > 0)
		{
			// Exchange the remaining cards for coins, because the item has reached its highest rank.
			answer.ToCoin = true;
			answer.ToCoinCount = item.FragmentCount * wear.CoinsPerCard((EquipRarity)wear.Equipment[item.EquipId].Rarity);
			World.Wallet.AddCoins(player, answer.ToCoinCount, "cards left over");
			item.FragmentCount = 0;
		}
		World.Profiles.Push(session, PLAYER_DATA.PpCoin, PLAYER_DATA.PpAttributes);
		session.Send(answer);
		// Sends the net change: with a cost of 500 and 60 coins for leftover cards, -440.
		World.Wallet.SendCoinChange(session, answer.ToCoinCount - next.CoinCost);
	}
}
