namespace ZT4.Client;

/// <summary>Tickets that replace a film, each in its own place.</summary>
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
