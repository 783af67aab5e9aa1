namespace ZT4.Client;

/// <summary>Types of special ad tickets. Each type replaces the ads at one place in the game.</summary>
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
