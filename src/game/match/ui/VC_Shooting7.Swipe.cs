using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Converts a swipe into a shot.
public sealed partial class VC_Shooting7
{
	/// <summary>
	/// The maximum duration of a swipe, in milliseconds. After this time, the swipe is evaluated without waiting for its end.
	/// </summary>
	const double MaxSwipeTime = 2000;

	/// <summary>
	/// In the upper half of the screen, a swipe must start within this distance from the ball, relative to the screen's height.
	/// </summary>
	const float MaxBallDistance = 0.2f;

	/// <summary>How much the ball grows after an invalid swipe, as a share of its size.</summary>
	const float PulseSize = 0.5f;

	/// <summary>How long the ball takes to grow and shrink after an invalid swipe, in seconds.</summary>
	const float PulseTime = 0.35f;

	readonly List<TouchRecord> touchRecords = [];
	readonly List<Vector3> swipePoints = [];
	SwipeTrail? trail;

	/// <summary>Decides whether a swipe is accepted. The tutorial only accepts the swipes that it has asked for.</summary>
	public Func<List<TouchRecord>, bool>? PreProcessGesture { get; set; }

	/// <summary>The text ID of the hint that is shown after an invalid swipe.</summary>
	public string HowToShoot { get; set; } = Texts.HowToShoot;

	public bool IsStartTouch() => roundState.TouchStartTime != null;

	void UpdateGesture()
	{
		if (!IsMine || !roundState.CanShoot || !shooter.haveOperateChance || ViewManager.Instance.IsWindowOpen(Win_MatchMenu.Id))
			return;

		if (Pointer.Phase == PointerPhase.Began)
		{
			ClearGesture();
			roundState.StartedOnButton = UIPointer.Hovered != null;
			var press = Pointer.Samples.FirstOrDefault(s => s.Down);
			if (!IsNearBall(press.Position) || DeveloperTools.IsOverTool(press.Position) || IsCareer && PVEServer.Instance.IsOver)
			{
				roundState.TouchStartTime = null;
				return;
			}
			(roundState.TouchStartTime, roundState.LastTouch) = (press.Time * 1000, press.Position);
		}
		if (roundState.TouchStartTime == null)
			return;
		if (Pointer.Phase == PointerPhase.None)
		{
			CancelGesture();
			return;
		}
		// A fast swipe only lasts a few frames, so also use the pointer positions between them.
		for (var i = 0; i < Pointer.Samples.Count; i++)
			if (!Record(Pointer.Samples[i]))
			{
				CheckGesture();
				return;
			}
		if (Pointer.Phase == PointerPhase.Ended)
			CheckGesture();
		else if (DebugViewManagaer.Instance.ShowSlide && swipePoints.Count > 1)
			trail?.SetPoints(swipePoints);
	}

	/// <returns>Whether the swipe can continue. False if it has taken too long</returns>
	bool Record(PointerSample sample)
	{
		// Ignore samples without movement.
		if (sample.Time * 1000 < roundState.TouchStartTime || sample.Position == roundState.LastTouch)
			return true;
		roundState.LastTouch = sample.Position;
		var elapsed = sample.Time * 1000 - roundState.TouchStartTime!.Value;
		if (elapsed > MaxSwipeTime)
			return false;

		var position = sample.Position;
		if (position.X < 0 || position.Y < 0 || position.X > Screen.Width || position.Y > Screen.Height)
			return true;
		var (x, y) = ((ushort)position.X, (ushort)(Screen.Height - position.Y));
		if (touchRecords.Count > 0 && touchRecords[^1] is var last && last.posX == x && last.posY == y)
			return true;
		touchRecords.Add(new(x, y, (ushort)elapsed));
		if (Canvas.Main is { } canvas)
			swipePoints.Add(canvas.ScreenToWorld(position));
		return true;
	}

	void CheckGesture()
	{
		if (!IsValidTouches())
		{
			CancelGesture();
			ShowHowToShoot();
			return;
		}
		shooter.SetCanOperate(false);
		CalShootPara();
	}

	/// <summary>
	/// Whether a swipe that starts at this position can be a shot. It must start in the lower half of the screen or close to the ball.
	/// </summary>
	bool IsNearBall(Vector2 pressPosition)
	{
		var position = shootCamera.WorldToScreen(ball!.Node.Position);
		return pressPosition.Y < Screen.Height / 2f || Vector2.Distance(pressPosition, new(position.X, position.Y)) < Screen.Height * MaxBallDistance;
	}

	// The player tried to shoot, but nothing happened. Explain how to swipe and highlight the ball.
	void ShowHowToShoot()
	{
		if (roundState.StartedOnButton || UIPointer.Hit(Pointer.Position) != null)
			return;
		ShowHint(TextManager.Instance[IsCareer && !PVEServer.Instance.NeedGoal ? "TXT_PVE_HowToKnock" : HowToShoot]);
		if (ball!.GetModel() is { } model)
			Tween.Run(PulseTime, t => model.LocalScale = new(1 + PulseSize * MathF.Sin(t * MathF.PI)), model);
	}

	void CancelGesture()
	{
		ClearGesture();
		roundState.TouchStartTime = null;
	}

	void ClearGesture()
	{
		touchRecords.Clear();
		swipePoints.Clear();
		trail?.Clear();
	}

	/// <summary>
	/// Whether the swipe counts as a shot. It must move far enough upwards from its lowest point, regardless of its horizontal movement.
	/// </summary>
	bool IsValidTouches()
	{
		if (touchRecords.Count < 2)
			return false;
		// A very fast swipe may consist of only two points. Treat it as a straight shot.
		if (touchRecords is [var from, var to])
			touchRecords.Insert(1,
				new((ushort)((from.posX + to.posX) / 2), (ushort)((from.posY + to.posY) / 2), (ushort)((from.time + to.time) / 2)));
		var minDistance = (int)(Player.GetShooterConfig<int>("TouchMinDis") * Constants.CONTENT_SCALE);
		var lowest = 0;
		foreach (var touch in touchRecords)
		{
			if (lowest - touch.posY >= minDistance)
				return PreProcessGesture?.Invoke(touchRecords) ?? true;
			lowest = Math.Max(lowest, touch.posY);
		}
		return false;
	}

	void CalShootPara()
	{
		var shot = shooter.CalShootParas(touchRecords);
		if (shot.Direction.All(static component => component == 0))
		{
			// The swipe has no direction, so let the player try again.
			shooter.SetCanOperate(true);
			CancelGesture();
			return;
		}
		var factor = ball!.TouchSpeedFactor;
		if (powerSlider is { } slider)
			Tween.Value(slider.Value, factor, 0.2f, v => slider.Value = v, slider.Node);
		keeper.SetCanOperate(true);
		shot.Strength = factor;
		ShowOverhit(ball.Overhit > 0 && !Game.IsBeginner);
		Player.AddShotError(shot);
		SendShot(shot);
		ShowSpeed(factor);
	}

	/// <summary>Shoots weakly at the keeper, because the player's time has run out.</summary>
	void AutoClumsyKick()
	{
		roundState.TimeIsUp = true;
		if (IsMine)
			Game.Session.TimedOutShots++;
		if (shooter.haveOperateChance || oppPlayer!.IsRobot)
			KickAtKeeper();
		shooter.ShootStrength = -1;
		roundState.BallShooted = true;
	}

	void KickAtKeeper()
	{
		const float Strength = 0.5f, SpinFactor = 30;
		if (powerSlider != null)
			powerSlider.Enabled = false;
		shooter.SetCanOperate(false);
		roundState.BallShooted = true;
		myPlayer!.ShootStrength = Strength;

		var shot = shooter.CalShootParas(Vector2.Zero, Strength, CoordinateSysExt.ToEngineVector3(goal!.GetKeeperPos()) - ball!.Node.Position, true);
		shot.Strength = -1;
		if (IsMine || oppPlayer!.IsRobot)
			SendShot(shot);

		DataCenter.Instance.AddMyTiredness(ShotTiredness(shot.Speed));
		var spin = shot.Speed * Player.GetShooterConfig<float>("BallMaxRotateSpeed") / Player.GetShooterConfig<float>("MaxBallSpeed_CurvCtrl") / 180;
		ball.SetRotateSpeed(Rotations.FromEuler(new(spin * SpinFactor, 0, 0)));
		ReattachShootCamera();
		Cameras.ShooterCameraFreedom = true;
	}

	static float ShotTiredness(float speed) =>
		Player.GetShooterConfig<float>("TiredValueLeapFactor") * speed / Player.GetShooterConfig<float>("Att_BallSpeed_Max");

	void SendShot(SShootingParams shot)
	{
		var frames = FrameManager.Instance;
		NeedCountDown = false;
		ShowPowerHint(false);
		Game.SendExternalMsg(new SyncShootingCmdMsg { BallParams = shot });
		if (oppPlayer!.IsRobot)
		{
			Game.ReciveMessage(new SyncShootingCmdMsg { BallParams = shot.Clone(), FrameId = frames.FrameId + 1 });
			return;
		}
		Ball.GetBall()!.SetShootingParams(shot.Clone());
		shooter.ShootStrength = shot.Strength;
		frames.CalculatePredictShootFrame();
	}

	// Executes a shot in its logic frame, no matter which player has sent it.
	void ApplyShot(SShootingParams shot)
	{
		// Remove the trail of the swipe. Otherwise it would cover the running shooter.
		ClearGesture();
		NeedCountDown = false;
		ball!.SetRotateSpeed(GetSpin(shot));
		shooter.ShootStrength = shot.Strength;
		shooter.Shoot(shot);
		roundState.BallShooted = true;
		if (oppPlayer!.IsRobot)
			DataCenter.Instance.AddOppTiredness(ShotTiredness(shot.Speed));
	}

	static Quaternion GetSpin(SShootingParams shot)
	{
		var settings = GameConfigurations.Instance;
		if (shot.RotSpeed != 0)
		{
			var curl = settings.GetMyConfig<float>("Curveballspeed") * shot.Speed
				+ settings.GetMyConfig<float>("CurveballRotspeed") * MathF.Abs(shot.RotSpeed);
			return Around(shot.RotSpeed > 0 ? Vector3.UnitY : -Vector3.UnitY, curl);
		}
		var direction = CoordinateSysExt.ToEngineVector3(new(shot.Direction[0], shot.Direction[1], shot.Direction[2]));
		var axis = Vector3.Cross(direction, Vector3.UnitY);
		if (axis.LengthSquared() < 1e-12f)
			return Quaternion.Identity;
		var verticalSpeed = shot.Speed * shot.Direction[2];
		var height = verticalSpeed * verticalSpeed * 0.5f / Player.GetShooterConfig<float>("BallGravity") / 100;
		var degrees = height * settings.GetMyConfig<float>("LinearHeight") + settings.GetMyConfig<float>("LinearVelocity") * shot.Speed;
		return Around(Vector3.Normalize(axis), degrees);

		static Quaternion Around(Vector3 axis, float degrees) => Quaternion.CreateFromAxisAngle(axis, degrees * MathF.PI / 180);
	}
}
