using Zt4Proto;

namespace Server;

/// <summary>Calculates what players win or lose in a match, and sends them the result.</summary>
sealed class MatchSettlement(World world)
{
	readonly int chips = world.Settings.Int("lottery", "chips_per_win");
	readonly int diamonds = world.Settings.Int("match", "winner_diamond");
	readonly int pointsLost = world.Settings.Int("match", "loser_league_points");
	readonly int fansAboveLimit = world.Settings.Int("match", "fans_beyond");
	readonly double loserShare = world.Settings.Number("match", "loser_share");
	readonly int gradeAfterWin = world.Settings.Int("match", "grade_after_win");
	readonly int gradeAfterDefeat = world.Settings.Int("match", "grade_after_defeat");

	public void Settle(Match match, Side winner)
	{
		var loser = match.Other(winner);
		ApplyResult(winner, loser, match.Terms, won: true);
		ApplyResult(loser, winner, match.Terms, won: false);
		SendResult(winner, loser, match.Terms, won: true);
		SendResult(loser, winner, match.Terms, won: false);
	}

	/// <summary>
	/// Applies the result of a match to only one of the players, and sends it to them. Used for players who leave before the first shot:
	/// they lose, but their opponent wins nothing.
	/// </summary>
	public void Settle(Side side, Side other, MatchTerms terms, bool won)
	{
		ApplyResult(side, other, terms, won);
		SendResult(side, other, terms, won);
	}

	/// <summary>Updates a player's account with what they have won or lost in a match.</summary>
	void ApplyResult(Side side, Side other, MatchTerms terms, bool won)
	{
		if (terms.IsFriendly || side.IsRobot && !other.HasStake)
			return;

		if (side.IsRobot)
		{
			world.Robots.AddFans(side.Id, FansRule.GetFansChange(won, side.Fans, other.Fans, terms.Stadium));
			return;
		}

		var player = world.Players[side.Id];
		var stake = player.Matches.Stake ?? new();
		player.Matches.Stake = null;
		player.Matches.Last = new() { Won = won, AgainstPerson = !other.IsRobot };
		UpdateRecord(player, side, other, terms, won);
		if (side.HasStake)
		{
			// Update the winning streak before the league points, because new points put the player and their streak on the leaderboards.
			world.Streaks.CountMatch(player, won);
			if (won)
				ApplyWin(player, side, other, terms, stake);
			else
				ApplyDefeat(player, side, other, terms, stake);
			player.Chips += won ? chips : 0;
			world.LeagueChests.AddGoalDifference(player, side.Goals - other.Goals);
		}
		side.ClubFans = world.ClubMatches.AddFans(player, (int)(player.Fans - side.Fans));
		world.Tasks.CountMatch(player, side, other, won);
	}

	/// <summary>Sends the result of a match to a player.</summary>
	public void SendResult(Side side, Side other, MatchTerms terms, bool won)
	{
		if (!side.IsReachable || side.Session is not { } session)
			return;

		var player = session.Player;
		var last = terms.IsFriendly ? new() : player.Matches.Last;
		if (!terms.IsFriendly)
		{
			world.FanUnlocks.Update(session);
			world.FanLetters.Deliver(session);
			if (side.HasStake)
				SendPrizes(session, won, side.ClubFans);
			world.DailyTasks.Count(player, DailyTaskType.DailyTaskTour);
			session.Send(world.Tasks.PlayerTasks(player));
			world.Offers.MakeOffer(session);
			if (terms.CountsForLevel && terms.IsDecided(side, other))
				CountLevelMatch(session);
			else
				session.Send(ClientSync.Level(player));
			world.Profiles.Push(session, PLAYER_DATA.PpEnergy, PLAYER_DATA.PpCoin, PLAYER_DATA.PpDiamond);
		}

		// Send the player's current attributes, because equipment may have expired during the match.
		world.Profiles.Push(session, PLAYER_DATA.PpAttributes);

		// This win has used up the bonus that the player got for watching a video, so tell the client which bonus comes next.
		if (last.Bonus != 0)
			session.Send(world.Bonuses.Next(player));

		var othersFans = (uint)(other.IsRobot ? other.Fans : world.Players[other.Id].Fans);
		// This message opens the result view, so send it after everything that the view shows.
		session.Send(won
			? new YouWinMsg
			{
				WinerFans = (uint)player.Fans,
				LoserFans = othersFans,
				WinnerDiamond = last.Diamonds,
				WinnerLeaguePoints = last.Points,
				RandomAdsType = last.Bonus,
				GdCount = player.Tasks.Game.Balls,
			}
			: new YouLoseMsg { WinerFans = othersFans, LoserFans = (uint)player.Fans, LoserLeaguePoints = last.Points });
	}

	/// <summary>Tells a player who left the match what the defeat has cost.</summary>
	public void SendDefeat(Session session)
	{
		SendPrizes(session, won: false, clubFans: 0);
		session.Send(ClientSync.Level(session.Player));
		world.Profiles.Push(session, PLAYER_DATA.PpEnergy, PLAYER_DATA.PpCoin, PLAYER_DATA.PpFans);
	}

	/// <summary>
	/// Sends the client the values that the match has changed, such as the player's league points, lottery chips and winning streak.
	/// </summary>
	void SendPrizes(Session session, bool won, int clubFans)
	{
		var player = session.Player;
		session.Send(new LeaguePointsChangedMsg { Points = world.Leagues.WeekPoints(player) });
		session.Send(new PlayerChipInfo { Count = player.Chips, OtherFreeTimes = -1 });
		session.Send(world.LeagueChests.State(player));
		if (clubFans != 0)
			session.Send(new GainClubMatchFansMsg { Fans = clubFans });
		if (world.Clubs.Of(player) is { } club)
			session.Send(world.ClubMatches.Group(club));
		session.Send(Streaks.AfterMatch(player, won));
		// The message above only contains some values of the winning streak challenge. A defeat can also change the others, so send the
		// complete state as well.
		session.Send(world.Streaks.Record(player));
	}

	void UpdateRecord(Player player, Side side, Side other, MatchTerms terms, bool won)
	{
		var isHome = side.IsHome;
		var record = player.Matches;
		record.Played++;
		record.Won += won ? 1 : 0;
		record.HomePlayed += isHome ? 1 : 0;
		record.HomeWon += isHome && won ? 1 : 0;
		record.TotalWinningMargin += Math.Max(0, side.Goals - other.Goals);
		record.BigWins += side.Goals - other.Goals >= 3 ? 1 : 0;

		// Make the player's robot opponents stronger after a win and weaker after a defeat, so that players of any skill win most matches.
		// Ignore matches in a stadium whose strongest robots are too weak for the player.
		if (record.RobotGrade <= terms.Stadium.MaxRobotLv)
			record.RobotGrade = Math.Clamp(record.RobotGrade + (won ? gradeAfterWin : gradeAfterDefeat),
				(int)terms.Stadium.MinRobotLv, (int)terms.Stadium.MaxRobotLv);
	}

	int WithBonus(Player player, ECostumeEffect bonus, int count) => count + count * world.Outfits.Effect(player, bonus) / 100;

	int CoinsForWin(Player player, StadiumItem stadium) => WithBonus(player, ECostumeEffect.Gold, (int)stadium.Awards);

	int FansForWin(Player player, Side side, Side other, StadiumItem stadium) => side.Fans >= stadium.MaxFansAvaliable
		? fansAboveLimit
		: WithBonus(player, ECostumeEffect.Fans, FansRule.GetFansChange(true, side.Fans, other.Fans, stadium));

	void ApplyWin(Player player, Side side, Side other, MatchTerms terms, Stake stake)
	{
		var stadium = terms.Stadium;
		var last = player.Matches.Last;
		last.Coins = CoinsForWin(player, stadium);
		last.Diamonds = diamonds;
		last.Points = world.Leagues.AddPoints(player, stadium.LeaguePoints);
		world.Bonuses.AddToWin(player, last);
		world.Wallet.AddCoins(player, stake.Coins + stake.Raised, "stake back");
		world.Wallet.AddCoins(player, last.Coins, "match won");
		world.Wallet.AddDiamonds(player, last.Diamonds, "match won");
		AddFans(player, FansForWin(player, side, other, stadium));
	}

	static void AddFans(Player player, int change)
	{
		player.Fans = Math.Max(0, player.Fans + change);
		player.MaxFans = Math.Max(player.MaxFans, player.Fans);
	}

	void ApplyDefeat(Player player, Side side, Side other, MatchTerms terms, Stake stake)
	{
		var stadium = terms.Stadium;
		var last = player.Matches.Last;
		last.Coins = (int)stake.Coins;
		last.Points = world.Leagues.AddPoints(player, pointsLost);
		// A defeat against a human player still earns some coins and fans, but only after a complete match. Otherwise, two accounts could
		// collect them every few seconds.
		if (!other.IsRobot && terms.IsDecided(side, other))
		{
			var coins = (int)(loserShare * CoinsForWin(player, stadium));
			last.Coins -= coins;
			world.Wallet.AddCoins(player, coins, "match lost to a person");
			AddFans(player, (int)(loserShare * FansForWin(player, side, other, stadium)));
			return;
		}

		player.Matches.Defeats.TryGetValue((int)stadium.Id, out var defeats);
		player.Matches.Defeats[(int)stadium.Id] = defeats + 1;
		if (defeats >= stadium.ProtectCount)
			AddFans(player, FansRule.GetFansChange(false, side.Fans, other.Fans, stadium));
	}

	static void CountLevelMatch(Session session)
	{
		var player = session.Player;
		if (++player.LevelMatches < LevelRule.MatchesNeeded(player.Level))
		{
			session.Send(ClientSync.Level(player));
			return;
		}
		player.Awards.UnclaimedChestLevel = player.Level++;
		player.LevelMatches = 0;
		session.Send(new PlayerLevelUpgrade { Current = ClientSync.Level(player) });
	}
}
