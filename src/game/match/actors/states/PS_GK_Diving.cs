using Zt4Proto;

namespace ZT4.Client;

/// <summary>A dive: take-off, flight, landing, one after the other.</summary>
public sealed class PS_GK_Diving : PlayerState
{
	/// <summary>Metres of an upright leap that his stretched arms do for him, and how much of the rest is seen.</summary>
	const float ArmsDo = 0.6f, SeenLeap = 0.8f;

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
		HangLower();
		if (currentSubState is not { CurrentStateProgress: StateProgress.completed } phase)
			return;
		if (phase.GetPlayerStateEnum() == PlayerStateEnum.PST_GK_DivingTakeoff)
			RequestSubstate(PlayerStateEnum.PST_GK_DivingFly, null);
		else if (phase.GetPlayerStateEnum() == PlayerStateEnum.PST_GK_DivingFly)
			RequestSubstate(PlayerStateEnum.PST_GK_DivingLanding, null);
	}

	// Upright he would meet a high ball with his face. What he reaches is reckoned from his place, so only his model hangs lower.
	void HangLower()
	{
		if (Player.GetModel() is not { } model)
			return;
		var height = Player.GetPosition().Z / Constants.COORDINATE_SCALE;
		var upright = Player.GetAnimationCurrentClipId() is AnimationId.GkTakeoff90 or AnimationId.GkFly90 or AnimationId.GkFly90WB;
		model.LocalPosition = model.LocalPosition with { Y = upright ? MathF.Max(height - ArmsDo, 0) * SeenLeap - height : 0 };
	}
}
