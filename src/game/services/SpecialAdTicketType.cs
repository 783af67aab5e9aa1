namespace ZT4.Client;

/// <summary>Types of special ad tickets, each of which replaces the ads at one place in the game.</summary>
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
