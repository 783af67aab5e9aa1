/*
 * Fills the profile card that Win_PlayerInfoView and Win_ClubMemberInfo have in common. It holds
 * no state of its own: callers pass the root node and the data, and can call Show again to update
 * the card. ShowMedal is separate so that Win_ChangeMedal can update just the medal, and LinkClub
 * separately sets up the click on the club emblem.
 */
using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the profile of the local player or another player.</summary>
static class PlayerCard
{
	/// <summary>The worst ranking that the player's own profile shows as a number. Anything worse appears as "1K+".</summary>
	const int MaxShownRank = 1000;

	/// <summary>
	/// The level is a separate parameter because the player's own profile takes it from
	/// PlayerLevelManager, and other profiles from the player's data.
	/// </summary>
	public static void Show(Node card, PlayerDetailedInfo player, int level)
	{
		var isLocalPlayer = player.UserId == DataCenter.Instance.MyId;
		// Missing statistics become an empty record, so they read as zero. The club can stay null
		// and is handled where it's used.
		var (data, club) = (player.KickData ?? new(), player.ClubData);
		HeadSculptureUtility.UpdateHeadSculpture(card.Get<RawImage>("PlayerHeadSculptureImg")!, player.HeadIcon, player.UserId, player.Appearances);
		card.ReplaceText("NickNameText", player.Nickname);
		card.ReplaceText("PlayerIDText", $"ID: {player.UserId}");
		card.ReplaceText("LvText", Number(level));
		card.ReplaceText("FansText", GetValueHelper.Instance.GetValue(player.CurrentFans));
		card.ReplaceText("CoinText", GetValueHelper.Instance.GetValue(player.CoinCount));
		CountryInfo.SetNationImage(card.Get<Image>("Nation")!, player.Nation);

		// A league level of 0 is raised to 1 before the lookup. If no league is found, the name is
		// left empty.
		var league = LeagueLevel.Of((int)Math.Max(1, player.LeagueLv));
		card.ReplaceText("LeagueNameText", league?.Name ?? "");
		GiftHelper.Show(card, "LeagueLevelImg", league?.Icon);
		card.ReplaceText("ClubText", club?.ClubName ?? TextManager.Instance[Texts.NoClub]);
		ClubHelper.ShowEmblem(card, club?.ClubFlag1, club?.ClubFlag1Color, club?.ClubFlag2, club?.ClubFlag2Color);

		ShowMedal(card, isLocalPlayer);

		card.ReplaceText("TotalGamesValueText", Number(data.TotalMatchCount));
		// Without the check, 0 wins in 0 matches would give NaN. The float factor avoids integer
		// division, so 7 wins in 9 matches give 77.8%.
		card.ReplaceText("WinRateValueText", data.TotalMatchCount == 0
			? "0%"
			: string.Create(TextManager.Instance.Numbers, $"{100f * data.TotalWins / data.TotalMatchCount:0.0}%"));
		card.ReplaceText("WinStreakValueText", Number(data.MaxWinningStreak));
		card.ReplaceText("TrophiesValueText", GetValueHelper.Instance.GetValue(player.HistoryIntegral));
		// A ranking of 0 means that there is none. The limit applies to the player's own card
		// only: 1500 appears there as "1K+" but as "1500" for someone else, and exactly 1000 is
		// still a number.
		card.ReplaceText("BestRankingValueText", data.MaxGlobalRanking == 0 ? "–"
			: isLocalPlayer && data.MaxGlobalRanking > MaxShownRank ? "1K+"
			: Number(data.MaxGlobalRanking));
	}

	public static void ShowMedal(Node card, bool isLocalPlayer) =>
		GiftHelper.Show(card, "Medal", isLocalPlayer && Medal.Selected >= 0 ? Medal.ImagePath(Medal.Selected) : null);

	/// <summary>Lets the player open a club's page with a click on the emblem in a member's profile.</summary>
	public static void LinkClub(Node card, uint club)
	{
		var button = card.Get<Button>("ClubButton")!;
		// The button is hidden for players without a club, and also where a club page is already
		// open.
		button.Node.Active = club != 0 && ViewManager.Instance.CurrentViewID != ViewID.ClubView
			&& !ViewManager.Instance.IsWindowOpen(WindowID.Win_OtherClubPart);
		button.SetClick(() =>
		{
			// The stadium requirement is checked on click, so a player who doesn't meet it still
			// sees the button and gets the hint.
			if (DataCenter.Instance.UnlockedMaxStaNum < ClubHelper.RequiredStadium)
				ClubHelper.ShowUnlockHint();
			else
				ClubHelper.Open(club);
		});
	}

	static string Number(int value) => value.ToString(CultureInfo.InvariantCulture);
}
