using Zt4Proto;

namespace Server;

/// <summary>Changes the coins and diamonds of players and records the reason in the ledger.</summary>
sealed class Wallet(World world)
{
	public const uint CoinItem = 10001, DiamondItem = 10002;

	/// <summary>Adds or removes coins. The balance never falls below 0.</summary>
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

	/// <summary>Takes coins from the player. Returns false without taking anything if the player doesn't have enough.</summary>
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

	/// <summary>Makes the client show by how much the number of coins has changed. Send the new number of coins first.</summary>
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
