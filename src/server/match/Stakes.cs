using Zt4Proto;

namespace Server;

/// <summary>Between people the stake of a running match may be raised by the entry fee, if both agree and both have the coins.</summary>
sealed class Stakes
{
	const int MostRaises = 2;

	Side? asker;
	int raises, agreed;

	public void ProposeRaise(World world, Match match, Side side)
	{
		if (asker != null)
			return;

		var other = match.Other(side);
		var fee = match.Terms.Stadium.EntryFees;
		if (!match.IsBetweenPeople || match.Terms.Friendly || fee == 0 || raises >= MostRaises || other.IsAway || !CanPay(world, side, fee) || !CanPay(world, other, fee))
		{
			side.Send(new RaiseResultMsg());
			return;
		}
		asker = side;
		raises++;
		other.Send(new RaiseMoneyMsg { PlayerFrom = side.Id, Money = fee });
	}

	static bool CanPay(World world, Side side, uint coins) => world.Players[side.Id] is { Matches.Stake: not null } player && player.Coins >= coins;

	/// <summary>A ball is on its way. The stake is raised for those to come, so nobody can wait with his answer and see how they go.</summary>
	public void ExpireProposal(Match match)
	{
		if (asker == null)
			return;

		// Nobody has said no: an amount tells that it may be asked again.
		asker = null;
		var open = new RaiseResultMsg { Money = raises < MostRaises ? match.Terms.Stadium.EntryFees : 0 };
		match.Home.Send(open);
		match.Away.Send(open);
	}

	/// <summary>The answer to an open question; without one it is dropped.</summary>
	public void Answer(World world, Match match, Side side, bool agrees)
	{
		if (asker == null || asker == side)
			return;

		var fee = match.Terms.Stadium.EntryFees;
		var isRaised = agrees && CanPay(world, asker, fee) && CanPay(world, side, fee);
		if (isRaised)
		{
			agreed++;
			foreach (var player in new[] { asker, side }.Select(s => world.Players[s.Id]))
			{
				world.Wallet.AddCoins(player, -fee, "stake raised");
				player.Matches.Stake.Coins += fee;
				player.Matches.Stake.Raised += fee;
				if (world.Online.TryGetValue(player.Id, out var session))
					world.Profiles.Push(session, PLAYER_DATA.PpCoin);
			}
		}
		asker.Send(new RaiseResultMsg { Succeeded = isRaised, Money = isRaised ? fee : 0 });
		// His own board shows the higher stake already.
		if (agrees && !isRaised)
			side.Send(new RaiseResultMsg());
		asker = null;
	}

	/// <summary>What the winner gets of the other one's coins.</summary>
	public int Raised(Match match) => agreed * (int)match.Terms.Stadium.EntryFees;

	/// <summary>Tells every raise again to a player whose score board began anew.</summary>
	public void ResendRaises(Match match, Side side)
	{
		for (var i = 0; i < agreed; i++)
			side.Send(new RaiseResultMsg { Succeeded = true, Money = match.Terms.Stadium.EntryFees });
	}
}
