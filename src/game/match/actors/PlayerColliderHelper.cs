using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A keeper whom nobody sees: he takes any pose at once, and the ball is tested against his boxes.</summary>
public sealed class PlayerColliderHelper : QuadColliderEntity
{
	public static PlayerColliderHelper? Instacne { get; private set; }

	protected override void OnCreated()
	{
		base.OnCreated();
		Instacne = this;
	}

	public override Etype GetEntityType() => Etype.ColliderModel;

	public List<Polygon2D> GetPlayerColliders(AnimationId animationId, float norTime, Vector3 playerPos, Quaternion playerRotation) => [];

	public List<Box> GetBoxPlayerColliders(AnimationId animationId, float norTime, Vector3 playerPos, Quaternion playerRotation) => [];

	public void Reset()
	{
		SetPosition(Vector3.Zero);
		SetRotateSpeed(Quaternion.Identity);
		CurrentAnimationName = "";
	}
}
