/*
 * Puts the shooter in the ready pose and announces the wait; PS_Shooting ends it once the ball has
 * shooting parameters.
 */
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The shooter waits for the player's input.</summary>
public sealed class PST_ST_WaitCmd : PlayerState
{
	public override PlayerStateEnum GetPlayerStateEnum() => PlayerStateEnum.PST_ST_WaitCmd;

	public override void OnEnter(StateMachieParas? paras)
	{
		base.OnEnter(paras);
		Player.SetAnimationClip(AnimationId.ShooterReady);
		MessageDispatcher.Instance.DispatchMessage(new ShooterWaitingMsg());
	}
}
