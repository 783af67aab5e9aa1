using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A slot that contains a skill. A click removes the skill or, if another skill is waiting for a slot, replaces it.</summary>
public sealed class VC_SkillGroove : Component
{
	const float FlightTime = 0.45f;

	/// <summary>The animated parts of the skill slot, with their final positions.</summary>
	readonly List<(Node Node, Vector3 Position)> animatedParts = [];

	GrooveType type;

	/// <summary>The position of the skill slot, or 255 if it hasn't been set yet.</summary>
	[NoCopy]
	public uint groovePos { get; set; } = SkillManager.grooveNoSkill;

	protected override void OnCreated()
	{
		foreach (var name in new[] { "Disc", "SkillIcon", "CountText" })
			if (Node.FindChildRecursive(name) is { } part)
				animatedParts.Add((part, part.LocalPosition));
		Node.Get<Button>("SkillIcon")?.SetClick(Tap);
		Node.Get<Button>("RemoveButton")?.SetClick(Tap);
	}

	protected override void OnEnabled()
	{
		if (Node.FindChildRecursive("SkillIcon") is { } icon)
			SkillLook.Reset(icon);
	}

	protected override void OnDisabled()
	{
		foreach (var (part, position) in animatedParts)
		{
			Tween.KillAll(part);
			part.LocalPosition = position;
		}
	}

	/// <summary>Animates the skill's icon, so that it flies from the list into this skill slot.</summary>
	/// <param name="from">The world position of the skill's icon in the list</param>
	public void FlyFrom(Vector3 from)
	{
		foreach (var (part, position) in animatedParts)
		{
			part.Position = from;
			part.LocalPosition += position - animatedParts[0].Position;
			Tween.Move(part, position, FlightTime);
		}
	}

	public void SetParams(uint skillId, uint pos, GrooveType type)
	{
		(groovePos, this.type) = (pos, type);
		if (SkillManager.Instance.GetServerSkill(skillId) is not { } skill || SkillManager.Instance.GetSkillInfo(skillId) is not { } info)
			return;
		Node.Active = true;
		Node.Rect!.Stretch();
		SkillLook.Show(Node, skill.SkillData);
		this.SetText("NameText", TextManager.Instance[skill.SkillData.Name]);
		this.SetText("CountText", "x" + info.OwnedCount);
	}

	void Tap()
	{
		if (Node.GetAbove<SkillView>()?.UseSlot(groovePos) != true)
			RemoveSkill();
	}

	public void RemoveSkill() => SkillManager.Instance.RemoveSkillFromGroove(groovePos, type);

	/// <summary>Shows that the skill in this slot can be replaced.</summary>
	public void ShakeIcon() => SkillLook.Wobble(Node.FindChildRecursive("SkillIcon"));
}
