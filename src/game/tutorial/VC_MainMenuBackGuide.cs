namespace ZT4.Client;

/// <summary>Ends the practice match when the player returns to the hub.</summary>
public sealed class VC_MainMenuBackGuide : ViewComponetGuideBase
{
	public override GuideType GetGuideType() => GuideType.MainMenuBackGuide;

	public override bool NeedInitial => base.NeedInitial && Game.Instance.HavePlayOnce;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		GuideOver = true;
		Tutorial.StopPracticeMatch();
		GetComponetInView<HubMatch>()?.SetStadiumInfo();
		Node.Active = false;
	}
}
