/*
 * Builds the public view of a player from their stored record, match history, club and outfit.
 * GetPlayerCard uses Of for the full card, while GetOwnCard combines MatchHistory and Club into a
 * message of its own. For permanent robots, Of replaces some results with those from the
 * leaderboards and then makes the totals consistent.
 */
using Zt4Proto;

namespace Server;

/// <summary>Creates player cards, which show the public part of a player's profile.</summary>
sealed class PlayerCards(World world)
{
	/// <summary>
	/// The corrections for robots change only the new card, because MatchHistory creates a new
	/// message on each call. The player's stored record stays as it is.
	/// </summary>
	public PlayerDetailedInfo Of(Player player)
	{
		var card = new PlayerDetailedInfo
		{
			UserId = player.Id,
			Nickname = player.Nickname,
			CurrentFans = (int)player.Fans,
			CoinCount = (int)player.Coins,
			LeagueLv = (uint)Math.Max(1, player.League.Level),
			Nation = player.Nation,
			HeadIcon = player.HeadIcon,
			KickData = MatchHistory(player),
			ClubData = Club(player),
			HistoryIntegral = player.League.Trophies,
			Appearances = world.Outfits.Appearance(player),
			PlayerLevel = player.Level,
			Province = player.Province,
		};
		if (!world.Robots.IsPermanent(player.Id))
			return card;

		(card.HistoryIntegral, card.KickData.MaxWinningStreak, card.KickData.MaxGlobalRanking) = world.Leaderboards.BestResults(player.Id);
		// Make sure the robot's longest winning streak doesn't exceed its number of wins, because both are estimated.
		var missingWins = Math.Max(0, card.KickData.MaxWinningStreak - card.KickData.TotalWins);
		// With a streak of 12 and 9 wins, 3 wins are missing, so the total becomes 12.
		card.KickData.TotalWins += missingWins;
		// Raise the matches by the same number, so that the number of matches not won stays the
		// same.
		card.KickData.TotalMatchCount += missingWins;
		return card;
	}

	/// <summary>
	/// Away results aren't stored but derived as total minus home. With 5 of 10 matches won, 4 of
	/// them among 6 at home, the away rate is 1 / 4 = 0.25.
	/// </summary>
	public static PlayerKickData MatchHistory(Player player)
	{
		// Without matches the rate is 0, because dividing zero by zero as floats would give NaN.
		static float WinRate(int won, int played) => played == 0 ? 0 : (float)won / played;

		var record = player.Matches;
		return new()
		{
			TotalMatchCount = record.Played,
			TotalWins = record.Won,
			HomeWinRate = WinRate(record.HomeWon, record.HomePlayed),
			VisitWinRate = WinRate(record.Won - record.HomeWon, record.Played - record.HomePlayed),
			TotalOverwhelmingCount = record.BigWins,
			TotalGd = record.TotalWinningMargin,
			MaxFansCount = (int)player.MaxFans,
			MaxWinningStreak = record.BestStreak,
			MaxGlobalRanking = record.BestRank,
		};
	}

	/// <summary>Returns the player's club data, or null if they aren't in a club.</summary>
	public PlayerClubData? Club(Player player) => world.Clubs.Of(player) is not { } club ? null : new()
	{
		ClubId = club.Id,
		ClubName = club.Name,
		ClubFlag1 = club.Flag1,
		ClubFlag1Color = club.Flag1Color,
		ClubFlag2 = club.Flag2,
		ClubFlag2Color = club.Flag2Color,
		ClubJobPos = Clubs.Job(club, player.Id),
		ClubFans = (uint)world.Clubs.TotalFans(club),
		JoinTime = Clubs.Member(club, player.Id)?.Joined ?? 0,
	};
}
