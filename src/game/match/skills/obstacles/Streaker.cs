using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A fan who runs to and fro before the goal. A ball that hits him hurts and does not stop him.</summary>
public sealed class Streaker : QuadColliderEntity
{
	/// <summary>Game units.</summary>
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

	/// <param name="moveSpeed">metres a second</param>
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
		var goal = moveToRight ? endPos : startPos;
		var step = CoordinateSysExt.ToMyVector3(moveToRight ? Vector3.UnitX : -Vector3.UnitX) * moveSpeed * Time.DeltaTimeS;
		var left = Vector3.Distance(GetPosition(), goal);
		// A long stride must not carry him past the end of his way.
		var there = left - step.Length() < ArrivalDistance;
		SetPosition(there ? goal : GetPosition() + step);
		SetRotation(Rotations.Around(Vector3.UnitY, moveToRight ? 90 : -90));
		if (there)
			moveToRight = !moveToRight;
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message is BallCollideInsideMsg { Who: var inside } && inside == StreakerType || message is BallCollideEdgeMsg { Who: var edge } && edge == StreakerType)
			SetAnimationClip(AnimationId.StreakHurt, true, 1, _ => SetAnimationClip(AnimationId.StreakRun), true);
	}
}
