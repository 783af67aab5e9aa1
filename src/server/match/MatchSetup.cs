using Zt4Proto;

namespace Server;

/// <summary>Sends a player's client everything it needs to start a match, or to continue it after a disconnect.</summary>
sealed class MatchSetup(World world, Match match)
{
	/// <summary>Sends a player the opponent's profile and the rules of the match, such as whether skills are allowed.</summary>
	public void Introduce(Side side)
	{
		var terms = match.Terms;
		if (terms.IsFriendly)
			side.Send(new StartInviteMatch { StadiumId = terms.Stadium.Id, RoundCount = (uint)terms.Rounds });
		ShowPlayers(side);
		side.Send(new StartGameMsg
		{
			HomeType = side == match.Home ? HomeType.Home : HomeType.Visit,
			InviteFightCanUseSkill = terms.AllowsSkills,
			Addfans = side.HasStake,
		});
	}

	/// <summary>
	/// Sends a player the opponent's complete profile, because the client forgets it after each match. Also sends the player's own
	/// attributes, because both clients must simulate shots with the same values.
	/// </summary>
	void ShowPlayers(Side side)
	{
		side.Send(new PushPlayerDataMsg { Data = match.Other(side).Profile, PushMask = Matches.OpponentMask });
		side.Send(new PushPlayerDataMsg
		{
			Data = new() { Id = side.Id, Attributes = side.Profile.Attributes },
			PushMask = Profiles.Mask(PLAYER_DATA.PpAttributes),
		});
	}

	/// <summary>Sends a reconnected client everything it needs to continue the match: the stadium, the opponent and the score.</summary>
	public void Restore(Side side)
	{
		side.Presence = Presence.Present;
		if (match.Terms.IsFriendly)
			Introduce(side);
		else
		{
			side.Send(new HandleStadiumsMsg { StadiumId = match.Terms.Stadium.Id });
			ShowPlayers(side);
			SendBalanceBeforeMatch(side);
		}
		side.Send(new FightStateMsg
		{
			PLayer1Id = match.Home.Id,
			Player1RoundResults = { match.Home.ShotResults },
			Player2ID = match.Away.Id,
			Player2RoundResults = { match.Away.ShotResults },
		});
		if (side.Session is { } session)
			world.Profiles.Push(session, PLAYER_DATA.PpCoin);
		match.Stakes.ResendRaises(match, side);
	}

	/// <summary>
	/// Sends the player's fans and coins from before the match, so that the client can calculate what the player has won or lost.
	/// </summary>
	void SendBalanceBeforeMatch(Side side) => side.Send(new PushPlayerDataMsg
	{
		Data = new() { Id = side.Id, Fans = (uint)side.Fans, CoinCount = (uint)Math.Max(0, CoinsBeforeMatch(side)) },
		PushMask = Profiles.Mask(PLAYER_DATA.PpFans, PLAYER_DATA.PpCoin),
	});

	long CoinsBeforeMatch(Side side)
	{
		var player = world.Players[side.Id];
		// During the match, the player has only paid their stake.
		if (player.Matches.Stake is { } stake)
			return player.Coins + stake.Coins;
		if (!side.HasStake || player.Matches.Last is not { } last)
			return player.Coins;

		return last.Won ? player.Coins - last.Coins - match.Stakes.CoinsRaised(match) : player.Coins + last.Coins;
	}
}
