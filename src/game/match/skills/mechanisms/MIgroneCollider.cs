using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the ball fly through obstacles and player walls. It still bounces off the goal and the keeper.</summary>
public sealed class MIgroneCollider : MechanismBase
{
	Entity? entity;
	bool preIsKinematic;

	public override void Apply()
	{
		base.Apply();
		if (!Enum.TryParse<Etype>(GetText("triggerEnityType"), true, out var type) || EntityManager.Instance.GetEntity(type).Live() is not { } found)
			return;
		(entity, preIsKinematic) = (found, found.IsKinematic);
		found.IsKinematic = true;
	}

	public override void Revert()
	{
		if (!IsOver)
			return;
		IsOver = false;
		if (entity.Live() is { } changed)
			changed.IsKinematic = preIsKinematic;
		entity = null;
	}
}
