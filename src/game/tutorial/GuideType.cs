namespace ZT4.Client;

/// <summary>What a beginner is shown, each once.</summary>
public enum GuideType
{
	None, MainMenuGuide, MatchGuide, ShootGuide, KeepingGuide, ShootGuideRound2, ShootGuideRound3, KeepGuideRound3, MainMenuBackGuide, StadimGuide,
}
