using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Shows a tip in a speech bubble next to the player's character from time to time.</summary>
public sealed class HubBubble : HubPart
{
	const int BubbleHidden = 15, BubbleShown = 5;

	const float HeadHeight = 1.6f;

	int tipTime = BubbleHidden, hideTipTime = BubbleShown;
	bool isShowTip;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		setBubbleTipActive(false);
		RegisterTimer(1, TickBubble, isLooped: true);
	}

	public override void OnRenderUpdate()
	{
		if (MenuPlayer.Anchor is { } place && Node.FindChildRecursive("Bubllehometip") is { Active: true } bubble)
			MoveToScenePoint(bubble, place.Position + Vector3.UnitY * HeadHeight);
	}

	internal void Postpone() => tipTime = BubbleHidden;

	void TickBubble()
	{
		if (ViewManager.Instance.windowsCount > 0)
		{
			// Hide the speech bubble while a window is open.
			(tipTime, hideTipTime) = (BubbleHidden, BubbleShown);
			if (isShowTip)
				setBubbleTipActive(false);
			return;
		}
		if (tipTime < 1 && !isShowTip)
		{
			tipTime = BubbleHidden;
			setBubbleTipActive(true);
		}
		else if (hideTipTime < 1 && isShowTip)
		{
			hideTipTime = BubbleShown;
			setBubbleTipActive(false);
		}
		if (isShowTip)
			hideTipTime--;
		else
			tipTime--;
	}

	void setBubbleTipActive(bool active)
	{
		isShowTip = active;
		if (Node.FindChildRecursive("Bubllehometip") is not { } bubble)
			return;
		bubble.Active = active;
		if (active && bubble.Get<Text>("TipText") is { } text)
			text.Value = VC_Load.LoadingTip();
	}
}
