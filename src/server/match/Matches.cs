using Zt4Proto;

namespace Server;

/// <summary>Starts matches and keeps track of all running ones.</summary>
sealed class Matches(World world)
{
	/// <summary>The profile fields of an opponent that clients need for a match.</summary>
	public static readonly uint OpponentMask = Profiles.Mask(
		PLAYER_DATA.PpNickname, PLAYER_DATA.PpHeadicon, PLAYER_DATA.PpEquipments, PLAYER_DATA.PpFans, PLAYER_DATA.PpIsRobot,
		PLAYER_DATA.PpGender, PLAYER_DATA.PpProvince, PLAYER_DATA.PpPingLevel, PLAYER_DATA.PpAttributes, PLAYER_DATA.PpNation);

	readonly int energyCost = world.Settings.Int("energy", "match_cost");
	readonly int maxMatchesForStakes = world.Settings.Int("match", "same_pair");
	readonly Dictionary<uint, Match> byPlayer = [];

	/// <summary>The results of matches that ended while a player was disconnected.</summary>
	readonly Dictionary<uint, Match> unseenResults = [];

	public MatchTimes Times { get; } = new(world.Settings);

	public DisputeTracker Disputes { get; } = new(world);

	public Recordings Recordings { get; } = new(world);

	public MatchSettlement Settlement { get; } = new(world);

	public Acquaintances Acquaintances { get; } = new(world);

	public bool AnyRuns => byPlayer.Count > 0;

	public Match? Of(uint player) => byPlayer.GetValueOrDefault(player);

	/// <summary>Whether a player is online and not in a match.</summary>
	public bool IsFree(uint player) => world.Online.ContainsKey(player) && Of(player) == null;

	/// <summary>The players who are playing the career or repeating the tutorial.</summary>
	public HashSet<uint> InCareer { get; } = [];

	/// <summary>Whether a player could accept an invitation to a match, now or after their current match.</summary>
	public bool CanAcceptInvitation(uint player) =>
		world.Online.TryGetValue(player, out var session) && !session.IsUnresponsive && !InCareer.Contains(player);

	/// <summary>Starts a match. Players who can win or lose something in it pay their stake.</summary>
	public Match Begin(MatchTerms terms, Side one, Side other)
	{
		if (byPlayer.ContainsKey(one.Id) || byPlayer.ContainsKey(other.Id))
			throw new InvalidOperationException($"{one.Id} or {other.Id} is already in a match");

		var match = world.Random.Next(2) == 0 ? new Match(world, terms, one, other) : new Match(world, terms, other, one);
		foreach (var side in new[] { one, other })
			if (!side.IsRobot)
			{
				byPlayer.Add(side.Id, match);
				world.Players[side.Id].Matches.IsPlaying = true;
				world.Invites.EndOpenInvites(side.Id);
				world.Matchmaker.ForgetIgnoredInvitations(side.Id);
				// If the player goes straight from a match against a person to the next match, the client doesn't show the level chest, so
				// that the opponent doesn't have to wait. The player gets the chest by mail.
				world.LevelChests.OnMatchLeft(world.Players[side.Id],
					wasInterrupted: terms.IsFriendly || world.Players[side.Id].Matches.Last?.AgainstPerson == true);
				if (side.HasStake && !terms.IsFriendly)
					TakeStake(world.Players[side.Id], terms.Stadium.EntryFees);
			}
		if (match.IsBetweenPeople)
			Acquaintances.RecordMatch(one.Id, other.Id, byChoice: terms.IsFriendly);
		match.Start();
		return match;
	}

	/// <summary>
	/// Whether a player can pay the energy and the entry fee for a match. Players without energy can still play, but win and lose nothing.
	/// </summary>
	public bool CanStake(Player player, StadiumItem stadium)
	{
		world.Energy.Refresh(player);
		return player.Energy >= energyCost && player.Coins >= stadium.EntryFees;
	}

	/// <summary>
	/// Counts a match between two players, and returns whether they can still win coins against each other today. The daily limit stops
	/// people from earning coins by playing against their own second account.
	/// </summary>
	public bool CountTowardsDailyLimit(uint one, uint other)
	{
		var matches = 0;
		foreach (var (player, opponent) in new[] { (one, other), (other, one) })
		{
			var record = world.Players[player].Matches;
			if (record.MatchesByOpponentDay != world.Day)
				record.MatchesByOpponent.Clear();
			record.MatchesByOpponentDay = world.Day;
			matches = record.MatchesByOpponent[opponent] = record.MatchesByOpponent.GetValueOrDefault(opponent) + 1;
		}
		return matches <= maxMatchesForStakes;
	}

	/// <summary>Takes the energy and the entry fee for a match from the player.</summary>
	void TakeStake(Player player, uint fee)
	{
		player.Matches.Stake = new() { Energy = energyCost, Coins = Math.Min(fee, player.Coins) };
		world.Energy.Change(player, -energyCost);
		world.Wallet.AddCoins(player, -player.Matches.Stake.Coins, "entry fee");
		// Update the client's number of coins immediately, because the player can buy skills during the match.
		if (fee > 0 && world.Online.TryGetValue(player.Id, out var session))
			world.Profiles.Push(session, PLAYER_DATA.PpCoin);
	}

	/// <summary>Gives a player's stake back after a match without a result.</summary>
	public void RefundStake(uint id)
	{
		if (world.Players.Find(id) is not { Matches.Stake: { } stake } player)
			return;

		player.Matches.Stake = null;
		world.Energy.Change(player, stake.Energy);
		world.Wallet.AddCoins(player, stake.Coins, "entry fee back");
		if (world.Online.TryGetValue(id, out var session) && session.HasLoadedProfile)
			world.Profiles.Push(session, PLAYER_DATA.PpEnergy, PLAYER_DATA.PpCoin);
	}

	/// <summary>
	/// If the server stopped during the player's last match, gives back their stake and tells them that the match doesn't count. Call this
	/// after a login.
	/// </summary>
	public void SettleInterrupted(Session session)
	{
		RefundStake(session.PlayerId);
		if (world.Players.Find(session.PlayerId) is { Matches.IsPlaying: true })
			session.WhenInHub(() =>
			{
				session.Player.Matches.IsPlaying = false;
				session.Send(new ServerRestartedMsg());
			});
	}

	/// <summary>Whether a player still has a match to return to, or a result they haven't seen.</summary>
	public bool HasMatchOrResult(uint player) => byPlayer.ContainsKey(player) || unseenResults.ContainsKey(player);

	/// <summary>Brings a reconnected player back into their match, or shows them its result.</summary>
	public void Resume(uint player)
	{
		if (Of(player) is { } match)
			match.Run(() => match.OnReconnected(match.Side(player)));
		else if (unseenResults.Remove(player, out var missed))
			missed.SendStoredResult(missed.Side(player));
	}

	/// <summary>Keeps the result of a match for a disconnected player.</summary>
	public void KeepResult(uint player, Match match)
	{
		const int KeepTime = 3600;
		unseenResults[player] = match;
		world.Scheduler.After(KeepTime, () =>
		{
			if (unseenResults.GetValueOrDefault(player) == match)
				unseenResults.Remove(player);
		});
	}

	/// <summary>Whether a player has reconnected and their match is about to continue.</summary>
	public bool IsReturning(uint player) => Of(player)?.Side(player).IsReturning == true;

	/// <summary>
	/// If the opponent doesn't get ready for the match in time, ends the match without a defeat for the player. Otherwise, returns false
	/// and does nothing.
	/// </summary>
	public bool StopWaiting(uint player)
	{
		if (Of(player) is not { } match || !match.HasWaitedTooLong(match.Side(player)))
			return false;

		match.Run(() => match.GiveUpWaiting(match.Side(player)));
		return true;
	}

	/// <summary>Ends the player's match with a defeat, because the player has given up.</summary>
	public void Leave(Session session)
	{
		if (StopWaiting(session.PlayerId) || Of(session.PlayerId) is not { } match)
			return;

		var side = match.Side(session.PlayerId);
		side.HasGivenUp = true;
		match.Run(() => match.Leave(side));
		if (!match.Terms.IsFriendly)
			Settlement.SendDefeat(session);
	}

	public void Disconnect(uint player)
	{
		if (Of(player) is { } match)
			match.Run(() => match.OnDisconnected(match.Side(player)));
	}

	public void Remove(Match match)
	{
		byPlayer.Remove(match.Home.Id);
		byPlayer.Remove(match.Away.Id);
		foreach (var side in new[] { match.Home, match.Away })
			if (!side.IsRobot && world.Players.Find(side.Id) is { } player)
				player.Matches.IsPlaying = false;
		// Players keep the same attributes during the whole match, even if their equipment changes. Now that the match is over, send them
		// their new attributes.
		foreach (var side in new[] { match.Home, match.Away })
			if (side.Session is { HasLoadedProfile: true } session && !world.Outfits.Attributes(session.Player).Equals(side.Profile.Attributes))
				world.Profiles.Push(session, PLAYER_DATA.PpAttributes);
		if (match.IsBetweenPeople)
			Acquaintances.RecordMatch(match.Home.Id, match.Away.Id,
				byChoice: match.Terms.IsRematch && match.Terms.IsDecided(match.Home, match.Away));
	}
}
