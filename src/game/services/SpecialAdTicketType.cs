namespace ZT4.Client;

/// <summary>
/// Types of tickets that let the player skip ads. Each type is valid at one place in the game, for example after a won match.
/// </summary>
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
