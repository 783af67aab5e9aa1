/*
 * Switches the keeper between standing ready, diving and running back, with one sub-state active
 * at a time. Messages drive the switches: KeeperJumpMsg leads to Dive, and MsgKeeperReuturnStart
 * to the run back, while the inherited OnFixedUpdate advances the active sub-state. Ball hits
 * don't change the sub-state. OnBallHit swaps the animation clip according to the body part and
 * the clip that is playing, and in PVE games it also schedules the return to the ready pose.
 */
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The state of a player who is the keeper in this round. It starts dives and reacts when the ball hits the keeper.</summary>
public sealed class PS_GKeeping : PlayerState
{
	/// <summary>How long the keeper shows their reaction to a hit, in milliseconds.</summary>
	const uint ReactionTime = 1000;

	/// <summary>
	/// PlayerState forwards updates to the active sub-state only if this list isn't empty.
	/// </summary>
	static readonly List<PlayerStateEnum> subStates = [PlayerStateEnum.PST_GK_Ready, PlayerStateEnum.PST_GK_Diving, PlayerStateEnum.PST_GK_Returing];

	SGKeepingParams m_DivingParams = new();

	public override PlayerStateEnum GetPlayerStateEnum() => PlayerStateEnum.PST_GKeeping;

	public override List<PlayerStateEnum> GetSubStates() => subStates;

	public static Ball? GetBall() => ZT4.Client.Ball.GetBall();

	public override void OnEnter(StateMachieParas? paras)
	{
		base.OnEnter(paras);
		RequestSubstate(PlayerStateEnum.PST_GK_Ready, null);
		// The initializer adds three zeros to Velocity, so it has three components even before the
		// first dive.
		m_DivingParams = new() { Velocity = { 0, 0, 0 } };
	}

	public void Dive(SGKeepingParams paras)
	{
		m_DivingParams = paras;
		SoundsManger.Instance.Play(SoundID.Gk_Jump);
		// PS_GK_Diving hands these parameters on to its take-off phase. A call during a dive
		// leaves that dive and starts a new one.
		RequestSubstate(PlayerStateEnum.PST_GK_Diving, new StateMachieParas().Set("params", m_DivingParams));
	}

	// Messages aren't passed on to the sub-states.
	public override void OnMessage(IMessage message)
	{
		switch (message)
		{
			case BallCollideInsideMsg { Who: Etype.MyPlayer or Etype.OppPlayer } hit:
				OnBallHit(hit.Who, hit.Where);
				break;
			case BallCollideEdgeMsg { Who: Etype.MyPlayer or Etype.OppPlayer } hit:
				SoundsManger.Instance.Play(SoundID.Gk_Save_Ball1);
				VibrateFor(hit.Who);
				break;
			case KeeperJumpMsg jump:
				// A jump message without parameters is ignored, and the keeper stays in the
				// current sub-state.
				if (jump.KeepParas != null)
					Dive(jump.KeepParas);
				break;
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgKeeperReuturnStart }:
				RequestSubstate(PlayerStateEnum.PST_GK_Returing, null);
				break;
		}
	}

	static void VibrateFor(Etype entityType)
	{
		if (entityType == Etype.MyPlayer && ZT4.Client.Player.GetMyPlayer()?.IsKeeper == true)
			ViewManager.Instance.Vibrate();
	}

	bool IsPlaying(params ReadOnlySpan<AnimationId> ids) => ids.Contains(Player.GetAnimationCurrentClipId());

	void OnBallHit(Etype entityType, string bodyPart)
	{
		// During a dive these clips aren't playing, so the dive's animation isn't interrupted by
		// this reaction.
		if (bodyPart == "col_hair"
			&& IsPlaying(AnimationId.GkMoveToLeft, AnimationId.GkMoveToRight, AnimationId.GkReady, AnimationId.GkShortJUmpNB))
			Player.SetAnimationClip(AnimationId.BallHitOnHead);
		// The "or" belongs to the pattern, so the clip condition applies to both legs.
		if (bodyPart is "col_leg_left" or "col_leg_right" && IsPlaying(AnimationId.GkMoveToLeft, AnimationId.GkMoveToRight))
			Player.SetAnimationClip(AnimationId.BallHitOnLeg);
		if (bodyPart is "col_body_head" or "col_hair")
			Catch(entityType, bodyPart);
		// Once its ball has this flag, PS_GK_Diving stops shifting the model further away from the
		// goalpost.
		if (bodyPart is "col_hand_left" or "col_hand_right" && HitBall() is { } ball)
			ball.CollideHand = true;
		if (Game.Instance.GameType == GAME_TYPE.GAME_PVE)
			ScheduleReadyPose();
	}

	static Ball? HitBall() => PVEServer.Instance.IsMultiBallMode() ? ZT4.Client.Ball.GetFirstBall() : GetBall();

	// Animations with "WB" (with ball) in their names place the ball in the keeper's hands.
	void Catch(Etype entityType, string bodyPart)
	{
		if (IsPlaying(AnimationId.GkShortJUmpNB, AnimationId.GkReady))
		{
			if (bodyPart == "col_body_head")
				Player.SetAnimationClip(AnimationId.GkShortJumpWB);
		}
		else if (IsPlaying(AnimationId.GkFlyup45NB))
			Player.SetAnimationClip(AnimationId.GkFlyup45WB);
		else if (IsPlaying(AnimationId.GkFlyup135NB))
			Player.SetAnimationClip(AnimationId.GkFlyup135WB);
		else if (IsPlaying(AnimationId.GkFly90))
			Player.SetAnimationClip(AnimationId.GkFly90WB);

		// Reads the name after the switch above, so a head hit during GkFlyup45NB counts as a
		// catch through GkFlyup45WB. It also passes if a clip with this ending was already
		// playing.
		if (!Player.GetAnimationCurrentName().EndsWith("WB", StringComparison.Ordinal))
			return;
		SoundsManger.Instance.Play(SoundID.Gk_Save_Ball2);
		VibrateFor(entityType);
	}

	void ScheduleReadyPose()
	{
		// Remembers the clip at the time of the hit. If another clip is playing 1000 ms later,
		// such as that of a new dive, the task leaves it alone and doesn't call SetCanOperate.
		var (player, clipName) = (Player, Player.GetAnimationCurrentName());
		LogicTickTaskManager.Instance.AddTask(new()
		{
			Duration = ReactionTime,
			Task = () =>
			{
				if (player.GetAnimationCurrentName() != clipName)
					return;
				player.SetAnimationClip(AnimationId.GkReady);
				player.SetCanOperate(true);
			},
		});
	}
}
