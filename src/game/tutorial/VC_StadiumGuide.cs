using System.Collections;

namespace ZT4.Client;

/// <summary>Leads the player to the practice match. Only the first stadium can be selected.</summary>
public sealed class VC_StadiumGuide : ViewComponetGuideBase
{
	public override GuideType GetGuideType() => GuideType.StadimGuide;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		ViewStartCourtine(PointAtEnterButton());
	}

	// Waits two frames before pointing at the button that enters the stadium, because the list first scrolls to the selected stadium.
	IEnumerator PointAtEnterButton()
	{
		yield return null;
		yield return null;
		if (GetComponetInView<VC_Stadium>()?.EnterButton is not { } enterButton)
			yield break;
		(noBlcokRecttransform, BlockAll) = (enterButton.Node.Rect, false);
		Tutorial.PointAndBlock(enterButton.Node, () =>
		{
			Tutorial.StopPracticeMatch();
			ViewManager.Instance.SwitchView(ViewID.MainView);
		});
	}
}
