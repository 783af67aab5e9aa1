using Zt4Proto;

namespace Server;

/// <summary>All running matches.</summary>
sealed class Matches(World world)
{
	/// <summary>What a match needs to know about an opponent.</summary>
	public static readonly uint OpponentMask = Profiles.Mask(
		PLAYER_DATA.PpNickname, PLAYER_DATA.PpHeadicon, PLAYER_DATA.PpEquipments, PLAYER_DATA.PpFans, PLAYER_DATA.PpIsRobot,
		PLAYER_DATA.PpGender, PLAYER_DATA.PpProvince, PLAYER_DATA.PpPingLevel, PLAYER_DATA.PpAttributes, PLAYER_DATA.PpNation);

	readonly int energyCost = world.Settings.Int("energy", "match_cost");
	readonly int maxMatchesForStakes = world.Settings.Int("match", "same_pair");
	readonly Dictionary<uint, Match> byPlayer = [];

	/// <summary>Matches that have ended without a player, until he is back.</summary>
	readonly Dictionary<uint, Match> unseenResults = [];

	public MatchTimes Times { get; } = new(world.Settings);

	public DisputeTracker Disputes { get; } = new(world);

	public Recordings Recordings { get; } = new(world);

	public MatchResult Result { get; } = new(world);

	public Acquaintances Acquaintances { get; } = new(world);

	public bool AnyRuns => byPlayer.Count > 0;

	public Match? Of(uint player) => byPlayer.GetValueOrDefault(player);

	/// <summary>He is there and could play.</summary>
	public bool IsFree(uint player) => world.Online.ContainsKey(player) && Of(player) == null;

	/// <summary>Who are in a career game, where they are left in peace.</summary>
	public HashSet<uint> InCareer { get; } = [];

	/// <summary>He is there, and free now or when his match is over.</summary>
	public bool MayCome(uint player) => world.Online.TryGetValue(player, out var session) && !session.IsUnresponsive && !InCareer.Contains(player);

	/// <summary>Takes the stakes and begins. Who plays at home is drawn.</summary>
	public Match Begin(MatchTerms terms, Side one, Side other)
	{
		if (byPlayer.ContainsKey(one.Id) || byPlayer.ContainsKey(other.Id))
			throw new InvalidOperationException($"{one.Id} or {other.Id} is already in a match");

		var match = world.Random.Next(2) == 0 ? new Match(world, terms, one, other) : new Match(world, terms, other, one);
		foreach (var side in new[] { one, other })
			if (!side.IsRobot)
			{
				byPlayer.Add(side.Id, match);
				world.Invites.EndWaiting(side.Id);
				world.Matchmaker.NoteAction(side.Id);
				// After a match between people his game has offered no chest, so that no friend waits.
				world.LevelChests.OnMatchLeft(world.Players[side.Id], isCalled: terms.Friendly || world.Players[side.Id].Matches.Last?.AgainstPerson == true);
				if (side.AtStake && !terms.Friendly)
					TakeStake(world.Players[side.Id], terms.Stadium.EntryFees);
			}
		if (match.IsBetweenPeople)
			Acquaintances.Meet(one.Id, other.Id, byChoice: terms.Friendly);
		match.Start();
		return match;
	}

	/// <summary>He has the energy and the fee now. Who has spent them while he searched plays for nothing.</summary>
	public bool CanStake(Player player, StadiumItem stadium)
	{
		world.Energy.Refresh(player);
		return player.Energy >= energyCost && player.Coins >= stadium.EntryFees;
	}

	/// <summary>Counts a match of two players. Two accounts that feed each other shall gain nothing.</summary>
	/// <returns>Whether anything may be at stake: false after many matches in one day</returns>
	public bool CountPair(uint one, uint other)
	{
		var matches = 0;
		foreach (var (player, opponent) in new[] { (one, other), (other, one) })
		{
			var record = world.Players[player].Matches;
			if (record.PairsDay != world.Day)
				record.Pairs.Clear();
			record.PairsDay = world.Day;
			matches = record.Pairs[opponent] = record.Pairs.GetValueOrDefault(opponent) + 1;
		}
		return matches <= maxMatchesForStakes;
	}

	/// <summary>The player hears of his coins at once, since he may buy skills during the match; of his energy at its end.</summary>
	void TakeStake(Player player, uint fee)
	{
		player.Matches.Stake = new() { Energy = energyCost, Coins = Math.Min(fee, player.Coins) };
		world.Energy.Change(player, -energyCost);
		world.Wallet.AddCoins(player, -player.Matches.Stake.Coins, "entry fee");
		if (fee > 0 && world.Online.TryGetValue(player.Id, out var session))
			world.Profiles.Push(session, PLAYER_DATA.PpCoin);
	}

	/// <summary>For a match that came to nothing.</summary>
	public void GiveBack(uint id)
	{
		if (world.Players.Find(id) is not { Matches.Stake: { } stake } player)
			return;

		player.Matches.Stake = null;
		world.Energy.Change(player, stake.Energy);
		world.Wallet.AddCoins(player, stake.Coins, "entry fee back");
		if (world.Online.TryGetValue(id, out var session) && session.HasProfile)
			world.Profiles.Push(session, PLAYER_DATA.PpEnergy, PLAYER_DATA.PpCoin);
	}

	/// <summary>A match waits for a player who has just logged in, or its end does.</summary>
	public bool HasMatchOrResult(uint player) => byPlayer.ContainsKey(player) || unseenResults.ContainsKey(player);

	/// <summary>He has come back, and his game is ready for it.</summary>
	public void Resume(uint player)
	{
		if (Of(player) is { } match)
			match.Do(() => match.Return(match.Side(player)));
		else if (unseenResults.Remove(player, out var missed))
			missed.ShowEnd(missed.Side(player));
	}

	/// <summary>After an hour it is no news any more.</summary>
	public void KeepEnd(uint player, Match match)
	{
		const int KeepTime = 3600;
		unseenResults[player] = match;
		world.Scheduler.After(KeepTime, () =>
		{
			if (unseenResults.GetValueOrDefault(player) == match)
				unseenResults.Remove(player);
		});
	}

	/// <summary>He has come back from a broken link, and his match is about to go on.</summary>
	public bool IsReturning(uint player) => Of(player)?.Side(player).IsInHub == true;

	/// <summary>He goes while the other one's game does not get ready for their match.</summary>
	/// <returns>False if there was no such match, or he has not waited long enough.</returns>
	public bool StopWaiting(uint player)
	{
		if (Of(player) is not { } match || !match.WaitsInVain(match.Side(player)))
			return false;

		match.Do(() => match.GiveUpWaiting(match.Side(player)));
		return true;
	}

	/// <summary>He gives up, and is in the hub already.</summary>
	public void Leave(Session session)
	{
		if (StopWaiting(session.PlayerId) || Of(session.PlayerId) is not { } match)
			return;

		var side = match.Side(session.PlayerId);
		side.HasGivenUp = true;
		match.Do(() => match.Leave(side));
		if (!match.Terms.Friendly)
			Result.TellDefeat(session);
	}

	public void Disconnect(uint player)
	{
		if (Of(player) is { } match)
			match.Do(() => match.LoseLink(match.Side(player)));
	}

	public void Remove(Match match)
	{
		byPlayer.Remove(match.Home.Id);
		byPlayer.Remove(match.Away.Id);
		// Whoever has left it hears no more of it, but may have put on other boots.
		foreach (var side in new[] { match.Home, match.Away })
			if (side.Session is { HasProfile: true } session && !world.Outfits.Attributes(session.Player).Equals(side.Card.Attributes))
				world.Profiles.Push(session, PLAYER_DATA.PpAttributes);
		if (match.IsBetweenPeople)
			Acquaintances.Meet(match.Home.Id, match.Away.Id, byChoice: false);
	}
}
