using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The shooter's run-up and kick, timed so that the kick happens in the same logic frame on both clients.</summary>
public sealed class PST_ST_Shoot : PlayerState
{
	/// <summary>When the shooter's foot hits the ball, in seconds since the start of each shot animation.</summary>
	public const float timeUpShootTime = 1.48f, level1PowerShootTime = 1.052f, level2PowerShootTime = 0.8f, level3PowerShootTime = 0.84f,
		level4PowerShootTime = 0.8f, pveModeShootTime = 0.4f;

	/// <summary>How far the shooter stands to the left of the ball at the kick, in metres. All players kick with their right foot.</summary>
	const float DistanceBesideBall = 0.5f;

	const float RunOnDistance = 1.5f;

	/// <summary>The speed of the slowest run-up that still looks natural. 1 is the normal speed.</summary>
	const float MinRunUpSpeed = 0.65f;

	/// <summary>
	/// The maximum speed of the run-up while the match waits for the keeper's client. 1 is the normal speed. The shooter slows down further as
	/// they approach the ball.
	/// </summary>
	const float MaxWaitingSpeed = 0.1f;

	/// <summary>The volume of the weakest kick. 1 is the normal volume.</summary>
	const float MinKickVolume = 0.7f;

	/// <summary>How far the ball must have moved to count as kicked, in metres.</summary>
	const float MovedDistance = 0.02f;

	/// <summary>
	/// If the shooter's animation has to wait for the match clock, it stops this many seconds before the foot hits the ball.
	/// </summary>
	const float KickMargin = 0.001f;

	ShootStrength shooterStrength;
	AnimationEventInfo? shoot, shootEnd;
	Vector3 des, runDir, velocity, ballSpot;
	float moveSpeed, totalDis, timeToShoot = level2PowerShootTime, shooterOverRemainTime, clockPausedTime;
	uint shootFrame;
	bool hasStarted, hasAnnouncedKick, hasKicked, gotShootEvent, haveShoot, shootEnded, isTimedByKeeper, clockAdvanced;

	public override PlayerStateEnum GetPlayerStateEnum() => PlayerStateEnum.PST_ST_Shoot;

	public float GetTimeToShoot() => shooterStrength switch
	{
		ShootStrength.Clumsy => timeUpShootTime,
		ShootStrength.PowerLeve1 => level1PowerShootTime,
		ShootStrength.PowerLevel2 => level2PowerShootTime,
		ShootStrength.PowerLevel3 => level3PowerShootTime,
		ShootStrength.PowerLevel4 => level4PowerShootTime,
		ShootStrength.PVE => pveModeShootTime,
		_ => 0,
	};

	/// <summary>Returns the number of logic frames between the shot command and the kick.</summary>
	public uint GetShootAniNeedFrame() => (uint)MathF.Ceiling(GetTimeToShoot() * FrameManager.Instance.FrameRate);

	static ShootStrength GetStrength(float power) => power switch
	{
		-1 => ShootStrength.Clumsy,
		<= 0.25f => ShootStrength.PowerLeve1,
		<= 0.5f => ShootStrength.PowerLevel2,
		<= 0.75f => ShootStrength.PowerLevel3,
		_ => ShootStrength.PowerLevel4,
	};

	/// <summary>The speed of the shooter's animation. It's below 1 in slow-motion replays.</summary>
	static float PlaybackSpeed => FrameManager.Instance.Replaying ? FrameManager.Instance.FrameSpeed : 1;

	Vector3 ScenePosition
	{
		get => CoordinateSysExt.ToEngineVector3(Player.GetPosition());
		set => Player.SetPosition(CoordinateSysExt.ToMyVector3(value));
	}

	float AnimatorSpeed
	{
		set
		{
			if (Player.Animator is { } animator)
				animator.Speed = value;
		}
	}

	public override void OnEnter(StateMachieParas? paras)
	{
		base.OnEnter(paras);
		hasStarted = hasAnnouncedKick = hasKicked = gotShootEvent = haveShoot = shootEnded = false;
		shootFrame = 0;
		clockPausedTime = 0;
		ballSpot = Ball?.Node.InterpolatedPosition ?? default;
		AnimatePerRenderedFrame();

		var type = Game.Instance.GameType;
		shooterStrength = type == GAME_TYPE.GAME_PVE ? ShootStrength.PVE : GetStrength(Player.ShootStrength);
		timeToShoot = GetTimeToShoot();
		des = ((Ball is { } ball ? Dummys.Instance.GetDummyTransform(ball.DummyType)?.Position : null) ?? ScenePosition).ResetY()
			- Player.Node.Right * DistanceBesideBall;
		totalDis = Vector3.Distance(ScenePosition, des);
		runDir = (des - ScenePosition).ResetY() is var offset && offset.LengthSquared() > 0 ? Vector3.Normalize(offset) : Vector3.UnitZ;

		// In a match between human players, the keeper's client decides in which logic frame the ball is kicked. Until it responds, the run-up
		// uses an estimate.
		isTimedByKeeper = ZT4.Client.Player.GetOppPlayer() is { IsKeeper: true, IsRobot: false }
			&& FrameManager.Instance.GetRequestShootFrame() < 0;
		if (isTimedByKeeper)
			SyncRunUp();
		else
		{
			hasStarted = true;
			// The kick can only happen at the start of a logic frame, so slow the run-up down slightly. Otherwise, the foot would arrive
			// too early.
			var speed = PlaybackSpeed * timeToShoot * FrameManager.Instance.FrameRate / GetShootAniNeedFrame();
			AnimatorSpeed = speed;
			moveSpeed = type == GAME_TYPE.GAME_PVE ? 0 : totalDis / timeToShoot * speed;
			shootFrame = (uint)(GetShootAniNeedFrame() + FrameManager.Instance.GetRequestShootFrame());
			SetupAnimation();
		}
		Game.Instance.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgShooterStartRun).Put("replay", false));
	}

	// During the run-up, the shooter is animated in each rendered frame instead of each logic frame.
	static void AnimatePerRenderedFrame()
	{
		if (Game.Instance.GameMode == E_GAME_MODE.EGM_GOALKEEPING)
			AnimationManager.Instance.SetUpdateOppAnimation(false);
		else if (Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING)
			AnimationManager.Instance.SetUpdateMyAnimation(false);
	}

	void SetupAnimation()
	{
		var (id, fade) = shooterStrength switch
		{
			ShootStrength.Clumsy => (AnimationId.StShootTimeUpInplace, 0.15f),
			ShootStrength.PowerLeve1 => (AnimationId.StShootPowerLowInplace, 0.15f),
			ShootStrength.PowerLevel2 => (AnimationId.StShootPowerMediumInplace, 0.1f),
			ShootStrength.PowerLevel3 => (AnimationId.stSootPowerLevel3Inplace, 0.1f),
			ShootStrength.PowerLevel4 => (AnimationId.StShootInPlace2, 0),
			_ => (AnimationId.DingDianTiQiuHuiDaiJi, 0.1f),
		};
		Player.CrossFaceClip(id, fade);
		if (Player.Animator is not { } animator)
			return;

		shooterOverRemainTime = animator.Length - timeToShoot;
		if (PlaybackSpeed > 0)
			shooterOverRemainTime /= PlaybackSpeed;
		shootEnd = new(animator, 1, Player.CurrentAniName, _ => EndClip());
		shoot = new(animator, Player.CurrentAniName, timeToShoot, _ => gotShootEvent = true);
		AnimationManager.Instance.AddAnimationEvent(shootEnd);
		AnimationManager.Instance.AddAnimationEvent(shoot);
	}

	/// <summary>
	/// Adjusts the speed of the run-up, so that the shooter reaches the ball in the frame of the kick. Until that frame is known, an estimate
	/// is used.
	/// </summary>
	void SyncRunUp()
	{
		var clock = FrameManager.Instance;
		var commandFrame = clock.GetRequestShootFrame();
		if (commandFrame >= 0)
			shootFrame = (uint)commandFrame + GetShootAniNeedFrame();
		var kickFrame = commandFrame >= 0 ? shootFrame : Math.Max(clock.predictShootFrame, clock.FrameId + 1) + GetShootAniNeedFrame();
		var timeLeft = Math.Max(1, (float)kickFrame - clock.FrameId) / clock.FrameRate;
		if (!hasStarted && timeToShoot < MinRunUpSpeed * timeLeft)
			return;

		if (!hasStarted)
			SetupAnimation();
		hasStarted = clockAdvanced = true;
		SetRunUpSpeed(ClipTimeToKick / timeLeft);
	}

	/// <summary>How long the shooter's animation takes at normal speed until the foot hits the ball, in seconds.</summary>
	float ClipTimeToKick => Player.Animator is { } animator ? Math.Max(0, timeToShoot - animator.NormalizedTime * animator.Length) : 0;

	void SetRunUpSpeed(float speed)
	{
		AnimatorSpeed = speed;
		moveSpeed = totalDis / timeToShoot * speed;
	}

	// Slows the run-up down while the match waits for the keeper's client. Otherwise, the shooter would reach the ball too early.
	void SlowDownWhilePaused()
	{
		clockPausedTime = clockAdvanced ? 0 : clockPausedTime + Clock.Delta;
		clockAdvanced = false;
		if (clockPausedTime > 2 * FrameManager.Instance.FrameLength)
			SetRunUpSpeed(MaxWaitingSpeed * ClipTimeToKick / timeToShoot);
	}

	public override void OnFixedUpdate()
	{
		base.OnFixedUpdate();
		if (isTimedByKeeper && !hasKicked)
			SyncRunUp();
		if (shootFrame == 0 || hasKicked)
			return;

		var frame = FrameManager.Instance.FrameId;
		if (frame + 1 >= shootFrame && !hasAnnouncedKick)
		{
			hasAnnouncedKick = true;
			Game.Instance.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgBallBeforeShooted));
		}
		if (frame < shootFrame)
			return;
		hasKicked = true;
		AnimatorSpeed = PlaybackSpeed;
		Player.Shoot();
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		if (!hasStarted)
			return;
		if (isTimedByKeeper && !hasKicked)
			SlowDownWhilePaused();
		UpdatePlayerPos(Clock.Delta);
	}

	/// <summary>
	/// Whether the shooter's animation may continue past the kick. In a match between human players, the match clock sometimes has to wait for
	/// the keeper's client. The animation therefore pauses just before the foot hits the ball, and continues when the ball starts to move.
	/// </summary>
	bool CanSwingThroughBall => FrameManager.Instance.Replaying || ZT4.Client.Player.GetOppPlayer() is not { IsRobot: false }
		|| Ball is not { } ball || Vector3.Distance(ball.Node.InterpolatedPosition, ballSpot) > MovedDistance;

	/// <summary>How long the shooter's animation takes at its current speed until just before the foot hits the ball, in seconds.</summary>
	float TimeUntilKick => Player.Animator is { Speed: > 0 } animator ? MathF.Max(0, ClipTimeToKick - KickMargin) / animator.Speed : 0;

	/// <summary>Advances the run-up without rendering it, so that a replay can skip most of it.</summary>
	public void Advance(float seconds) => UpdatePlayerPos(seconds);

	void UpdatePlayerPos(float dt)
	{
		Player.UpdateAnimator(CanSwingThroughBall ? dt : MathF.Min(dt, TimeUntilKick));
		if (!haveShoot)
			ScenePosition = MoveTowards(ScenePosition, des, moveSpeed * dt);
		else if (!shootEnded)
			ScenePosition = Damp.Toward(ScenePosition, des, ref velocity, shooterOverRemainTime, dt);
		if (gotShootEvent)
			OnBallKicked();
	}

	void OnBallKicked()
	{
		gotShootEvent = false;
		if (ZT4.Client.Player.GetMyPlayer()?.IsShooter == true)
			ViewManager.Instance.Vibrate();
		SoundsManger.Instance.Play(SoundID.Kick_Ball, volume: float.Lerp(MinKickVolume, 1, Math.Clamp(Player.ShootStrength, 0, 1)));
		AnimationManager.Instance.RemoveAnimationEvent(shoot);

		haveShoot = true;
		velocity = runDir * moveSpeed;
		// After a hard shot, the shooter keeps running for a moment.
		if (shooterStrength == ShootStrength.PowerLevel4)
			des += runDir * RunOnDistance;
	}

	static Vector3 MoveTowards(Vector3 from, Vector3 to, float step) =>
		Vector3.Distance(from, to) is var distance && distance <= step ? to : from + (to - from) * (step / distance);

	void EndClip()
	{
		shootEnded = true;
		Game.Instance.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgShootComplete));
	}

	public override void OnExit()
	{
		base.OnExit();
		AnimationManager.Instance.RemoveAnimationEvent(shoot);
		AnimationManager.Instance.RemoveAnimationEvent(shootEnd);
		AnimationManager.Instance.UpdateBothAnimations();
		AnimatorSpeed = 1;
	}
}
