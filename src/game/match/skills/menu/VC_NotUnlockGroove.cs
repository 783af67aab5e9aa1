/*
 * Shows what unlocks the slot, and repeats that text as the page's hint on a click.
 */
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A locked skill slot. Shows the stadium that unlocks it.</summary>
public sealed class VC_NotUnlockGroove : Component
{
	SkillView? view;
	GrooveUnlockData? unlockData;

	string Condition => unlockData == null ? "" : StadiumManager.Instance.GetUnlockText(unlockData.StadiumLv);

	protected override void OnCreated() => Get<Button>()?.SetClick(() =>
	{
		// Without unlock data the text is empty, so no hint appears.
		if (unlockData != null)
			view?.ErrorTip(Condition);
	});

	public void SetParams(uint groovePos, SkillView view)
	{
		this.view = view;
		Node.Rect!.Stretch();
		// Must come before the text is set, because Condition reads it.
		unlockData = SkillManager.Instance.GetUnlockGrooveData(groovePos);
		this.SetText("ConditionText", Condition);
		view.ColourSlot(Node.Get<Image>("BgImage"));
	}
}
