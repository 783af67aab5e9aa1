using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>On the way to a practice match: in the hub only Play can be pressed.</summary>
public sealed class VC_MainMenuGuide : ViewComponetGuideBase
{
	/// <summary>Seconds in which the hub comes to rest.</summary>
	const float StartDelay = 1;

	public override GuideType GetGuideType() => GuideType.MainMenuGuide;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		ViewStartCourtine(AllowPlayButton());
	}

	IEnumerator AllowPlayButton()
	{
		yield return Wait.Seconds(StartDelay);
		if (GetComponetInView<VC_MainMenu>()?.Node.FindChildRecursive("MatchButton") is not { } key)
			yield break;
		(noBlcokRecttransform, BlockAll) = (key.Rect, false);
		Lesson.Insist(key, () =>
		{
			Lesson.StopPracticeMatch();
			DestroySelf();
		});
	}
}
