using Zt4Proto;

namespace Server;

/// <summary>Changes the coins and diamonds of players and records the reason in the ledger.</summary>
sealed class Wallet(World world)
{
	public const uint CoinItem = 10001, DiamondItem = 10002;

	/// <summary>Adds coins to the player's balance or removes them, but never lets it fall below 0.</summary>
	public void AddCoins(Player player, long count, string cause)
	{
		player.Coins = Math.Clamp(player.Coins + count, 0, int.MaxValue);
		AddToLedger(player, CoinItem, count, cause);
	}

	public void AddDiamonds(Player player, long count, string cause)
	{
		player.Diamonds = Math.Clamp(player.Diamonds + count, 0, int.MaxValue);
		AddToLedger(player, DiamondItem, count, cause);
	}

	/// <summary>Pays a price with the player's coins, or returns false if they don't have enough.</summary>
	public bool PayCoins(Player player, long price, string cause)
	{
		if (price < 0 || player.Coins < price)
			return false;

		AddCoins(player, -price, cause);
		return true;
	}

	public bool PayDiamonds(Player player, long price, string cause)
	{
		if (price < 0 || player.Diamonds < price)
			return false;

		AddDiamonds(player, -price, cause);
		return true;
	}

	/// <summary>Tells the client how many coins the player has gained or lost.</summary>
	public void SendCoinChange(Session session, long change) => session.Send(new CoinCountChangedMsg
	{
		UserId = session.PlayerId,
		ChangeValue = (uint)Math.Abs(change),
		ChangeType = change < 0 ? ChangeType.Decrease : ChangeType.Increase,
	});

	public void SendDiamondChange(Session session, long change) => session.Send(new DiamondCountChangedMsg
	{
		UserId = session.PlayerId,
		ChangeDiamondValue = (uint)Math.Abs(change),
		ChangeDiamondType = change < 0 ? ChangeDiamondType.DecreasDiamond : ChangeDiamondType.IncreasDiamond,
	});

	void AddToLedger(Player player, uint item, long count, string cause)
	{
		if (count != 0)
			world.Store.Change("INSERT INTO ledger (player, time, cause, item, count) VALUES ($1, $2, $3, $4, $5)",
				player.Id, world.Now, cause, item, count);
	}
}
