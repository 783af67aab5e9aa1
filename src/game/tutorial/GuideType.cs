namespace ZT4.Client;

/// <summary>The hints for new players. Each one is shown only once.</summary>
public enum GuideType
{
	None, MainMenuGuide, MatchGuide, ShootGuide, KeepingGuide, ShootGuideRound2, ShootGuideRound3, KeepGuideRound3, MainMenuBackGuide, StadimGuide,
}
