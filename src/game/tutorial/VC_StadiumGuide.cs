using System.Collections;

namespace ZT4.Client;

/// <summary>On the way to a practice match: only the first stadium can be chosen.</summary>
public sealed class VC_StadiumGuide : ViewComponetGuideBase
{
	public override GuideType GetGuideType() => GuideType.StadimGuide;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		ViewStartCourtine(Point());
	}

	// The row of stadiums slides to the chosen one first.
	IEnumerator Point()
	{
		yield return null;
		yield return null;
		if (GetComponetInView<VC_Stadium>()?.EnterButton is not { } key)
			yield break;
		(noBlcokRecttransform, BlockAll) = (key.Node.Rect, false);
		Lesson.Insist(key.Node, () =>
		{
			Lesson.StopPracticeMatch();
			ViewManager.Instance.SwitchView(ViewID.MainView);
		});
	}
}
