using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Leads the player to the practice match. In the hub, only the "Play" button can be clicked.</summary>
public sealed class VC_MainMenuGuide : ViewComponetGuideBase
{
	/// <summary>How long the tutorial waits after the hub has opened before it shows the pointing finger, in seconds.</summary>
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
		if (GetComponetInView<VC_MainMenu>()?.Node.FindChildRecursive("MatchButton") is not { } matchButton)
			yield break;
		(noBlcokRecttransform, BlockAll) = (matchButton.Rect, false);
		Tutorial.PointAndBlock(matchButton, () =>
		{
			Tutorial.StopPracticeMatch();
			DestroySelf();
		});
	}
}
