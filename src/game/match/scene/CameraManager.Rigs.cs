using System.Numerics;
using Engine;

namespace ZT4.Client;

// Moves the match cameras. The shooter's camera follows the ball, the keeper's camera moves sideways with the keeper, and replays are
// filmed from around the goal.
partial class CameraManager
{
	/// <summary>
	/// If the ball is closer than this to the back of the net, in metres, the shooter's camera only moves up and down with the ball.
	/// </summary>
	const float shootCameraFollowBallMaxGoalOffset = 10;

	/// <summary>How quickly a camera follows its target, as a fraction of the remaining distance per 1/60 second.</summary>
	const float FollowRate = 0.1f;

	/// <summary>
	/// The Z coordinate of the advertising boards behind the goal, in metres. Cameras further back don't draw the boards, which would block
	/// the view.
	/// </summary>
	const float BoardsZ = 33.6f;

	/// <summary>The distance of the near clipping plane for cameras in front of the advertising boards, in metres.</summary>
	const float MinNearDistance = 0.1f;

	/// <summary>The largest vertical field of view of a replay camera in a 16:9 window, in degrees.</summary>
	const float MaxReplayFieldOfView = 55;

	/// <summary>The margin above and below the ball and the goal in a replay, as a fraction of the screen.</summary>
	const float ReplayMargin = 0.1f;

	/// <summary>
	/// How much space behind the ball and above the ground a replay always shows, in metres. It's enough for the shooter, who would otherwise
	/// be cut off during the kick.
	/// </summary>
	const float ShooterDistance = 1.3f, ShooterHeight = 1.8f;

	/// <summary>The fraction of the screen's height that the scoreboard covers.</summary>
	const float ScoreBoardShare = 0.13f;

	/// <summary>How much the keeper's field of view can grow to show a high ball, in degrees.</summary>
	const float MaxUpwardExtension = 14;

	/// <summary>How much space the keeper's camera shows above a high ball, in metres.</summary>
	const float SpaceAboveBall = 0.3f;

	/// <summary>How far the keeper's camera follows the keeper sideways, as a fraction of their movement.</summary>
	const float KeeperFollowShare = 0.3f;

	/// <summary>
	/// How far to the left or right of the goal's centre the ball must be for the keeper's camera to move aside, in metres. Otherwise, the
	/// camera stays at its normal position.
	/// </summary>
	const float MinSideDistance = 1;

	/// <summary>
	/// How far the keeper's camera moves aside, as a fraction of the ball's sideways distance from the goal's centre. The camera moves to the
	/// left if the ball is on the right, and vice versa.
	/// </summary>
	const float OppositeSideShare = 0.3f;

	/// <summary>The screen's aspect ratio for which the cameras were placed.</summary>
	const float ReferenceAspect = 16f / 9;

	/// <summary>
	/// The narrowest aspect ratio at which both the player and the sports bag are visible in the hub with the camera's normal field of view.
	/// </summary>
	const float MinHubAspect = 4f / 3;

	static readonly (CameraType Camera, int[] Spots)[] replayBallIndex =
	[
		(CameraType.ReplayCamera1, [3, 4, 5, 8, 9, 10]),
		(CameraType.ReplayCamera2, [1, 2, 3, 6, 7, 8]),
		(CameraType.ReplayCamera3, [3, 4, 5, 8, 9, 10]),
		(CameraType.ReplayCamera4, [1, 2, 3, 6, 7, 8]),
		(CameraType.ReplayCamera5, [2, 3, 4, 7, 8, 9]),
	];

	bool shooterCameraFreedom, startReplayCamera;
	Vector3 followOffset, keeperCameraInitOffset;
	float lastScreenOffsetY = -1, ballCameraExtraOffsetY = -1, netMaxZ = -1;
	CameraType replayCameraType;
	(Vector3 Position, Vector3 Forward)? keeperMount;

	/// <summary>The marker for the position of the shooter's camera in the current round.</summary>
	[NoCopy]
	public Dummys.DummyType ShootCameraDummyType { get; set; } = Dummys.DummyType.DummyShootCamera3;

	/// <summary>Whether the shooter's camera follows the ball.</summary>
	[NoCopy]
	public bool FollowBall { get; set; }

	/// <summary>Whether the keeper's camera has stopped turning towards the ball.</summary>
	[NoCopy]
	public bool stopMoveKeeprCamera { get; set; } = true;

	/// <summary>Whether the shooter's camera can move freely. Otherwise an animation controls it.</summary>
	[NoCopy]
	public bool ShooterCameraFreedom
	{
		get => shooterCameraFreedom;
		set
		{
			shooterCameraFreedom = value;
			if (ShooterCameraAnimator is { } animator)
				animator.Enabled = !value;
			if (value)
				SetInitialOffset();
		}
	}

	/// <summary>The Z coordinate of the back of the net, in world coordinates.</summary>
	public float NetMaxZ
	{
		get
		{
			if (netMaxZ == -1 && Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyNet)?.Get<MeshRenderer>() is { } net)
				netMaxZ = net.WorldBounds.Max.Z;
			return netMaxZ;
		}
	}

	public Camera? ReplayCamera => GetCamera(replayCameraType);

	static Vector3 KeeperAnchor => Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGK)?.Position ?? default;

	/// <summary>Returns a match camera to its initial position.</summary>
	public void ResetCameraState(CameraType cameraType)
	{
		if (cameraType == CameraType.ShootCamera)
			ResetShootCamera();
		else if (cameraType == CameraType.KeeperCamera)
			ResetKeeperCamera();
	}

	void ResetShootCamera()
	{
		if (ShootCamera is not { } camera || Dummys.Instance.GetDummyTransform(ShootCameraDummyType) is not { } marker
			|| Node.Child("DummyShootCamera") is not { } rig)
			return;
		camera.Node.SetParent(rig, keepWorldPose: false);
		rig.SetPose(marker.Position, marker.Rotation);
		camera.FieldOfView = FieldOfViewAt(marker) ?? camera.FieldOfView;
		SwitchOff(ShooterCameraAnimator);
		(camera.Node.LocalPosition, camera.Node.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
	}

	static float? FieldOfViewAt(Node marker) =>
		marker.Get<Camera>()?.FieldOfView ?? marker.Get<DataHolder>()?.fieldOfView ?? marker.Get<ModelExtras>()?.Number("fov");

	void ResetKeeperCamera()
	{
		if (KeeperCamera is not { } camera || Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyKeeperCamera) is not { } mount)
			return;
		SwitchOff(mount.Get<Animator>());
		PlaceKeeperCameraMount(mount);
		camera.Node.SetParent(mount, keepWorldPose: false);
		(camera.Node.LocalPosition, camera.Node.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
		camera.FieldOfView = FieldOfViewAt(mount) ?? camera.FieldOfView;
		keeperCameraInitOffset = camera.Node.Position - KeeperAnchor;
		KeepBallInView(camera);
	}

	/// <summary>
	/// Places the keeper's camera slightly beside the keeper, who would otherwise hide the ball. If the ball is on the left side of the pitch,
	/// the camera moves to the right, and vice versa. This keeps the ball visible between the goalposts.
	/// </summary>
	void PlaceKeeperCameraMount(Node mount)
	{
		keeperMount ??= (mount.Position, mount.Forward);
		var (originalPosition, forward) = keeperMount.Value;
		var ballOffset = (Ball.GetBall()?.Node.Position ?? KeeperAnchor).X - KeeperAnchor.X;
		if (MathF.Abs(ballOffset) < MinSideDistance)
		{
			mount.SetPose(originalPosition, Rotations.Look(forward));
			return;
		}
		var aimPoint = originalPosition + forward * ((KeeperAnchor.Z - originalPosition.Z) / forward.Z);
		var newPosition = originalPosition with { X = KeeperAnchor.X - ballOffset * OppositeSideShare };
		mount.SetPose(newPosition, Rotations.Look(aimPoint with { X = KeeperAnchor.X } - newPosition));
	}

	static Vector3 Project(Vector3 offset, Vector3 direction) =>
		direction.LengthSquared() < 1e-9f ? default : direction * (Vector3.Dot(offset, direction) / direction.LengthSquared());

	/// <summary>Saves the current offset from the shooter's camera to the ball, which the camera keeps while it follows the ball.</summary>
	public void SetInitialOffset()
	{
		if (ShootCamera is not { } camera || Ball.GetBall() is not { } ball)
			return;
		var (cameraPosition, ballPosition) = (camera.Node.Position, ball.Node.Position);
		followOffset = Project(ballPosition - cameraPosition, KeeperAnchor - cameraPosition) with { Y = cameraPosition.Y - ballPosition.Y };
	}

	public override void OnRenderUpdate()
	{
		if (Game.Instance.GameMode != E_GAME_MODE.EGM_GOALKEEPING || !CanZoomIn || !IsShotJudged)
			KeepVisibleWidth(KeeperCamera, KeeperCamera?.Node.Parent, TensionZoom - UpwardExtension);
		KeepVisibleWidth(GetCamera(CameraType.MatchCamera), GetCamera(CameraType.MatchCamera)?.Node);
		KeepVisibleWidth(GetCamera(CameraType.Back3DCamera), GetCamera(CameraType.Back3DCamera)?.Node, aspect: MinHubAspect);
		MoveKeeperCamera();
		MoveShootCamera();
		ZoomInOnGoal();
		if (startReplayCamera && ReplayCamera is { } replay && Ball.GetBall() is { } ball)
			ShowBallAndGoal(replay, ball);
	}

	/// <summary>Widens the field of view in narrow windows, so that the goalposts and the players beside the menus stay visible.</summary>
	static void KeepVisibleWidth(Camera? camera, Node? marker, float zoomDegrees = 0, float aspect = ReferenceAspect)
	{
		if (camera != null && marker?.Get<ModelExtras>()?.Number("fov") - zoomDegrees is { } fieldOfView)
			camera.FieldOfView = MathF.Max(fieldOfView, FieldOfViewForWidth(fieldOfView, aspect));
	}

	// Adjusts the speed of a camera movement to the frame rate, so that it looks the same on every screen.
	static float FollowFactor => PerFrameFactor(FollowRate);

	static float PerFrameFactor(float rate) => Win_MatchMenu.IsRoundPaused ? 0 : 1 - MathF.Pow(1 - rate, Clock.Delta * 60);

	void MoveShootCamera()
	{
		if (Game.Instance.GameMode != E_GAME_MODE.EGM_SHOOTING || !shooterCameraFreedom || !FollowBall
			|| ShootCamera is not { } camera || Ball.GetBall() is not { } ball || Goal.GetGoal() is not { } goal)
			return;
		var (pitchPosition, speed) = (ball.GetPosition(), ball.Speed);
		if (speed.X < 0 || pitchPosition.X > goal.GetPlaneX() + goal.GoalDepth || CanZoomIn && IsShotJudged)
			return;

		var (cameraPosition, ballPosition) = (camera.Node.Position, ball.Node.InterpolatedPosition);
		var ballOffset = Project(ballPosition - cameraPosition, KeeperAnchor - cameraPosition);
		var screenOffsetY = MathF.Max(camera.WorldToScreen(ballPosition).Y - Screen.Height / 7 * 2, 0);
		if (lastScreenOffsetY != -1 && lastScreenOffsetY != screenOffsetY && ballCameraExtraOffsetY == -1)
		{
			followOffset.Y = cameraPosition.Y - ballPosition.Y;
			ballCameraExtraOffsetY = 0;
		}
		lastScreenOffsetY = screenOffsetY;
		ballCameraExtraOffsetY = followOffset.Y - (cameraPosition.Y - ballPosition.Y);

		var target = cameraPosition
			+ new Vector3(ballOffset.X - followOffset.X, ballCameraExtraOffsetY, MathF.Max(ballOffset.Z - followOffset.Z, 0));
		target.X = Math.Clamp(target.X, -20, 20);
		if (ballPosition.Z > NetMaxZ - shootCameraFollowBallMaxGoalOffset)
			(target.X, target.Z) = (cameraPosition.X, cameraPosition.Z);
		if (ball.ReboundTimes >= 1 || speed.Z < 0 && pitchPosition.Z < goal.GoalHeight)
			target.Y = cameraPosition.Y;
		camera.Node.Position = Vector3.Lerp(cameraPosition, target, FollowFactor);
	}

	void MoveKeeperCamera()
	{
		if (Game.Instance.GameMode != E_GAME_MODE.EGM_GOALKEEPING || KeeperCamera is not { } camera)
			return;
		SetNearPlane(camera);
		if (Player.GetKeeper() is { } keeper)
		{
			var feetX = Dummys.Instance.GetDummyCenterPos(Dummys.DummyType.DummyBoot, keeper.Node).X;
			var cameraPosition = camera.Node.Position;
			var centreX = KeeperAnchor.X;
			var target = cameraPosition with { X = centreX + (feetX - centreX) * KeeperFollowShare + keeperCameraInitOffset.X };
			if (MathF.Abs(cameraPosition.X - target.X) > 0.1f)
				camera.Node.Position = Vector3.Lerp(cameraPosition, target, FollowFactor);
		}
		if (ShowShotResult(camera))
			return;
		if (!stopMoveKeeprCamera)
			KeepBallInView(camera);
		TiltUpwards(camera);
	}

	static void SetNearPlane(Camera camera) => camera.Near = MathF.Max(camera.Node.Position.Z - BoardsZ, MinNearDistance);

	/// <summary>How far the keeper's field of view grows upwards to keep a high ball visible below the scoreboard, in degrees.</summary>
	float UpwardExtension
	{
		get
		{
			if (Game.Instance.GameMode != E_GAME_MODE.EGM_GOALKEEPING || KeeperCamera is not { Node.Parent: { } mount } camera
				|| FieldOfViewAt(mount) is not { } originalFieldOfView
				|| Ball.GetBall() is not { BallState: BallState.Flying } ball)
				return 0;
			var offset = ball.Node.InterpolatedPosition + new Vector3(0, SpaceAboveBall, 0) - camera.Node.Position;
			var lowerEdge = Elevation(mount.Forward) - originalFieldOfView / 2;
			return Math.Clamp((Elevation(offset) - lowerEdge) / (1 - ScoreBoardShare) - originalFieldOfView, 0, MaxUpwardExtension);
		}
	}

	static float Elevation(Vector3 offset) => MathF.Atan2(offset.Y, MathF.Sqrt(offset.X * offset.X + offset.Z * offset.Z)) * 180 / MathF.PI;

	void TiltUpwards(Camera camera)
	{
		if (camera.Node.Parent is not { } mount || Ball.GetBall() is not { BallState: BallState.Flying })
			return;
		var forward = camera.Node.Forward;
		var pitch = (Elevation(mount.Forward) + UpwardExtension / 2) * MathF.PI / 180;
		camera.Node.Rotation = Rotations.Look(
			forward with { Y = MathF.Tan(pitch) * MathF.Sqrt(forward.X * forward.X + forward.Z * forward.Z) });
	}

	/// <summary>Turns the camera just enough to keep the ball away from the edges of the screen.</summary>
	static void KeepBallInView(Camera camera)
	{
		if (Ball.GetBall() is not { } ball)
			return;
		var screenPosition = camera.WorldToScreen(ball.Node.InterpolatedPosition);
		var centre = new Vector2(Screen.Width, Screen.Height) / 2;
		var overflow = new Vector2(Overflow(screenPosition.X, Screen.Width), Overflow(screenPosition.Y, Screen.Height));
		if (overflow != Vector2.Zero)
			camera.Node.LookAt(camera.ScreenToWorld(new(centre + overflow, MathF.Abs(camera.Node.Position.Z - ball.Node.Position.Z))));

		static float Overflow(float position, int size) =>
			position > size * 9 / 10 ? position - size * 9 / 10 : position < size / 10 ? position - size / 10 : 0;
	}

	/// <summary>Switches to a random replay camera that has a good view from the current kick spot.</summary>
	public void ShowReplayCamera()
	{
		var spot = Game.Instance.BallPosIndex;
		replayCameraType = CoordinateSysExt.RandomGet<CameraType>([.. replayBallIndex.Where(c => c.Spots.Contains(spot)).Select(c => c.Camera)]);
		if (replayCameraType == CameraType.None)
			replayCameraType = CameraType.ReplayCamera5;
		startReplayCamera = true;
		if (ReplayCamera is { } replay)
			SetNearPlane(replay);
		Goal.GetGoal()?.ShowNetBack();
		Goal.GetGoal()?.SetTransparent(1);
		SwitchCamera(replayCameraType, CameraType.UICamera);
		if (Ball.GetBall() is not { } ball)
			return;
		if (Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING)
			ball.CloseTrail();
		ball.InterpolateInView = true;
	}

	/// <summary>Turns and zooms a replay camera, so that it shows both the ball and the whole goal.</summary>
	static void ShowBallAndGoal(Camera replay, Ball ball)
	{
		var (ballPosition, goalBounds) = (ball.Node.InterpolatedPosition, Goal.GetGoal()?.GoalBounds ?? default);
		ViewBounds viewBounds = new(replay.Node.Position, Vector3.Normalize((GoalCentre - replay.Node.Position) with { Y = 0 }));
		viewBounds.AddFront(goalBounds);
		// Don't follow a ball that flies past the goal, because it can even pass the camera.
		ballPosition.Z = MathF.Min(ballPosition.Z, goalBounds.Max.Z);
		viewBounds.Add(ballPosition with { Y = MathF.Max(ballPosition.Y, ShooterHeight) });
		viewBounds.Add(new(ballPosition.X, 0, ballPosition.Z - ShooterDistance));
		var (fieldOfView, direction) = viewBounds.CalculateView(ReplayMargin, ReplayMargin, MaxReplayFieldOfView);
		TurnAndZoom(replay, fieldOfView, replay.Node.Position + direction, share: 1);
	}

	public void StopReplayCamera()
	{
		startReplayCamera = false;
		CloseCamera(replayCameraType);
		if (Ball.GetBall() is { } ball)
			ball.InterpolateInView = false;
	}
}
