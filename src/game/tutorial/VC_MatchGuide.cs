namespace ZT4.Client;

/// <summary>Nothing can be pressed while a practice match looks for its opponent.</summary>
public sealed class VC_MatchGuide : ViewComponetGuideBase
{
	public override GuideType GetGuideType() => GuideType.MatchGuide;
}
