/*
 * Runs the keeper's round in two loops that share roundState. OnRenderUpdate collects taps and key
 * presses, and OnFixedUpdate turns them into commands on the logic frames. Sidesteps go through a
 * queue and are sent as messages; movement starts when ReciveMessage passes the command to
 * ApplyMove, and ApplyDive handles dives in the same way. HaveDived then blocks further steps and
 * dives until the keeper is up again, usually through StandUp and ResetPlayer. OnOpen must find
 * the keeper before anything asks IsMine, and OnClose undoes the subscriptions and replaces
 * roundState.
 */
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;
using static ZT4.Client.CameraManager;

namespace ZT4.Client;

/// <summary>
/// Controls the keeper in every round, no matter which player is the keeper. Turns the local player's input into sidesteps and dives, moves
/// the keeper, and reports the result of each shot.
/// </summary>
public sealed partial class VC_Keeping : VC_Fight
{
	/// <summary>The maximum distance from the middle of the goal at which the keeper can still dive outwards, in metres.</summary>
	const float KeeperMaxHorDis = 8;

	Player keeper = null!;
	Camera keeperCamera = null!;
	Animator? keeperCameraAnimator;
	Button? leftArrow, rightArrow;
	/// <summary>
	/// The speed is in centimetres per second, and the two limits are sideways pitch positions in
	/// centimetres.
	/// </summary>
	float keeperMoveSpeed, keeperMoveStep, minKeeperY, maxKeeperY;
	int keepOnceStepNeedFrame;

	/// <summary>Whether the keeper has dived and isn't back on their feet yet.</summary>
	public bool HaveDived { get => roundState.HasDived; private set => roundState.HasDived = value; }

	static Game Game => Game.Instance;

	static CameraManager Cameras => CameraManager.Instance!;

	bool IsMine => keeper == myPlayer;

	static bool IsCareer => Game.GameType == GAME_TYPE.GAME_PVE;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		// This comes before the other steps because IsMine compares against it, and the skill
		// block, the camera and the hint depend on IsMine.
		keeper = GetKeeper();
		keeperCamera = Cameras.GetCamera(CameraType.KeeperCamera)!;
		OpenSkillBlock();
		if (!DebugViewManagaer.Instance.ShowStadium)
			keeperCamera.Layers?.Remove(Layers.CastShadow);
		FindButtons();

		var goalCentreY = CoordinateSysExt.GetPosition(Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGK)!).Y;
		var maxOffset = Player.GetKeeperConfig<float>("KeeperMoveMaxOffset");
		(minKeeperY, maxKeeperY) = (goalCentreY - maxOffset, goalCentreY + maxOffset);
		if (IsMine)
			StartFadeIn();
		ShowArrows(false);

		ShowHint(IsMine && IsFirstMatch && !Game.IsBeginner);

		keeper.SetCanOperate(true);
		keeper.StateMachine.StartPlayerStateMachine();
		CalMoveFrame();
		// OnClose removes both handlers. Without that, they would add up each time the reused view
		// opens.
		GameConfigurations.Instance.OnMyConfigChanged += OnConfigChanged;
		GameConfigurations.Instance.OnOppConfigChanged += OnConfigChanged;
		if (IsMine)
			PlayerHairCollider();
	}

	void FindButtons()
	{
		leftArrow = Node.Get<Button>("LeftArrow");
		rightArrow = Node.Get<Button>("RightArrow");
		leftArrow?.SetClick(() => OnArrow(SyncMovingCmdMsg.Types.Direction.Left));
		rightArrow?.SetClick(() => OnArrow(SyncMovingCmdMsg.Types.Direction.Right));
	}

	void ShowArrows(bool show)
	{
		foreach (var arrow in new[] { leftArrow, rightArrow })
			if (arrow != null)
				arrow.Node.Active = show;
	}

	/// <summary>
	/// The text depends on the opponent's finished shots: the hint about saves comes before their
	/// first result, the one about stepping aside after it.
	/// </summary>
	void ShowHint(bool show)
	{
		if (Node.FindChildRecursive("KeepHint") is { } hint)
		{
			hint.Active = show;
			hint.ReplaceText("Text",
				TextManager.Instance[Game.GetOppRoundResult().Count == 0 ? Texts.FirstSavesHint : Texts.StepAsideHint]);
		}
	}

	// Camera

	void StartFadeIn()
	{
		Cameras.ResetCameraState(CameraType.KeeperCamera);
		Cameras.SwitchCamera(CameraType.KeeperCamera);
		Cameras.stopMoveKeeprCamera = true;
		keeperCameraAnimator = keeperCamera.Get<Animator>();
		keeperCameraAnimator?.Play("KeeperCameraFadeIn");
		// Applies the first pose of the animation at once, so the camera doesn't show its old
		// position for a moment. From then on, OnFixedUpdate advances the animator while
		// KeeperCameraUpdate is set.
		keeperCameraAnimator?.Update(0);
		roundState.KeeperCameraUpdate = true;
		// In the tutorial, block all clicks while the camera moves. Otherwise, an impatient click would make the keeper dive too early.
		if (Tutorial.Running)
			ViewManager.Instance.OpenWindow(WindowID.Win_EmptyBlock);

		var length = keeperCameraAnimator?.Length ?? 0;
		After(length, FadeInOver);
	}

	void FadeInOver()
	{
		if (IsMine)
		{
			Cameras.stopMoveKeeprCamera = roundState.KeeperCameraUpdate = false;
			keeperCameraAnimator?.Play("Default");
		}
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgStartOperateGuide));
	}

	// Each logic frame

	public override void OnFixedUpdate()
	{
		if (roundState.KeeperCameraUpdate)
			keeperCameraAnimator?.Update(Time.DeltaTimeS);
		if (!IsCareer)
		{
			PopKeeperMoveCmd();
			KeeperMove();
		}
		UpdateReturn();
		DiscardLateDives();
		// A tap made while the keeper is down waits here until they are up, unless
		// DiscardLateDives has just removed it. If there were several taps, the newest one counts
		// and the rest are dropped.
		if (!HaveDived && keeper.StateMachine.IsRunning && roundState.CachedDivePoints.Count > 0)
		{
			var point = roundState.CachedDivePoints[^1];
			if (IsMine)
				SyncStop();
			keeper.DiveByClick(point);
			roundState.CachedDivePoints.Clear();
		}
		keeper.OnFixedUpdate();
		keeper.StateMachine.OnFixedUpdate();
		ShortenLanding();

		if (IsCareer && PVEServer.Instance.CurrLevelInfo is { IsSeries: true, mode: PveMode.Keeping })
		{
			// Several balls can be in play, so each one's result is tracked separately. The loop
			// runs over a copy because a change to the list during Report would break the
			// enumeration.
			foreach (var activeBall in Ball.ActiveBalls.ToArray())
				if (HasNewResult(activeBall))
					Report(activeBall);
		}
		else
			CheckNormalBallState();
	}

	void CheckNormalBallState()
	{
		// Reports a result once, when it differs from the previous logic frame. The last result is
		// also updated while the ball is ready, so that resetting the ball for the next shot isn't
		// reported.
		if (ball!.BallState != BallState.Ready && ball.BallResult != roundState.LastResult)
			Report(ball);
		roundState.LastResult = ball.BallResult;
	}

	void Report(Ball shotBall)
	{
		// The local player reports shots only as the keeper. RecordMistake must see the dive of
		// this shot, and clears it afterwards.
		if (!IsMine)
			return;
		ShowHint(false);
		RecordMistake(shotBall);
		Game.SendExternalMsg(new KeepingResultMsg { IsGoal = shotBall.BallResult == BallResult.Goal });
		Game.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgLocalGetGoalResult));
	}

	// Steps to the side

	void CalMoveFrame()
	{
		keeperMoveSpeed = Player.GetKeeperConfig<float>("KeeperMoveSpeed");
		keeperMoveStep = Player.GetKeeperConfig<float>("KeeperMoveStep");
		// The number of frames is the step length divided by the distance per frame. For example,
		// a step of 60 at a speed of 300 with frames of 0.02 seconds moves 6 per frame and takes
		// 10 frames. The check avoids a division by zero.
		if (keeperMoveSpeed != 0 && keeperMoveStep != 0)
			keepOnceStepNeedFrame = (int)MathF.Round(keeperMoveStep / (keeperMoveSpeed * Time.DeltaTimeS));
		else
		{
			keepOnceStepNeedFrame = 0;
			ShowArrows(false);
		}
	}

	void OnConfigChanged(string key, object? value)
	{
		if (key == "KeeperMoveStep")
			CalMoveFrame();
	}

	void OnArrow(SyncMovingCmdMsg.Types.Direction direction)
	{
		if (IsMine && keeper.haveOperateChance && !Game.IsBeginner)
			AddToMoveBuffer(direction);
	}

	/// <summary>Queues a sidestep. A sidestep in the opposite direction clears the queue instead.</summary>
	public void AddToMoveBuffer(SyncMovingCmdMsg.Types.Direction direction)
	{
		// With two steps to the right waiting, a tap on the left arrow empties the queue and is
		// itself used up; a second tap queues a step to the left. A step that is already running
		// isn't interrupted.
		if (roundState.BufferedMoveCmds.Count > 0 && roundState.BufferedMoveCmds.Last() != direction)
			roundState.BufferedMoveCmds.Clear();
		else
			roundState.BufferedMoveCmds.Enqueue(direction);
	}

	void PopKeeperMoveCmd()
	{
		// The next step waits until the current one has used up its frames.
		if (roundState.RemainingSidestepFrames < 1 && roundState.BufferedMoveCmds.TryDequeue(out var direction))
			SyncMove(direction);
	}

	void SyncMove(SyncMovingCmdMsg.Types.Direction direction)
	{
		// The command has already left the queue, so a step taken from it during a dive is
		// dropped, not made up for later.
		if (HaveDived)
			return;
		var position = keeper.GetPosition();
		// The position is sent along so that ApplyMove starts the step from exactly this place,
		// even if the keeper stands slightly elsewhere on the receiving side.
		Game.SendExternalMsg(new SyncMovingCmdMsg
		{
			Direction = direction,
			StepCount = 1,
			NowKeeperPos = new() { X = position.X, Y = position.Y, Z = position.Z },
		});
	}

	/// <summary>
	/// Ends a running step. The message has no position, so ApplyMove leaves the keeper in place
	/// and sets the remaining frames to 0, which KeeperMove treats as a finished step.
	/// </summary>
	static void SyncStop() => Game.SendExternalMsg(new SyncMovingCmdMsg { StepCount = 0 });

	void ApplyMove(SyncMovingCmdMsg move)
	{
		if (HaveDived || Game.IsBeginner)
			return;
		if (move.NowKeeperPos is { } position)
			keeper.SetPosition(position.X, position.Y, position.Z);
		roundState.RemainingSidestepFrames = keepOnceStepNeedFrame * (int)move.StepCount;
		roundState.IsSteppingRight = move.Direction == SyncMovingCmdMsg.Types.Direction.Right;
		roundState.IsSteppingLeft = !roundState.IsSteppingRight;
		if (move.StepCount != 0)
			keeper.SetAnimationClip(roundState.IsSteppingRight ? AnimationId.GkMoveToRight : AnimationId.GkMoveToLeft);
	}

	void KeeperMove()
	{
		// This happens before the check for a dive, so that a diving keeper gets after-images too.
		ShowAfterImages(SkillManager.Instance.IsUsingSkill(SkillName.FastMove)
			? keeper.GetAnimationCurrentClipId() != AnimationId.GkReady && IsInMotion()
			: null);
		if (HaveDived)
			return;

		// Zero means that a step has just ended. It costs tiredness once, because StopMove then
		// sets the counter to -1, the idle value. The tiredness of an opponent is added here only
		// for robots.
		if (roundState.RemainingSidestepFrames == 0)
		{
			var tiredness = Player.GetKeeperConfig<float>("TiredValueSidestepFactor");
			if (IsMine)
				DataCenter.Instance.AddMyTiredness(tiredness);
			else if (keeper.IsRobot)
				DataCenter.Instance.AddOppTiredness(tiredness);
			StopMove();
		}
		if (roundState.RemainingSidestepFrames <= 0 || !roundState.IsSteppingLeft && !roundState.IsSteppingRight)
			return;
		var position = keeper.GetPosition();
		var distance = keeperMoveSpeed * Time.DeltaTimeS;
		// At the limit the keeper stops moving sideways, but the frames still count down, so the
		// step ends as usual.
		var newY = Math.Clamp(position.Y + (roundState.IsSteppingRight ? distance : -distance), minKeeperY, maxKeeperY);
		keeper.SetPosition(position.X, newY, position.Z);
		roundState.RemainingSidestepFrames--;
	}

	void StopMove()
	{
		roundState.IsSteppingLeft = roundState.IsSteppingRight = false;
		roundState.RemainingSidestepFrames = -1;
		// Skips the change if the keeper already stands ready, so that the clip isn't set again.
		if (keeper.GetAnimationCurrentClipId() != AnimationId.GkReady)
			keeper.SetAnimationClip(AnimationId.GkReady);
	}

	/// <summary>
	/// Whether the keeper moves fast enough for after-images. If the keeper lies still, after-images would only cover the keeper.
	/// </summary>
	bool IsInMotion()
	{
		const float MinSpeed = 0.6f;
		// Measures the chest instead of the keeper's position, so that movement from the animation
		// counts as well. Each call stores the chest position for the next one, so call this once
		// per logic frame: a second call in the same frame would find almost no distance.
		var chestPosition = Dummys.Instance.GetDummyTransform(Dummys.DummyType.Dummy_Bip01Spine1, keeper.Node)?.Position ?? Vector3.Zero;
		var distance = Vector3.Distance(chestPosition, roundState.LastChestPosition);
		roundState.LastChestPosition = chestPosition;
		return distance > MinSpeed * Time.DeltaTimeS;
	}

	/// <param name="show">
	/// True to start the after-images behind the keeper, false to stop them, or null if the keeper isn't using the skill that creates them
	/// </param>
	void ShowAfterImages(bool? show)
	{
		// KeeperMove calls this on each logic frame, so the effect is touched only when the state
		// changes.
		if (show == roundState.HasAfterImages)
			return;
		roundState.HasAfterImages = show;
		if (show == true)
			ramEffect.Instance.OpenTrailEffect(keeper.Node);
		else if (show == false)
			ramEffect.Instance.CloseTrailEffect(keeper.Node);
	}

	// Touches

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		keeper.StateMachine.OnRenderUpdate();
		if (!IsMine)
			return;

		KeepBallVisible();
		StepByKeys();
		DetectLateDive();
		// A touch that begins on a button is ignored, but a swipe that began on the pitch may pass
		// over buttons and still count.
		if (Pointer.Phase == PointerPhase.None || !roundState.IsSwiping && UIPointer.Hit(Pointer.Position) != null || !keeper.haveOperateChance)
			return;
		FollowTouch();
		if (!roundState.IsSwiping || !roundState.HasSwipeEnded)
			return;
		roundState.IsSwiping = roundState.HasSwipeEnded = false;
		if (IsOutwards(Pointer.Position))
			return;
		// The dive doesn't start here but in OnFixedUpdate. The ball is remembered with it so that
		// DiscardLateDives can tell whether the tap has become pointless in the meantime.
		roundState.CachedDivePoints.Add(Pointer.Position);
		RememberTargetBall();
	}

	void StepByKeys()
	{
		if (Keys.WasPressed("A") || Keys.WasPressed("Left"))
			OnArrow(SyncMovingCmdMsg.Types.Direction.Left);
		if (Keys.WasPressed("D") || Keys.WasPressed("Right"))
			OnArrow(SyncMovingCmdMsg.Types.Direction.Right);
	}

	void FollowTouch()
	{
		// Moving and releasing count only after a press that was accepted here. A release sets
		// HasSwipeEnded, which OnRenderUpdate evaluates and resets in the same frame.
		switch (Pointer.Phase)
		{
			case PointerPhase.Began:
				roundState.IsSwiping = true;
				roundState.HasSwipeEnded = false;
				ShowArrows(false);
				KeeperClickControl.ShowLightState(Pointer.Position);
				break;
			case PointerPhase.Moved when roundState.IsSwiping:
				KeeperClickControl.SetScreenPos(Pointer.Position);
				break;
			case PointerPhase.Ended when roundState.IsSwiping:
				roundState.HasSwipeEnded = true;
				KeeperClickControl.OnEndDrag(Pointer.Position);
				if (Player.ProjectToGoal(Pointer.Position) is { } target)
					KeeperClickControl.Pin(keeperCamera, CoordinateSysExt.ToEngineVector3(target));
				break;
		}
	}

	// If the keeper is already far from the middle of the goal, they can't dive further outwards.
	bool IsOutwards(Vector2 releasePosition)
	{
		var x = CoordinateSysExt.ToEngineVector3(keeper.GetPosition()).X;
		// For example, with the keeper at 8.5, a release at 9 is rejected and one at 7 is allowed.
		// At 8 or less from the middle, no release is rejected.
		return MathF.Abs(x) > KeeperMaxHorDis && MathF.Abs(keeperCamera.ScreenToWorld(new(releasePosition, 1)).X) > MathF.Abs(x);
	}

	// Messages

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		// Messages can arrive before OnOpen has found the keeper, and the cases below need one.
		if (!initial || keeper == null!)
			return;
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgShooterStartRun or OPCODE_GAME.MsgBallShooted:
				HideSkillBlock();
				break;
			case OPCODE_GAME.MsgBallCollideInside:
				// In career mode, a touch of the ball clears the dive after a delay, without
				// waiting for the keeper to get up through StandUp.
				if (IsCareer && message is BallCollideInsideMsg { Who: Etype.MyPlayer or Etype.OppPlayer })
					After(1, () => HaveDived = false);
				break;
			case OPCODE_GAME.MsgBallCollideEdge when !keeper.StateMachine.IsRunning
				&& message is BallCollideEdgeMsg { Who: Etype.MyPlayer or Etype.OppPlayer }:
				// The keeper's state machine normally plays the sound of a save. While the keeper gets up, the state machine is stopped, so play the
				// sound here.
				SoundsManger.Instance.Play(SoundID.Gk_Save_Ball1);
				break;
			case OPCODE_GAME.MsgRevertWorld:
				// Takes over the current result as already known, so that CheckNormalBallState
				// doesn't report it as new after the world is reverted.
				roundState.LastResult = ball!.BallResult;
				keeper.SetCanOperate(true);
				HaveDived = false;
				CancelStandUp();
				roundState.BufferedMoveCmds.Clear();
				roundState.CachedDivePoints.Clear();
				break;
			case OPCODE_GAME.OpSyncGkeepingCmd when message is SyncGKeepingCmdMsg dive:
				ApplyDive(dive);
				break;
			case OPCODE_GAME.OpSyncMovingCmd when message is SyncMovingCmdMsg move:
				ApplyMove(move);
				break;
			case OPCODE_GAME.OpRedive:
				// Getting up ends in ResetPlayer if play continues. If the keeper first has to run
				// back to the middle, MsgKeeperReuturnEnd does that reset instead.
				StandUp();
				break;
			case OPCODE_GAME.MsgKeeperReuturnEnd:
				ResetPlayer();
				break;
		}
	}

	void ApplyDive(SyncGKeepingCmdMsg dive)
	{
		if (HaveDived)
			return;
		ShowHint(false);
		keeper.SetCanOperate(false);
		HaveDived = true;
		// This must come before Mirror, which changes the same parameters in place, because the
		// recorded target is calculated from them.
		RecordDive(dive.KeepParams);
		if (Player.GetKeeperConfig<bool>("IsJumpOpp") && !Player.GetKeeper()!.IsRobot)
			Mirror(dive.KeepParams);
		keeper.DiveByParas(dive.KeepParams);
	}

	/// <summary>
	/// Flips the sideways parts and keeps the height. A touch point of (120, 80) becomes (-120,
	/// 80).
	/// </summary>
	static void Mirror(SGKeepingParams dive)
	{
		dive.Direction[1] = -dive.Direction[1];
		dive.Velocity[1] = -dive.Velocity[1];
		dive.Touch[0] = -dive.Touch[0];
	}

	public override void OnClose()
	{
		base.OnClose();
		GameConfigurations.Instance.OnMyConfigChanged -= OnConfigChanged;
		GameConfigurations.Instance.OnOppConfigChanged -= OnConfigChanged;
		keeper.StateMachine.Stop();
		CancelStandUp();
		// Drops waiting steps, taps and the last result together, so that the next round starts
		// without leftovers.
		roundState = new();
		// Remove the keeper's after-images (transparent copies) immediately. Otherwise, they would still be visible in the next view.
		ramEffect.Instance.DestroyTrailEffect(keeper.Node);
		KeeperClickControl.Hide();
		hair.Live()?.ResetKeeperHair();
		hair = null;
	}
}
