using Zt4Proto;

namespace Server;

/// <summary>Lets two players raise the stakes of their match if both agree.</summary>
sealed class Stakes
{
	const int MaxRaises = 2;

	Side? proposer;
	int raises, acceptedRaises;

	public void ProposeRaise(World world, Match match, Side side)
	{
		if (proposer != null)
			return;

		var other = match.Other(side);
		var fee = match.Terms.Stadium.EntryFees;
		if (!match.IsBetweenPeople || match.Terms.IsFriendly || fee == 0 || raises >= MaxRaises || other.IsAbsent
			|| !CanPay(world, side, fee) || !CanPay(world, other, fee))
		{
			side.Send(new RaiseResultMsg());
			return;
		}
		proposer = side;
		raises++;
		other.Send(new RaiseMoneyMsg { PlayerFrom = side.Id, Money = fee });
	}

	static bool CanPay(World world, Side side, uint coins) => world.Players[side.Id] is { Matches.Stake: not null } player && player.Coins >= coins;

	/// <summary>
	/// When a shot starts, withdraws a proposal to raise the stakes that the opponent hasn't answered yet. Otherwise, the opponent could
	/// see the result of the shot before deciding.
	/// </summary>
	public void ExpireProposal(Match match)
	{
		if (proposer == null)
			return;

		proposer = null;
		// Send the amount of the next possible raise of the stakes. If it is 0, both clients hide the button with which players propose a
		// raise.
		var nextRaise = new RaiseResultMsg { Money = raises < MaxRaises ? match.Terms.Stadium.EntryFees : 0 };
		match.Home.Send(nextRaise);
		match.Away.Send(nextRaise);
	}

	/// <summary>Handles the opponent's response to a proposal to raise the stakes.</summary>
	public void Answer(World world, Match match, Side side, bool agrees)
	{
		if (proposer == null || proposer == side)
			return;

		var fee = match.Terms.Stadium.EntryFees;
		var isRaised = agrees && CanPay(world, proposer, fee) && CanPay(world, side, fee);
		if (isRaised)
		{
			acceptedRaises++;
			foreach (var player in new[] { proposer, side }.Select(s => world.Players[s.Id]))
			{
				world.Wallet.AddCoins(player, -fee, "stake raised");
				player.Matches.Stake.Coins += fee;
				player.Matches.Stake.Raised += fee;
				if (world.Online.TryGetValue(player.Id, out var session))
					world.Profiles.Push(session, PLAYER_DATA.PpCoin);
			}
		}
		proposer.Send(new RaiseResultMsg { Succeeded = isRaised, Money = isRaised ? fee : 0 });
		// When a player agrees to raise the stakes, their client immediately shows the higher stakes. Tell the client if the stakes
		// couldn't be raised.
		if (agrees && !isRaised)
			side.Send(new RaiseResultMsg());
		proposer = null;
	}

	/// <summary>How many coins the winner gets from the opponent because the stakes were raised.</summary>
	public int CoinsRaised(Match match) => acceptedRaises * (int)match.Terms.Stadium.EntryFees;

	/// <summary>Sends the raised stakes again to a reconnected client, because its scoreboard was reset.</summary>
	public void ResendRaises(Match match, Side side)
	{
		for (var i = 0; i < acceptedRaises; i++)
			side.Send(new RaiseResultMsg { Succeeded = true, Money = match.Terms.Stadium.EntryFees });
	}
}
