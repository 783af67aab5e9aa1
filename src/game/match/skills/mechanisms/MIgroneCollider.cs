using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets an entity pass through solid objects. For example, a ball can fly through walls and obstacles.</summary>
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
