using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// From the finger to the shot.
public sealed partial class VC_Shooting7
{
	/// <summary>Milliseconds after which a swipe that still moves is judged.</summary>
	const double MaxSwipeTime = 2000;

	/// <summary>Share of the picture's height from the ball within which a swipe may begin anywhere.</summary>
	const float MaxBallDistance = 0.2f;

	/// <summary>How much the ball grows for a moment when a swipe did not count, and seconds of that.</summary>
	const float PulseSize = 0.5f, PulseTime = 0.35f;

	readonly List<TouchRecord> touchRecords = [];
	readonly List<Vector3> gestures = [];
	SwipeTrail? trail;

	/// <summary>Lessons let only the swipe pass that they ask for.</summary>
	public Func<List<TouchRecord>, bool>? PreProcessGesture { get; set; }

	/// <summary>What a player is told whose swipe was none.</summary>
	public string HowToShoot { get; set; } = Texts.HowToShoot;

	public bool IsStartTouch() => kick.TouchStartTime != null;

	void UpdateGesture()
	{
		if (!IsMine || !kick.CanShoot || !shooter.haveOperateChance || ViewManager.Instance.IsWindowOpen(Win_MatchMenu.Id))
			return;

		if (Pointer.Phase == PointerPhase.Began)
		{
			ClearGesture();
			kick.StartedOnButton = UIPointer.Over != null;
			var press = Pointer.Samples.FirstOrDefault(s => s.Down);
			if (!IsNearBall(press.Position) || Workshop.IsOverTool(press.Position) || IsCareer && PVEServer.Instance.IsOver)
			{
				kick.TouchStartTime = null;
				return;
			}
			(kick.TouchStartTime, kick.LastTouch) = (press.Time * 1000, press.Position);
		}
		if (kick.TouchStartTime == null)
			return;
		if (Pointer.Phase == PointerPhase.None)
		{
			CancelGesture();
			return;
		}
		// A flick is over in a few frames, so all places between them count.
		for (var i = 0; i < Pointer.Samples.Count; i++)
			if (!Record(Pointer.Samples[i]))
			{
				CheckGesture();
				return;
			}
		if (Pointer.Phase == PointerPhase.Ended)
			CheckGesture();
		else if (DebugViewManagaer.Instance.ShowSlide && gestures.Count > 1)
			trail?.SetPoints(gestures);
	}

	/// <returns>false when the swipe has lasted too long</returns>
	bool Record(PointerSample sample)
	{
		// Only a pointer that moves is part of a swipe.
		if (sample.Time * 1000 < kick.TouchStartTime || sample.Position == kick.LastTouch)
			return true;
		kick.LastTouch = sample.Position;
		var elapsed = sample.Time * 1000 - kick.TouchStartTime!.Value;
		if (elapsed > MaxSwipeTime)
			return false;

		var at = sample.Position;
		if (at.X < 0 || at.Y < 0 || at.X > Screen.Width || at.Y > Screen.Height)
			return true;
		var (x, y) = ((ushort)at.X, (ushort)(Screen.Height - at.Y));
		if (touchRecords.Count > 0 && touchRecords[^1] is var last && last.posX == x && last.posY == y)
			return true;
		touchRecords.Add(new(x, y, (ushort)elapsed));
		if (Canvas.Main is { } canvas)
			gestures.Add(canvas.ScreenToWorld(at));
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
		shooter.SetOperateChance(false);
		CalShootPara();
	}

	/// <summary>A drag in the stands is no shot.</summary>
	bool IsNearBall(Vector2 press)
	{
		var at = shootCamera.WorldToScreen(ball!.Node.Position);
		return press.Y < Screen.Height / 2f || Vector2.Distance(press, new(at.X, at.Y)) < Screen.Height * MaxBallDistance;
	}

	// The player meant to shoot and nothing happened: the ball and a word say where a swipe begins.
	void ShowHowToShoot()
	{
		if (kick.StartedOnButton || UIPointer.Hit(Pointer.Position) != null)
			return;
		ShowHint(TextManager.Instance[IsCareer && !PVEServer.Instance.NeedGoal ? "TXT_PVE_HowToKnock" : HowToShoot]);
		if (ball!.GetModel() is { } model)
			Tween.Run(PulseTime, t => model.LocalScale = new(1 + PulseSize * MathF.Sin(t * MathF.PI)), model);
	}

	void CancelGesture()
	{
		ClearGesture();
		kick.TouchStartTime = null;
	}

	void ClearGesture()
	{
		touchRecords.Clear();
		gestures.Clear();
		trail?.Clear();
	}

	/// <summary>A swipe goes up by some way from its lowest point; sideways it may go as it likes.</summary>
	bool IsValidTouches()
	{
		if (touchRecords.Count < 2)
			return false;
		// Of a very quick flick only its ends arrive: a straight shot.
		if (touchRecords is [var from, var to])
			touchRecords.Insert(1, new((ushort)((from.posX + to.posX) / 2), (ushort)((from.posY + to.posY) / 2), (ushort)((from.time + to.time) / 2)));
		var minDis = (int)(Player.GetShooterConfig<int>("TouchMinDis") * Constants.CONTENT_SCALE);
		var lowest = 0;
		foreach (var touch in touchRecords)
		{
			if (lowest - touch.posY >= minDis)
				return PreProcessGesture?.Invoke(touchRecords) ?? true;
			lowest = Math.Max(lowest, touch.posY);
		}
		return false;
	}

	void CalShootPara()
	{
		var shot = shooter.CalShootParas(touchRecords);
		if (shot.Direction.All(static part => part == 0))
		{
			// It led nowhere, and the shooter may try again.
			shooter.SetOperateChance(true);
			CancelGesture();
			return;
		}
		var factor = ball!.TouchSpeedFactor;
		if (powerSlider is { } slider)
			Tween.Value(slider.Value, factor, 0.2f, v => slider.Value = v, slider.Node);
		keeper.SetOperateChance(true);
		shot.Strength = factor;
		ShowOverhit(ball.Overhit > 0 && !Game.IsBeginner);
		Player.AddShotError(shot);
		SendShot(shot);
		ShowSpeed(factor);
	}

	/// <summary>Time is up: half a kick, straight at the keeper.</summary>
	void AutoClumsyKick()
	{
		kick.TimeIsUp = true;
		if (IsMine)
			Game.Session.TimedOutShots++;
		if (shooter.haveOperateChance || oppPlayer!.IsRobot)
			KickAtKeeper();
		shooter.ShootStrength = -1;
		kick.BallShooted = true;
	}

	void KickAtKeeper()
	{
		const float Strength = 0.5f, Turning = 30;
		if (powerSlider != null)
			powerSlider.Enabled = false;
		shooter.SetOperateChance(false);
		kick.BallShooted = true;
		myPlayer!.ShootStrength = Strength;

		var shot = shooter.CalShootParas(Vector2.Zero, Strength, CoordinateSysExt.ToEngineVector3(goal!.GetKeeperPos()) - ball!.Node.Position, true);
		shot.Strength = -1;
		if (IsMine || oppPlayer!.IsRobot)
			SendShot(shot);

		DataCenter.Instance.AddMyTiredness(Effort(shot.Speed));
		var spin = shot.Speed * Player.GetShooterConfig<float>("BallMaxRotateSpeed") / Player.GetShooterConfig<float>("MaxBallSpeed_CurvCtrl") / 180;
		ball.SetRotateSpeed(Rotations.FromEuler(new(spin * Turning, 0, 0)));
		BindShootCamera();
		Cameras.ShooterCameraFreedom = true;
	}

	static float Effort(float speed) => Player.GetShooterConfig<float>("TiredValueLeapFactor") * speed / Player.GetShooterConfig<float>("Att_BallSpeed_Max");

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

	// The shot's frame has come, on whichever side it was made.
	void ApplyShot(SShootingParams shot)
	{
		// The dots of the swipe would lie on the running shooter's back.
		ClearGesture();
		NeedCountDown = false;
		ball!.SetRotateSpeed(SpinOf(shot));
		shooter.ShootStrength = shot.Strength;
		shooter.Shoot(shot);
		kick.BallShooted = true;
		if (oppPlayer!.IsRobot)
			DataCenter.Instance.AddOppTiredness(Effort(shot.Speed));
	}

	static Quaternion SpinOf(SShootingParams shot)
	{
		var settings = GameConfigurations.Instance;
		if (shot.RotSpeed != 0)
		{
			var curl = settings.GetMyConfig<float>("Curveballspeed") * shot.Speed + settings.GetMyConfig<float>("CurveballRotspeed") * MathF.Abs(shot.RotSpeed);
			return Around(shot.RotSpeed > 0 ? Vector3.UnitY : -Vector3.UnitY, curl);
		}
		var direction = CoordinateSysExt.ToEngineVector3(new(shot.Direction[0], shot.Direction[1], shot.Direction[2]));
		var axis = Vector3.Cross(direction, Vector3.UnitY);
		if (axis.LengthSquared() < 1e-12f)
			return Quaternion.Identity;
		var rise = shot.Speed * shot.Direction[2];
		var height = rise * rise * 0.5f / Player.GetShooterConfig<float>("BallGravity") / 100;
		return Around(Vector3.Normalize(axis), height * settings.GetMyConfig<float>("LinearHeight") + settings.GetMyConfig<float>("LinearVelocity") * shot.Speed);

		static Quaternion Around(Vector3 axis, float degrees) => Quaternion.CreateFromAxisAngle(axis, degrees * MathF.PI / 180);
	}
}
