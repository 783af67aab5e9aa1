using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A pitch invader who runs from side to side in front of the goal. Being hit by the ball hurts, but doesn't stop them.</summary>
public sealed class Streaker : QuadColliderEntity
{
	/// <summary>How close a pitch invader must come to the end of their path before they turn around, in centimetres.</summary>
	const float ArrivalDistance = 1;

	bool moveToRight, haveInitial;
	float moveSpeed;
	Vector3 startPos, endPos;

	[NoCopy]
	public Etype StreakerType { get; set; } = Etype.Streaker1;

	public override Etype GetEntityType() => StreakerType;

	protected override void OnCreated()
	{
		base.OnCreated();
		Node.GetOrAdd<Animator>();
		InitSplitAnimMode();
	}

	/// <param name="moveSpeed">The speed in metres per second</param>
	public void Initail(Vector3 startPosition, Vector3 endPosition, float moveSpeed, bool moveToRight)
	{
		(startPos, endPos, this.moveSpeed, this.moveToRight) = (startPosition, endPosition, moveSpeed, moveToRight);
		SetPosition(moveToRight ? startPosition : endPosition);
		SetRotation(Rotations.Around(Vector3.UnitY, moveToRight ? 90 : -90));
		haveInitial = true;
	}

	public override void OnFixedUpdate()
	{
		if (!haveInitial)
			return;
		UpdateAnimator(Time.DeltaTimeS);
		var destination = moveToRight ? endPos : startPos;
		var step = CoordinateSysExt.ToMyVector3(moveToRight ? Vector3.UnitX : -Vector3.UnitX) * moveSpeed * Time.DeltaTimeS;
		var distance = Vector3.Distance(GetPosition(), destination);
		// Don't let a fast pitch invader run beyond the end of their path.
		var hasArrived = distance - step.Length() < ArrivalDistance;
		SetPosition(hasArrived ? destination : GetPosition() + step);
		SetRotation(Rotations.Around(Vector3.UnitY, moveToRight ? 90 : -90));
		if (hasArrived)
			moveToRight = !moveToRight;
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message is BallCollideInsideMsg { Who: var inside } && inside == StreakerType
			|| message is BallCollideEdgeMsg { Who: var edge } && edge == StreakerType)
			SetAnimationClip(AnimationId.StreakHurt, true, 1, _ => SetAnimationClip(AnimationId.StreakRun), true);
	}
}
