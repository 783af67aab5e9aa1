namespace ZT4.Client;

/// <summary>Blocks all clicks while a practice match is searching for an opponent.</summary>
public sealed class VC_MatchGuide : ViewComponetGuideBase
{
	public override GuideType GetGuideType() => GuideType.MatchGuide;
}
