namespace ZT4.Client;

/// <summary>The hints in a practice match. Each one is shown only once per practice match.</summary>
public enum GuideType
{
	None, MainMenuGuide, MatchGuide, ShootGuide, KeepingGuide, ShootGuideRound2, ShootGuideRound3, KeepGuideRound3, MainMenuBackGuide, StadimGuide,
}
