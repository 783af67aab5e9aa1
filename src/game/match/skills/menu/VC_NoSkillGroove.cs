using Engine;

namespace ZT4.Client;

/// <summary>An open slot without a skill.</summary>
public sealed class VC_NoSkillGroove : Component
{
	SkillView? view;

	/// <summary>255 before it has a place.</summary>
	[NoCopy]
	public uint groovePos { get; set; } = SkillManager.grooveNoSkill;

	protected override void OnCreated() => Node.GetBelow<Button>()?.SetClick(() => view?.OnClickNoSkillGroove());

	public void SetParam(uint groovePos, SkillView view)
	{
		(this.groovePos, this.view) = (groovePos, view);
		Node.Rect!.Stretch();
		view.PaintGround(Node.Get<Image>("NOSkillImage"));
		if (Node.FindChildRecursive("TipImage") is { } tip)
			tip.Active = true;
	}
}
