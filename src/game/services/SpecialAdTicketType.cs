namespace ZT4.Client;

/// <summary>Special tickets, which replace the ads at one specific place in the game.</summary>
public enum SpecialAdTicketType
{
	WinningStreak,
	LetterFromFans,
	MatchLose,
	MatchWin,
	LeagueBouns,
	UpgradeReward,
	InterstitialAds,
}
