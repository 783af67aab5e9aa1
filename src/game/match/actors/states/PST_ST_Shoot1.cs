/*
 * Times the kick by the shooter's animation. OnEnter picks a clip and registers an animation event
 * at the moment of contact; the event's callback only sets gotShootEvent. The next OnFixedUpdate
 * sees that flag, plays the sound and calls Player.Shoot, so the ball is launched from the fixed
 * update and not from the callback.
 */
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The shooter's kick with older shooting controls (up to version 5). Newer versions use <see cref="PST_ST_Shoot"/>.</summary>
public sealed class PST_ST_Shoot1 : PlayerState
{
	AnimationEventInfo? shoot;
	bool gotShootEvent;

	/// <summary>
	/// Shares its key with PST_ST_Shoot, so PS_Shooting can request either class.
	/// StateMachineManager must create just one of them, because adding a duplicate key to its
	/// dictionary throws.
	/// </summary>
	public override PlayerStateEnum GetPlayerStateEnum() => PlayerStateEnum.PST_ST_Shoot;

	public override void OnEnter(StateMachieParas? paras)
	{
		base.OnEnter(paras);
		gotShootEvent = false;
		var replay = paras?.Get<bool>("replay") ?? false;
		if (replay)
			Player.ResetPosAndRotation();
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgShootReplay).Put("replay", replay));

		// The contact time must match the chosen clip. A strength of exactly 0.33 isn't below the
		// first limit, so it gives StShootMedium and 1.676.
		float time;
		if (Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING)
		{
			AnimationManager.Instance.SetUpdateMyAnimation(true);
			(var id, var fade, time) = Player.ShootStrength switch
			{
				-1 => (AnimationId.StShootTimeup, 0.15f, 1.48f),
				< 0.33f => (AnimationId.StShootLow, 0.15f, 1.621f),
				< 0.66f => (AnimationId.StShootMedium, 0.1f, 1.676f),
				_ => (AnimationId.StShootHigh, 0.1f, 1.515f),
			};
			Player.CrossFaceClip(id, fade);
		}
		else
		{
			Player.SetAnimationClip(AnimationId.StShootGkeeping);
			time = 0.486f;
		}
		if (Player.Animator is { } animator)
			AnimationManager.Instance.AddAnimationEvent(shoot = new(animator, Player.CurrentAniName, time, _ => gotShootEvent = true));
		MessageDispatcher.Instance.DispatchMessage(new ShooterStartRunMsg { Replay = replay });
	}

	public override void OnFixedUpdate()
	{
		base.OnFixedUpdate();
		if (!gotShootEvent)
			return;
		gotShootEvent = false;
		SoundsManger.Instance.Play(SoundID.Kick_Ball);
		Player.Shoot();
		AnimationManager.Instance.RemoveAnimationEvent(shoot);
	}

	public override void OnExit()
	{
		base.OnExit();
		// Cancels the kick if the state is left before the moment of contact.
		AnimationManager.Instance.RemoveAnimationEvent(shoot);
	}
}
