/*
 * Alternates a tip bubble between hidden and shown with one looped timer, which counts down
 * tipTime while the bubble is hidden and hideTipTime while it is shown. An open window hides the
 * bubble and restarts both countdowns. Render updates only move a visible bubble along with the
 * player's anchor.
 */
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Shows a tip in a speech bubble next to the player's character from time to time.</summary>
public sealed class HubBubble : HubPart
{
	const int HiddenTime = 15, ShownTime = 5;

	const float HeadHeight = 1.6f;

	int tipTime = HiddenTime, hideTipTime = ShownTime;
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

	internal void Postpone() => tipTime = HiddenTime;

	void TickBubble()
	{
		if (ViewManager.Instance.windowsCount > 0)
		{
			// Hide the speech bubble while a window is open.
			(tipTime, hideTipTime) = (HiddenTime, ShownTime);
			if (isShowTip)
				setBubbleTipActive(false);
			return;
		}
		// Each tick checks before it counts, so without interruptions the first tip appears on
		// tick 16, hides on tick 21 and returns on tick 36.
		if (tipTime < 1 && !isShowTip)
		{
			tipTime = HiddenTime;
			setBubbleTipActive(true);
		}
		else if (hideTipTime < 1 && isShowTip)
		{
			hideTipTime = ShownTime;
			setBubbleTipActive(false);
		}
		if (isShowTip)
			hideTipTime--;
		else
			tipTime--;
	}

	void setBubbleTipActive(bool active)
	{
		// Set this even if the node is missing, so that the two countdowns keep alternating.
		isShowTip = active;
		if (Node.FindChildRecursive("Bubllehometip") is not { } bubble)
			return;
		bubble.Active = active;
		if (active && bubble.Get<Text>("TipText") is { } text)
			text.Value = VC_Load.LoadingTip();
	}
}
