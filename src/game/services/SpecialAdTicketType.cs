namespace ZT4.Client;

/// <summary>
/// Types of tickets that let the player skip ads. InterstitialAds removes all full-screen ads. Each other type replaces the video at one
/// place in the game, for example after a won match.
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
