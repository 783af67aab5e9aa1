using Zt4Proto;

namespace Server;

/// <summary>Between people the stake of a running match may be raised, if both agree and both have the coins.</summary>
sealed class Stakes
{
	const int MostRaises = 2;

	Side? asker;
	uint coins;
	int raises;

	public void Ask(World world, Match match, Side side, uint wish)
	{
		if (!match.IsBetweenPeople || match.Terms.Friendly || asker != null || raises >= MostRaises || !CanPay(world, side, wish) || !CanPay(world, match.Other(side), wish))
			return;

		(asker, coins) = (side, wish);
		raises++;
		match.Other(side).Send(new RaiseMoneyMsg { PlayerFrom = side.Id, Money = wish });
	}

	static bool CanPay(World world, Side side, uint wish) =>
		world.Players[side.Id] is { Matches.Stake: { Coins: > 0 } stake } player && wish > stake.Coins && player.Coins >= wish - stake.Coins;

	/// <summary>The answer to an open question; without one it is dropped.</summary>
	public void Answer(World world, Match match, Side side, bool agrees)
	{
		if (asker == null || asker == side)
			return;

		var isRaised = agrees && CanPay(world, asker, coins) && CanPay(world, side, coins);
		if (isRaised)
			foreach (var player in new[] { asker, side }.Select(s => world.Players[s.Id]))
			{
				world.Purse.AddCoins(player, player.Matches.Stake.Coins - coins, "stake raised");
				player.Matches.Stake.Coins = coins;
			}
		asker.Send(new RaiseResultMsg { Succeeded = isRaised, Money = isRaised ? coins : 0 });
		asker = null;
	}
}
