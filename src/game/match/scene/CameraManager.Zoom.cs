using System.Numerics;
using Engine;

namespace ZT4.Client;

// Zooms in on the goal while the ball is in the air, and then on the ball, the keeper or the goal, depending on the result.
partial class CameraManager
{
	/// <summary>How quickly the camera zooms and turns, as a fraction of the remaining distance per 1/60 second.</summary>
	const float ZoomRate = 0.07f;

	/// <summary>The vertical field of view of the shooter's camera while the ball is in the air and after a miss, in degrees.</summary>
	const float FlightFieldOfView = 25;

	/// <summary>The vertical field of view of the shooter's camera after a goal, in degrees.</summary>
	const float GoalFieldOfView = 23;

	/// <summary>The vertical field of view of the shooter's camera after a save, in degrees.</summary>
	const float SaveFieldOfView = 22;

	/// <summary>The smallest vertical field of view of the keeper's camera after a shot, in degrees.</summary>
	const float MinResultFieldOfView = 13.6f;

	/// <summary>
	/// The largest vertical field of view of the keeper's camera after a shot in a 16:9 window, in degrees. In narrower windows, the camera
	/// uses a larger field of view to show the same width.
	/// </summary>
	const float MaxResultFieldOfView = 24;

	/// <summary>
	/// The maximum distance from the goal at which the shooter's camera uses its normal zoom, in metres. From further away, it zooms in more.
	/// </summary>
	const float NormalZoomDistance = 17;

	/// <summary>The height of the point in the middle of the goal at which the cameras aim, in metres.</summary>
	const float GoalCentreHeight = 1.25f;

	/// <summary>
	/// The minimum height at which the shooter's camera aims after a save, in metres. Normally, it aims at the keeper's chest.
	/// </summary>
	const float MinChestHeight = 1.6f;

	/// <summary>
	/// How far the aim of the shooter's camera is raised after a goal or a miss, in metres. This leaves room for the result text.
	/// </summary>
	const float ResultTextOffset = 0.5f;

	/// <summary>
	/// How far the aim of the shooter's camera is raised while the ball is in the air, in metres. This keeps the shooter's hair out of view.
	/// </summary>
	const float ShooterHairOffset = 1;

	/// <summary>The margins around the players and the ball in the keeper's view, as fractions of the screen.</summary>
	const float TopMargin = 0.27f, BottomMargin = 0.06f, SideMargin = 0.04f;

	/// <summary>
	/// How much space the keeper's camera shows on each side of the keeper's chest after a shot, in metres. This keeps the whole body in view
	/// when the keeper is lying on the ground.
	/// </summary>
	const float LyingReach = 1;

	/// <summary>
	/// How much space the keeper's camera shows above the shooter's chest after a shot, in metres. This keeps the whole body in view when the
	/// shooter cheers.
	/// </summary>
	const float JumpingReach = 1.3f;

	/// <summary>
	/// The maximum distance from the goal at which the camera keeps the ball in view after a miss, in metres. After a save, it's half of this.
	/// </summary>
	const float NearGoal = 6;

	/// <summary>How far beside or above the goal the keeper's camera can look to show a shot that missed, in metres.</summary>
	const float MaxMissMargin = 0.8f;

	/// <summary>
	/// How much space the keeper's camera shows below the ball after a shot, in metres. This keeps the ball's shadow in view.
	/// </summary>
	const float SpaceBelowBall = 0.35f;

	/// <summary>The distance of the camera behind the shooter after a shot, in metres.</summary>
	const float DistanceBehindShooter = 5.6f;

	/// <summary>The height of the shooter's camera after a shot, in metres.</summary>
	const float ResultCameraHeight = 2.6f;

	/// <summary>
	/// How far to the right of the shooter the camera moves after a shot to the right, in metres. Otherwise, the shooter's head would hide the
	/// ball or the keeper.
	/// </summary>
	const float RightOfShooter = 0.4f;

	/// <summary>
	/// How far to the left of the shooter the camera moves after a shot to the left or the centre, in metres. Otherwise, the shooter's head
	/// would hide the ball or the keeper.
	/// </summary>
	const float LeftOfShooter = 0.8f;

	/// <summary>How far to the right of the goal's centre a shot must end to count as a shot to the right, in metres.</summary>
	const float MinRightOffset = 0.5f;

	/// <summary>How far the keeper's camera zooms in while the keeper waits for the shot, in degrees of its field of view.</summary>
	const float MaxTensionZoom = 1.1f;

	/// <summary>The time at which the keeper's camera starts to zoom before a shot, in seconds since the start of the round.</summary>
	const float TensionStart = 2;

	/// <summary>
	/// The time at which the keeper's camera reaches its maximum zoom before a shot, in seconds since the start of the round.
	/// </summary>
	const float TensionEnd = 9;

	/// <summary>
	/// How far the shooter's camera zooms in while the ball is frozen because of a slow connection, in degrees of its field of view.
	/// </summary>
	const float MaxSuspenseZoom = 7;

	/// <summary>How long the shooter's camera zooms in while the ball is frozen because of a slow connection, in seconds.</summary>
	const float SuspenseDuration = 1.2f;

	/// <summary>How far the shooter's camera has zoomed in on a ball that is frozen because of a slow connection, from 0 to 1.</summary>
	static float Suspense => Math.Clamp(FrameManager.Instance.PausedTime / SuspenseDuration, 0, 1);

	static float TensionZoom
	{
		get
		{
			if (Game.Instance.GameMode != E_GAME_MODE.EGM_GOALKEEPING || !CanZoomIn || !FrameManager.Instance.InBattle)
				return 0;
			var elapsed = FrameManager.Instance.GetFrameTime() / (float)Constants.SecondToMs;
			return MaxTensionZoom * Math.Clamp((elapsed - TensionStart) / (TensionEnd - TensionStart), 0, 1);
		}
	}

	static Vector3 GoalCentre =>
		(Dummys.Instance.GetDummyTransform(Dummys.DummyType.GoalLine)?.Position ?? KeeperAnchor) + new Vector3(0, GoalCentreHeight, 0);

	/// <summary>
	/// Whether the camera may zoom in on the goal. It may not in replays, nor in career mode, where targets can be far from the goal.
	/// </summary>
	static bool CanZoomIn => Game.Instance.GameType != GAME_TYPE.GAME_PVE && !FrameManager.Instance.Replaying;

	static bool IsShotJudged => Ball.GetBall() is { BallResult: not BallResult.Unknow, BallState: not BallState.Ready };

	static Vector3 GetChestPosition(Player? keeper) => keeper == null ? GoalCentre
		: (Dummys.Instance.GetDummyTransform(Dummys.DummyType.Dummy_Bip01Spine1, keeper.Node) ?? keeper.Node).InterpolatedPosition;

	void ZoomInOnGoal()
	{
		if (Game.Instance.GameMode != E_GAME_MODE.EGM_SHOOTING || !shooterCameraFreedom || !FollowBall || !CanZoomIn
			|| ShootCamera is not { } camera || Ball.GetBall() is not { BallState: not BallState.Ready } ball)
			return;

		var (centre, ballPosition, chest) = (GoalCentre, ball.Node.InterpolatedPosition, GetChestPosition(Player.GetKeeper()));
		// Zoom in more from distant kick spots, so that the goal always has a similar size on the screen.
		var distanceFactor = Math.Clamp(NormalZoomDistance / Vector3.Distance(camera.Node.Position, centre), 0.5f, 1);
		if (!IsShotJudged)
			ZoomTo(camera, distanceFactor * (FlightFieldOfView - MaxSuspenseZoom * Suspense),
				Vector3.Lerp(centre, ballPosition, 0.25f + 0.5f * Suspense) + new Vector3(0, ShooterHairOffset, 0));
		else if (ball.BallResult == BallResult.Goal)
			ZoomTo(camera, distanceFactor * GoalFieldOfView,
				Vector3.Lerp(centre, ballPosition, 0.3f) + new Vector3(0, ResultTextOffset, 0));
		else if (ball.CollideBody)
			ZoomTo(camera, distanceFactor * SaveFieldOfView, chest with { Y = MathF.Max(chest.Y, MinChestHeight) });
		else
			ZoomTo(camera, distanceFactor * FlightFieldOfView,
				centre + new Vector3((chest.X + Math.Clamp(ballPosition.X, -NearGoal, NearGoal)) / 4, ResultTextOffset, 0));

		if (IsShotJudged && Player.GetShooter()?.Node.InterpolatedPosition is { } shooter)
		{
			var position = PositionBehindShooter(shooter, centre, ball.BallResult == BallResult.Goal ? ballPosition : chest);
			camera.Node.Position = Vector3.Lerp(camera.Node.Position, position, PerFrameFactor(ZoomRate));
		}
	}

	/// <param name="subject">The position of the object that the camera shows after the shot, such as the ball or the keeper</param>
	static Vector3 PositionBehindShooter(Vector3 shooter, Vector3 goal, Vector3 subject)
	{
		var ahead = Vector3.Normalize((goal - shooter) with { Y = 0 });
		var right = new Vector3(ahead.Z, 0, -ahead.X);
		var sideOffset = Vector3.Dot(subject - goal, right) > MinRightOffset ? RightOfShooter : -LeftOfShooter;
		return (shooter - ahead * DistanceBehindShooter + right * sideOffset) with { Y = ResultCameraHeight };
	}

	/// <returns>True if the shot is over and the camera no longer needs to follow the ball</returns>
	bool ShowShotResult(Camera camera)
	{
		if (!CanZoomIn || !IsShotJudged || Ball.GetBall() is not { } ball)
			return false;
		ViewBounds viewBounds = new(camera.Node.Position, -Vector3.UnitZ);
		var (centre, keeper, ballPosition) = (GoalCentre, GetChestPosition(Player.GetKeeper()), ball.Node.InterpolatedPosition);
		viewBounds.Add(keeper + new Vector3(LyingReach, 0, 0));
		viewBounds.Add(keeper - new Vector3(LyingReach, 0, 0));
		viewBounds.Add(keeper with { Y = 0 });
		viewBounds.Add(GetChestPosition(Player.GetShooter()) + new Vector3(0, JumpingReach, 0));
		var scored = ball.BallResult == BallResult.Goal;
		// Stop following a saved ball that bounces far away from the goal. Otherwise, the keeper wouldn't stay in the centre of the screen.
		if (scored || ballPosition.Z < centre.Z && Vector3.Distance(ballPosition, centre) < (ball.CollideBody ? NearGoal / 2 : NearGoal))
			viewBounds.Add(ballPosition with { Y = MathF.Max(ballPosition.Y - SpaceBelowBall, 0) });
		// After a goal, keep the posts in view, so that the player can see that the ball went in. After a miss, show where the ball hit or
		// passed the frame.
		var goalBounds = Goal.GetGoal()?.GoalBounds ?? default;
		if (scored)
			viewBounds.AddFront(goalBounds);
		else if (!ball.CollideBody)
		{
			var margin = new Vector3(MaxMissMargin);
			var missPosition = Vector3.Clamp(CoordinateSysExt.ToEngineVector3(ball.JudgedPosition),
				goalBounds.Min - margin, goalBounds.Max + margin);
			viewBounds.Add(missPosition with { Z = goalBounds.Min.Z });
		}
		var (fieldOfView, direction) = viewBounds.CalculateView(TopMargin, BottomMargin, MaxResultFieldOfView);
		ZoomTo(camera, fieldOfView, camera.Node.Position + direction);
		return true;
	}

	/// <summary>Collects the directions that a camera has to show, as horizontal and vertical angles in radians.</summary>
	/// <param name="ahead">The horizontal direction from which the angles are measured</param>
	struct ViewBounds(Vector3 cameraPosition, Vector3 ahead)
	{
		readonly Vector3 right = new(-ahead.Z, 0, ahead.X);
		Vector2 minAngles = new(float.MaxValue), maxAngles = new(float.MinValue);

		public void Add(Vector3 position)
		{
			var offset = position - cameraPosition;
			Vector2 angles = new(MathF.Atan2(Vector3.Dot(offset, right), Vector3.Dot(offset, ahead)),
				MathF.Atan2(offset.Y, MathF.Sqrt(offset.X * offset.X + offset.Z * offset.Z)));
			(minAngles, maxAngles) = (Vector2.Min(minAngles, angles), Vector2.Max(maxAngles, angles));
		}

		/// <summary>Adds the corners of the goal that face the shooter.</summary>
		public void AddFront(Bounds goal)
		{
			Add(goal.Min);
			Add(goal.Max with { Z = goal.Min.Z });
			Add(goal.Min with { X = goal.Max.X });
			Add(goal.Min with { Y = goal.Max.Y });
		}

		/// <summary>Calculates the view that shows everything, with a margin at the top and bottom. The field of view is in degrees.</summary>
		public readonly (float FieldOfView, Vector3 Direction) CalculateView(float topMargin, float bottomMargin, float maxFieldOfView)
		{
			var size = maxAngles - minAngles;
			var angleForWidth = 2 * MathF.Atan(MathF.Tan(size.X / 2 / (1 - 2 * SideMargin)) / ReferenceAspect);
			var angle = Math.Clamp(MathF.Max(angleForWidth, size.Y / (1 - topMargin - bottomMargin)),
				MinResultFieldOfView * MathF.PI / 180, maxFieldOfView * MathF.PI / 180);
			var centre = (minAngles + maxAngles) / 2 + new Vector2(0, (topMargin - bottomMargin) / 2 * angle);
			var (sin, cos) = MathF.SinCos(centre.X);
			return (angle * 180 / MathF.PI, right * sin + ahead * cos + new Vector3(0, MathF.Tan(centre.Y), 0));
		}
	}

	static void ZoomTo(Camera camera, float fieldOfView, Vector3 target) =>
		TurnAndZoom(camera, fieldOfView, target, PerFrameFactor(ZoomRate));

	/// <param name="share">How much of the way to the new view the camera turns and zooms, from 0 to 1</param>
	static void TurnAndZoom(Camera camera, float fieldOfView, Vector3 target, float share)
	{
		fieldOfView = MathF.Max(fieldOfView, FieldOfViewForWidth(fieldOfView, ReferenceAspect));
		camera.FieldOfView += (fieldOfView - camera.FieldOfView) * share;
		camera.Node.Rotation = Quaternion.Slerp(camera.Node.Rotation, Rotations.Look(target - camera.Node.Position), share);
	}
}
