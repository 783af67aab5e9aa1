using System.Numerics;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The keeper runs back to the centre of the goal in career levels. The distance is rounded to whole strides, because the running animation
/// can't end in the middle of a stride.
/// </summary>
public sealed class PS_GK_Returning : DivePhase
{
	/// <summary>The length of one of the keeper's strides, in metres.</summary>
	const float moveDistancePerLoop = 2;

	/// <summary>The duration of one of the keeper's strides, in seconds.</summary>
	const float timePerLoop = 0.5f;

	readonly List<AnimationEventInfo> eventInfos = [];
	Vector3 originPos, targetPos;
	float timer, totalTime;
	bool startMove, isLeft;
	int totalLoopCount, loopCount;

	public override PlayerStateEnum GetPlayerStateEnum() => PlayerStateEnum.PST_GK_Returing;

	public override void OnEnter(StateMachieParas? paras)
	{
		base.OnEnter(paras);
		originPos = Player.GetPosition();
		var from = CoordinateSysExt.ToEngineVector3(originPos);
		var to = Dummys.Instance.GetDummyTransform(Player.DummyType)?.Position ?? from;
		var distance = to.X - from.X;
		totalLoopCount = Math.Max(1, CountStrides(distance));
		totalTime = timePerLoop * totalLoopCount;
		targetPos = CoordinateSysExt.ToMyVector3(to with { X = from.X + (distance < 0 ? -1 : 1) * moveDistancePerLoop * totalLoopCount });
		(timer, startMove, loopCount, isLeft) = (0, false, 0, distance > 0);

		PlayThen(isLeft ? AnimationId.shoumendaopaobu_l : AnimationId.shoumendaopaobu_r, Run);
		Player.ReleaseBall();
	}

	/// <summary>Converts the distance that the keeper has to run from metres to strides, rounded to the nearest whole stride.</summary>
	static int CountStrides(float distance)
	{
		var fullStrides = (int)(MathF.Abs(distance) / moveDistancePerLoop);
		return MathF.Abs(distance) - fullStrides * moveDistancePerLoop < (fullStrides + 1) * moveDistancePerLoop - MathF.Abs(distance)
			? fullStrides : fullStrides + 1;
	}

	void PlayThen(AnimationId id, Action callback)
	{
		Player.SetAnimationClip(id);
		if (CallAt(1, callback) is { } info)
			eventInfos.Add(info);
	}

	void Run()
	{
		startMove = true;
		PlayThen(isLeft ? AnimationId.paobu_l : AnimationId.paobu_r, OnStrideEnd);
	}

	void OnStrideEnd()
	{
		if (++loopCount == totalLoopCount)
			PlayThen(isLeft ? AnimationId.paobuDshoumen_l : AnimationId.paobuDshoumen_r,
				static () => MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgKeeperReuturnEnd)));
	}

	public override void OnFixedUpdate()
	{
		base.OnFixedUpdate();
		if (!startMove)
			return;
		timer = Math.Min(timer + FrameManager.Instance.FrameLength, totalTime);
		startMove = timer < totalTime;
		Player.SetPosition(Vector3.Lerp(originPos, targetPos, timer / totalTime));
	}

	public override void OnExit()
	{
		base.OnExit();
		foreach (var info in eventInfos)
			AnimationManager.Instance.RemoveAnimationEvent(info);
		eventInfos.Clear();
	}
}
