/*
 * Passes a click on the empty slot to the page given in SetParam.
 */
using Engine;

namespace ZT4.Client;

/// <summary>An open skill slot that is empty.</summary>
public sealed class VC_NoSkillGroove : Component
{
	SkillView? view;

	/// <summary>
	/// The field is read at click time, so a reused slot follows its latest SetParam call.
	/// </summary>
	protected override void OnCreated() => Node.GetBelow<Button>()?.SetClick(() => view?.OnClickNoSkillGroove());

	public void SetParam(uint groovePos, SkillView view)
	{
		this.view = view;
		Node.Rect!.Stretch();
		view.ColourSlot(Node.Get<Image>("NOSkillImage"));
		if (Node.FindChildRecursive("TipImage") is { } tip)
			tip.Active = true;
	}
}
