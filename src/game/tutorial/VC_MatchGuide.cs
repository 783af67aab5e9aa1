namespace ZT4.Client;

/// <summary>Blocks all clicks while the game is searching for an opponent for a practice match.</summary>
public sealed class VC_MatchGuide : ViewComponetGuideBase
{
	public override GuideType GetGuideType() => GuideType.MatchGuide;
}
