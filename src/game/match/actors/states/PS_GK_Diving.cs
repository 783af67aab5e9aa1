using Zt4Proto;

namespace ZT4.Client;

/// <summary>A dive: take-off, flight, landing, one after the other.</summary>
public sealed class PS_GK_Diving : PlayerState
{
	static readonly List<PlayerStateEnum> subStates =
		[PlayerStateEnum.PST_GK_DivingTakeoff, PlayerStateEnum.PST_GK_DivingFly, PlayerStateEnum.PST_GK_DivingLanding];

	public override PlayerStateEnum GetPlayerStateEnum() => PlayerStateEnum.PST_GK_Diving;

	public override List<PlayerStateEnum> GetSubStates() => subStates;

	public override void OnEnter(StateMachieParas? parars)
	{
		base.OnEnter(parars);
		RequestSubstate(PlayerStateEnum.PST_GK_DivingTakeoff, parars);
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgKeeperJumped));
		Player.ReleaseBall();
	}

	public override void OnFixedUpdate()
	{
		base.OnFixedUpdate();
		if (currentSubState is not { CurrentStateProgress: StateProgress.completed } phase)
			return;
		if (phase.GetPlayerStateEnum() == PlayerStateEnum.PST_GK_DivingTakeoff)
			RequestSubstate(PlayerStateEnum.PST_GK_DivingFly, null);
		else if (phase.GetPlayerStateEnum() == PlayerStateEnum.PST_GK_DivingFly)
			RequestSubstate(PlayerStateEnum.PST_GK_DivingLanding, null);
	}
}
