/*
 * Drives the shooting side of a round from OnOpen to OnClose. OnOpen looks up the nodes, starts
 * the clock and, for a local shooter, fades the camera in; FadeInOver then hands over control.
 * After that, OnFixedUpdate advances the shooter and the ball, reports new results and runs the
 * countdown, while OnRenderUpdate handles the camera animation, the gesture and the visuals.
 * ReciveMessage applies events such as a synchronised shot or the end of the round. These steps
 * share roundState, which OnClose replaces so that nothing carries over.
 */
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;
using static ZT4.Client.CameraManager;

namespace ZT4.Client;

/// <summary>
/// Controls the shooter in every round, even if the local player is the keeper. Updates the shooter and the ball, counts down the shooter's
/// time, turns swipes into shots, and ends the round.
/// </summary>
public sealed partial class VC_Shooting7 : VC_Fight
{
	static int hintPowerTime;

	readonly BallVisibility ballVisibility = new() { HiddenBallOpacity = 0.35f, FadeTime = 0.08f };

	Player shooter = null!, keeper = null!;
	Camera shootCamera = null!;
	VC_HeadSculpture? myHeadSculpture, oppHeadSculpture;
	Animator? shooterCameraAnimator;
	Timer? fadeInTimer;
	Tween? countDownBling;
	Node? shootCameraRotatePivot;
	Text? ballClock;
	/// <summary>
	/// The shooter's time limit in seconds. At 0 there is no limit, and CountDown returns before
	/// ShowTimeLeft could divide by it.
	/// </summary>
	float operateAllTime;
	bool needCountDown;

	static Game Game => Game.Instance;

	static CameraManager Cameras => CameraManager.Instance!;

	static bool IsCareer => Game.GameType == GAME_TYPE.GAME_PVE;

	bool IsMine => myPlayer!.IsShooter;

	/// <summary>Whether the shooter's time is running.</summary>
	[NoCopy]
	public bool NeedCountDown
	{
		get => needCountDown;
		// Turning the countdown on masks only the portrait of the player who is shooting. Turning
		// it off unmasks both, and also ends the blinking and clears the texts, so callers need no
		// further cleanup.
		set
		{
			needCountDown = value;
			myHeadSculpture.Live()?.IsMask(value && myPlayer!.IsShooting);
			oppHeadSculpture.Live()?.IsMask(value && !myPlayer!.IsShooting);
			if (value)
				return;
			StopBling();
			ShowClockAtBall("");
			myHeadSculpture.Live()?.SetMaskText("");
			oppHeadSculpture.Live()?.SetMaskText("");
		}
	}

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		AnimationManager.Instance.UpdateBothAnimations();
		FindReplayParts();
		FindParts();
		// This must follow FindParts, because setting NeedCountDown masks the portraits that are
		// found there.
		SkillReadyBlockTime();

		ShowReplay(false);
		ShowKickGround(true);
		PreparePortraits();
		if (IsMine)
			Cameras.OpenCamera(CameraType.LineCamera);
		(shooter, keeper) = (GetShooter(), GetKeeper());
		// StartFadeIn must come after this call. Outside career mode it takes control away again
		// until the camera has arrived.
		shooter.SetCanOperate(true);
		if (IsMine)
			StartFadeIn();
		else
			ShowPower(false);
		shooter.StateMachine.StartPlayerStateMachine();
		if (IsMine)
			PreparePowerBar();
		else
			shooter.SetAnimationClip(AnimationId.StWatingLast);

		GameConfigurations.Instance.OnMyConfigChanged += InstanceOnMyConfigChanged;
		if (!DebugViewManagaer.Instance.ShowPower)
			ShowPower(false);
		PrepareTension();
	}

	void FindParts()
	{
		operateAllTime = Player.GetShooterConfig<float>("ShooterOperateAllTime");
		shootCamera = Cameras.GetCamera(CameraType.ShootCamera)!;
		if (!DebugViewManagaer.Instance.ShowStadium)
			shootCamera.Layers?.Remove(Layers.CastShadow);
		// In career mode both portraits stay null, which is why the code that uses them checks for
		// null. SingleOrDefault throws if the board has two portraits of the same type.
		if (!IsCareer && ViewManager.Instance.GetWidget(WidgetID.ScoreBoard) is { } board)
		{
			var portraits = board.AllBelow<VC_HeadSculpture>().ToArray();
			myHeadSculpture = portraits.SingleOrDefault(p => p.headSculptureType == HeadSculptureTye.MySculpture);
			oppHeadSculpture = portraits.SingleOrDefault(p => p.headSculptureType == HeadSculptureTye.OppSculpture);
		}
		FindPowerBar();
		trail = Node.GetBelow<SwipeTrail>();
		ballClock = Node.Get<Text>("BallClock");
	}

	void PreparePortraits()
	{
		if (IsCareer)
			return;
		(IsMine ? oppHeadSculpture : myHeadSculpture)?.IsMask(false);
		(IsMine ? myHeadSculpture : oppHeadSculpture)?.SetMaskText("");
	}

	// Starts the shooter's countdown. Except in the tutorial, the referee blows the whistle.
	void SkillReadyBlockTime()
	{
		if (IsMine || Game.IsBeginner)
			if (Node.Parent!.Child("SkillReadyBlock") is { } block)
				block.Active = false;
		if (!Game.IsBeginner)
			SoundsManger.Instance.Play(SoundID.Whistle, false, false);
		if (!IsCareer)
			SpectatorManager.Hush();
		roundState.CanShoot = NeedCountDown = true;
	}

	// Camera

	void StartFadeIn()
	{
		if (!IsCareer)
		{
			Cameras.ResetCameraState(CameraType.ShootCamera);
			Cameras.ShooterCameraFreedom = false;
			Cameras.SwitchCamera(CameraType.ShootCamera);
		}
		shooterCameraAnimator = shootCamera.Get<Animator>();
		if (IsCareer)
		{
			DispatchMessage(OPCODE_GAME.MsgStartOperateGuide);
			return;
		}

		shooter.SetCanOperate(false);
		roundState.ShooterCameraUpdate = true;
		// The speed applies to both the animation and the timer, so they end together. With
		// LocalTest, a 2-second clip takes 0.02 seconds.
		var speed = Constants.LocalTest ? 100 : 1;
		// Without an animator the length stays 0, and FadeInOver still runs through the timer.
		var length = 0f;
		if (shooterCameraAnimator != null)
		{
			// While ShooterCameraUpdate is set, OnRenderUpdate advances the animator by hand. This
			// lets a paused round stop the fade together with its timer.
			shooterCameraAnimator.Enabled = false;
			shooterCameraAnimator.Play("DefaultState");
			shooterCameraAnimator.Update(0);
			shooterCameraAnimator.Speed = speed;
			shooterCameraAnimator.Play("ShootCameraFadeIn");
			shooterCameraAnimator.Update(0);
			length = shooterCameraAnimator.Length;
		}
		fadeInTimer = Timer.Register(length / speed, FadeInOver);
	}

	void FadeInOver()
	{
		if (IsMine)
		{
			// Move the camera to its final position, because it may not have arrived yet on slow computers.
			shooterCameraAnimator?.Update(1);
			roundState.ShooterCameraUpdate = false;
			shooter.SetCanOperate(true);
			if (shooterCameraAnimator != null)
				shooterCameraAnimator.Speed = 1;
			Cameras.ShooterCameraFreedom = true;
			Cameras.SwitchCamera(CameraType.ShootCamera);
			Cameras.OpenCamera(CameraType.LineCamera);
			// The pivot stands at the ball and faces the camera's horizontal direction. With the
			// camera as its child, turning the pivot swings the camera around the ball.
			shootCameraRotatePivot = Node.Create("ShootCameraRotatePivot");
			shootCameraRotatePivot.Position = ball!.Node.Position;
			shootCameraRotatePivot.Forward = CoordinateSysExt.ResetY(shootCamera.Node.Forward);
			shootCamera.Node.SetParent(shootCameraRotatePivot);
		}
		DispatchMessage(OPCODE_GAME.MsgStartOperateGuide);
	}

	static void DispatchMessage(OPCODE_GAME code) => MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(code));

	// Each logic frame

	public override void OnFixedUpdate()
	{
		base.OnFixedUpdate();
		shooter.StateMachine.OnFixedUpdate();
		var task = IsCareer ? PVEServer.Instance.CurrLevelInfo : null;
		// A series can have several balls in play, so each active one is updated. ToArray takes a
		// snapshot, so the loop still works if an update changes the set of active balls.
		if (task is { IsSeries: true })
			foreach (var activeBall in Ball.ActiveBalls.ToArray())
				activeBall.OnFixedUpdate();
		else
			ball!.OnFixedUpdate();

		if (task is { IsSeries: true, mode: PveMode.Shooting })
			foreach (var activeBall in Ball.ActiveBalls.ToArray())
				CheckBallState(activeBall);
		else if (IsMine && ball!.BallState != BallState.Ready && ball.BallResult != roundState.LastResult)
			Report(ball.BallResult);
		roundState.LastResult = ball!.BallResult;
		// Remembering the last area plays the effect once when a goal hits a different area, not
		// in each frame in which the result is still a goal.
		if (IsMine && ball.BallResult == BallResult.Goal && ball.CollideTecArea != roundState.LastTecArea)
		{
			roundState.LastTecArea = ball.CollideTecArea;
			PlayerTecAreaEffect();
		}

		ReactWhenBallArrives();
		if (!IsCareer)
			CountDown();
	}

	void CheckBallState(Ball shotBall)
	{
		if (!HasNewResult(shotBall))
			return;
		if (shotBall.BallResult != BallResult.Goal)
		{
			PVEServer.Instance.RecordMiss(shotBall);
			GW_PveBoard.Shown?.ShowMissReason(PveDefeat.GetMissText(shotBall), shotBall);
			if (PVEServer.Instance.CurrLevelInfo is { } task && PveDefeat.GetHint(task, shotBall) is { } hintId)
				ShowHint(TextManager.Instance[hintId]);
		}
		Report(shotBall.BallResult);
	}

	/// <summary>
	/// The external message carries whether it was a goal. The local one only announces that a
	/// result exists; outside career mode, VC_wind hides the wind display when it receives it.
	/// </summary>
	static void Report(BallResult result)
	{
		Game.SendExternalMsg(new ShootingResultMsg { IsGoal = result == BallResult.Goal });
		Game.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgLocalGetGoalResult));
	}

	void CountDown()
	{
		// If the shooter's time is unlimited, there is no countdown.
		if (!needCountDown || operateAllTime == 0)
			return;
		// After the shot the elapsed time stands still, because this returns before the addition
		// at the end.
		if (roundState.BallShooted)
		{
			StopBling();
			return;
		}

		var isMine = myPlayer!.IsShooting;
		// Clamping keeps the last step from going below zero: with a limit of 10 seconds and 10.02
		// elapsed, 0 is left.
		var timeLeft = Math.Clamp(operateAllTime - roundState.ElapsedShooterTime, 0, operateAllTime);
		if ((isMine ? myHeadSculpture : oppHeadSculpture) is { } portrait)
			ShowTimeLeft(portrait, timeLeft, isMine);
		(isMine ? oppHeadSculpture : myHeadSculpture)?.IsMask(false);
		// This branch is reached again in each logic frame until BallShooted is set or the
		// countdown is turned off.
		if (timeLeft <= 0)
		{
			if (isMine)
				StopBling();
			// When the time of an opposing shooter is up, their client takes the automatic shot. A robot has no client, so this client takes the
			// shot for it.
			if (isMine || oppPlayer!.IsRobot)
				AutoClumsyKick();
		}
		roundState.ElapsedShooterTime += Time.DeltaTimeS;
	}

	void ShowTimeLeft(VC_HeadSculpture portrait, float timeLeft, bool isMine)
	{
		// The cast drops the fraction: 5.2 seconds show nothing, 4.9 show "4", and 0.9 already
		// show the call to shoot, although almost a second is left.
		var seconds = (int)timeLeft;
		portrait.IsMask(true);
		portrait.SetMaskProgress(timeLeft / operateAllTime);
		var text = seconds switch { 0 => TextManager.Instance[Texts.ShootNow], <= 4 => seconds.ToString(), _ => "" };
		portrait.SetMaskText(text);
		if (isMine)
			ShowClockAtBall(text);
		// Blinking starts when between 3 and 4 seconds are left. The null check prevents a new
		// tween in each following frame, and StopBling resets the field so that a later countdown
		// can blink again.
		if (seconds == 3 && countDownBling == null)
			countDownBling = Tween.Colour(portrait.GetMask(), MaskColour with { R = 0.85f }, isMine ? 0.5f : 0.3f).Loop();
	}

	/// <summary>
	/// Shows the shooter's remaining seconds next to the ball, because the countdown on their portrait is easy to miss while they aim.
	/// </summary>
	void ShowClockAtBall(string text)
	{
		if (ballClock is not { } clock)
			return;
		clock.Node.Active = text != "";
		clock.Value = text;
		if (text == "")
			return;
		// Dividing by the screen size turns pixels into shares of the screen: (960, 540) on a 1920
		// by 1080 screen becomes (0.5, 0.5). The clock's parent is moved, not the clock itself.
		var screenPosition = shootCamera.WorldToScreen(ball!.Node.Position);
		UITools.SetNormaizePos(clock.Node.Parent!, new Vector2(screenPosition.X, screenPosition.Y) / Screen.Size);
	}

	static Colour MaskColour => new(0, 0, 0, 0.7f);

	void StopBling()
	{
		countDownBling?.Kill();
		countDownBling = null;
	}

	// Each rendered frame

	public override void OnRenderUpdate()
	{
		if (PVEManager.Instance.IsInPVEGuide())
			return;
		// The timer and the animation must pause together. Otherwise FadeInOver would run while
		// the camera is still on its way.
		if (Win_MatchMenu.IsRoundPaused)
			fadeInTimer?.Pause();
		else
		{
			fadeInTimer?.Resume();
			if (roundState.ShooterCameraUpdate)
				shooterCameraAnimator?.Update(Clock.Delta);
			shooter.StateMachine.OnRenderUpdate();
		}
		UpdateGesture();
		ball!.OnRenderUpdate();
		shooter.OnRenderUpdate();
		keeper.OnRenderUpdate();
		if (IsMine)
			ballVisibility.Update(shooter, shootCamera, ball);
		UpdateTension();
	}

	// Messages

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		// The shooter is null until OnOpen has assigned it, so earlier messages reach only the
		// base class.
		if (!initial || shooter == null!)
			return;
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgShooterStartRun:
				(roundState.IsShooterRunning, roundState.SecondsToFootstep) = (true, 0);
				break;
			case OPCODE_GAME.MsgBallShooted or OPCODE_GAME.MsgBallBeforeShooted:
				roundState.IsShooterRunning = false;
				ClearGesture();
				ShowPowerHint(false);
				break;
			// Hitting the inside or the edge of the goal counts alike. The |= keeps an earlier
			// true value, and only the local shooter's client sets it here.
			case OPCODE_GAME.MsgBallCollideInside when message is BallCollideInsideMsg { Who: Etype.Goal }:
			case OPCODE_GAME.MsgBallCollideEdge when message is BallCollideEdgeMsg { Who: Etype.Goal }:
				IsGoalIn |= IsMine;
				break;
			case OPCODE_GAME.MsgRevertWorld:
				ResetState();
				break;
			case OPCODE_GAME.MsgStopSlowMotionReplay:
				EndReplay();
				break;
			case OPCODE_GAME.MsgRedCross or OPCODE_GAME.MsgGreenCross:
				ReactToPractice(passed: message.OpCode() == OPCODE_GAME.MsgGreenCross, ((ClientInnerMsg)message).Get<bool>("goal"));
				break;
			case OPCODE_GAME.OpSyncShootingCmd when message is SyncShootingCmdMsg shot:
				ApplyShot(shot.BallParams);
				break;
			case OPCODE_GAME.OpRoundFinished when message is RoundFinishedMsg round:
				GoToRoundResultView(round);
				break;
			case OPCODE_GAME.MsgPveLevelReset:
				Reset();
				break;
		}
	}

	/// <summary>Resets the shot and the shooter's countdown before a replay shows the round again.</summary>
	public void ResetState()
	{
		// Taking over the current result keeps OnFixedUpdate from reporting it a second time.
		roundState.LastResult = ball!.BallResult;
		roundState.ElapsedShooterTime = 0;
		roundState.BallShooted = false;
	}

	void Reset()
	{
		roundState.CanShoot = true;
		// The level reset may have put a different ball in play, so the reference is fetched again
		// before the shooter starts over.
		ball = Ball.GetBall();
		shooter.SetCanOperate(true);
		shooter.ResetShooter();
		shooter.StateMachine.StartPlayerStateMachine();
	}

	void Show(string part, bool show) => this.SetShown(part, show);

	public override void OnClose()
	{
		base.OnClose();
		ShowPower(false);
		// The camera has to leave the pivot before the pivot is destroyed, or it would be
		// destroyed as its child.
		ReattachShootCamera();
		shootCameraRotatePivot.Live()?.Destroy();
		shootCameraRotatePivot = null;
		shooter.StateMachine.Stop();
		GameConfigurations.Instance.OnMyConfigChanged -= InstanceOnMyConfigChanged;
		StopBling();
		CancelGesture();
		NeedCountDown = false;
		// Blinking changes the red part of the mask colour, and a killed tween can stop at any
		// shade. The portraits belong to the scoreboard, so their usual colour is restored here.
		if (!IsCareer)
			foreach (var portrait in new[] { myHeadSculpture.Live(), oppHeadSculpture.Live() })
				if (portrait != null)
					portrait.GetMask().Colour = MaskColour;
		StopReplayCamera();
		if (Game.GameType == GAME_TYPE.GAME_GUID)
			ShowGoalFireworks(false);
		// The match can end during a replay.
		Frames.EndReplay();
		Effects.Instance.Stop(roundState.AreaGlow);
		logo.Live()?.Destroy();
		// A fade that is still running would otherwise call FadeInOver after the view has closed.
		Timer.Cancel(fadeInTimer);
		fadeInTimer = null;
		// This comes last because the steps above still read the old state, such as AreaGlow.
		roundState = new();
	}

	// Attaches the shooter's camera to its mount again, so that the next round can find it there.
	void ReattachShootCamera()
	{
		if (Cameras.Node.FindChildRecursive("DummyShootCamera") is { } rig && shootCamera.Live() != null)
			shootCamera.Node.SetParent(rig);
	}
}
