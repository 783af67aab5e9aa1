using Zt4Proto;

namespace ZT4.Client;

/// <summary>The keeper stands on the goal line and waits for the shot.</summary>
public sealed class PS_GK_Ready : PlayerState
{
	public override PlayerStateEnum GetPlayerStateEnum() => PlayerStateEnum.PST_GK_Ready;

	public override void OnEnter(StateMachieParas? paras)
	{
		base.OnEnter(paras);
		Player.SetAnimationClip(AnimationId.GkReady);
		MessageDispatcher.Instance.DispatchMessage(new KeeperResetedMsg());
		Player.ReleaseBall();
	}
}
