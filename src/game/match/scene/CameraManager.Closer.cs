using System.Numerics;
using Engine;

namespace ZT4.Client;

// The picture closes in on the goal while the ball flies, and then on what decided the kick.
partial class CameraManager
{
	/// <summary>Share of the way that angle and direction go in a sixtieth of a second: slower than the places, so that nothing jerks.</summary>
	const float CloserGlide = 0.07f;

	/// <summary>Degrees from the picture's lower to its upper edge.</summary>
	const float FlightAngle = 25, GoalAngle = 23, SaveAngle = 22, MinResultAngle = 13.6f, MaxResultAngle = 24;

	/// <summary>Metres from the shoot camera to the goal for which its angles are meant.</summary>
	const float PlannedDistance = 17;

	/// <summary>Metres above the goal line.</summary>
	const float MiddleHeight = 1.25f, MinChestHeight = 1.6f;

	/// <summary>Metres by which the shooter's picture looks up once the ball is judged, so that bar and corners lie below the word, and before that, so that his own hair lies below the picture.</summary>
	const float ResultTextOffset = 0.5f, ShooterHairOffset = 1;

	/// <summary>Shares of the keeper's picture that score board and word cover, and that stay free at its foot and at either side.</summary>
	const float TopMargin = 0.27f, BottomMargin = 0.06f, SideMargin = 0.04f;

	/// <summary>Metres from a player's chest to what belongs to him: his head or his feet when he lies, and his raised hands when he stands.</summary>
	const float LyingReach = 1, JumpingReach = 1.3f;

	/// <summary>Metres from the middle of the goal within which a ball still tells what became of it, and beside posts and bar within which one sees how close it was.</summary>
	const float NearGoal = 6, CloseMiss = 0.8f;

	/// <summary>Metres below a ball's middle that stay in the picture, for its glow and its shadow.</summary>
	const float BelowBall = 0.35f;

	/// <summary>Metres from the shooter at which his back is in the picture.</summary>
	const float BehindShooter = 5.6f, AboveGrass = 2.6f;

	/// <summary>Metres by which the picture is taken from his right or his left, so that his head never hides what has decided the kick, and how far to the right that has to lie for the former.</summary>
	const float RightOfShooter = 0.4f, LeftOfShooter = 0.8f, ClearlyRight = 0.5f;

	/// <summary>Degrees by which the keeper's picture creeps closer while he waits for the kick, and the seconds from and up to which it does.</summary>
	const float MaxTensionZoom = 1.1f, TensionStart = 2, TensionEnd = 9;

	/// <summary>Degrees by which the picture closes in while the ball hangs because the keeper's line has stalled, and the seconds up to which it does.</summary>
	const float MaxSuspenseZoom = 7, SuspenseDuration = 1.2f;

	/// <summary>0 to 1: a ball that stands still is to read as a held breath.</summary>
	static float Suspense => Math.Clamp(FrameManager.Instance.PausedTime / SuspenseDuration, 0, 1);

	static float Tension
	{
		get
		{
			if (Game.Instance.GameMode != E_GAME_MODE.EGM_GOALKEEPING || !CanZoomIn || !FrameManager.Instance.InBattle)
				return 0;
			var waited = FrameManager.Instance.GetFrameTime() / (float)Constants.SecondToMs;
			return MaxTensionZoom * Math.Clamp((waited - TensionStart) / (TensionEnd - TensionStart), 0, 1);
		}
	}

	static Vector3 GoalMiddle => (Dummys.Instance.GetDummyTransform(Dummys.DummyType.GoalLine)?.Position ?? KeeperSpot) + new Vector3(0, MiddleHeight, 0);

	/// <summary>Career levels have their targets anywhere, and a replay has cameras of its own.</summary>
	static bool CanZoomIn => Game.Instance.GameType != GAME_TYPE.GAME_PVE && !FrameManager.Instance.Replaying;

	static bool IsShotJudged => Ball.GetBall() is { BallResult: not BallResult.Unknow, BallState: not BallState.Ready };

	static Vector3 ChestOf(Player? keeper) => keeper == null ? GoalMiddle
		: (Dummys.Instance.GetDummyTransform(Dummys.DummyType.Dummy_Bip01Spine1, keeper.Node) ?? keeper.Node).InterpolatedPosition;

	void CloseInOnGoal()
	{
		if (Game.Instance.GameMode != E_GAME_MODE.EGM_SHOOTING || !shooterCameraFreedom || !FollowBall || !CanZoomIn
			|| ShootCamera is not { } camera || Ball.GetBall() is not { BallState: not BallState.Ready } ball)
			return;

		var (middle, at, chest) = (GoalMiddle, ball.Node.InterpolatedPosition, ChestOf(Player.GetKeeper()));
		// From the far spots the goal is to be as large as from the near ones.
		var far = Math.Clamp(PlannedDistance / Vector3.Distance(camera.Node.Position, middle), 0.5f, 1);
		if (!IsShotJudged)
			Close(camera, far * (FlightAngle - MaxSuspenseZoom * Suspense), Vector3.Lerp(middle, at, 0.25f + 0.5f * Suspense) + new Vector3(0, ShooterHairOffset, 0));
		else if (ball.BallResult == BallResult.Goal)
			Close(camera, far * GoalAngle, Vector3.Lerp(middle, at, 0.3f) + new Vector3(0, ResultTextOffset, 0));
		else if (ball.CollideBody)
			Close(camera, far * SaveAngle, chest with { Y = MathF.Max(chest.Y, MinChestHeight) });
		else
			Close(camera, far * FlightAngle, middle + new Vector3((chest.X + Math.Clamp(at.X, -NearGoal, NearGoal)) / 4, ResultTextOffset, 0));

		if (IsShotJudged && Player.GetShooter()?.Node.InterpolatedPosition is { } shooter)
			camera.Node.Position = Vector3.Lerp(camera.Node.Position, PositionBehindShooter(shooter, middle, ball.BallResult == BallResult.Goal ? at : chest), GlideFactor(CloserGlide));
	}

	/// <param name="seen">what has decided the kick</param>
	static Vector3 PositionBehindShooter(Vector3 shooter, Vector3 goal, Vector3 seen)
	{
		var ahead = Vector3.Normalize((goal - shooter) with { Y = 0 });
		var right = new Vector3(ahead.Z, 0, -ahead.X);
		var aside = Vector3.Dot(seen - goal, right) > ClearlyRight ? RightOfShooter : -LeftOfShooter;
		return (shooter - ahead * BehindShooter + right * aside) with { Y = AboveGrass };
	}

	/// <returns>whether the kick is over, and with it the camera's watch for the ball</returns>
	bool TurnToKeeper(Camera camera)
	{
		if (!CanZoomIn || !IsShotJudged || Ball.GetBall() is not { } ball)
			return false;
		Span seen = new(camera.Node.Position);
		var (middle, keeper, at) = (GoalMiddle, ChestOf(Player.GetKeeper()), ball.Node.InterpolatedPosition);
		seen.Add(keeper + new Vector3(LyingReach, 0, 0));
		seen.Add(keeper - new Vector3(LyingReach, 0, 0));
		seen.Add(keeper with { Y = 0 });
		seen.Add(ChestOf(Player.GetShooter()) + new Vector3(0, JumpingReach, 0));
		var scored = ball.BallResult == BallResult.Goal;
		// One that he has pushed away soon tells no more, and he is to stay in the picture's middle.
		if (scored || at.Z < middle.Z && Vector3.Distance(at, middle) < (ball.CollideBody ? NearGoal / 2 : NearGoal))
			seen.Add(at with { Y = MathF.Max(at.Y - BelowBall, 0) });
		// Whether it was in shows only beside the posts, and what it has struck or missed belongs to it.
		var mouth = Goal.GetGoal()?.GoalBounds ?? default;
		if (scored)
		{
			seen.Add(mouth.Min);
			seen.Add(mouth.Max with { Z = mouth.Min.Z });
		}
		else if (!ball.CollideBody)
			seen.Add(Vector3.Clamp(CoordinateSysExt.ToEngineVector3(ball.JudgedPosition), mouth.Min - new Vector3(CloseMiss), mouth.Max + new Vector3(CloseMiss)) with { Z = mouth.Min.Z });
		var (angle, direction) = seen.Picture();
		Close(camera, angle, camera.Node.Position + direction);
		return true;
	}

	/// <summary>What the keeper's camera has to show at once, in radians to its right and up.</summary>
	struct Span(Vector3 eye)
	{
		Vector2 from = new(float.MaxValue), to = new(float.MinValue);

		public void Add(Vector3 place)
		{
			var way = place - eye;
			Vector2 at = new(MathF.Atan2(way.X, -way.Z), MathF.Atan2(way.Y, MathF.Sqrt(way.X * way.X + way.Z * way.Z)));
			(from, to) = (Vector2.Min(from, at), Vector2.Max(to, at));
		}

		/// <summary>The angle that holds all of it below the word, and where the middle of the picture is.</summary>
		public readonly (float Angle, Vector3 Direction) Picture()
		{
			var size = to - from;
			var wide = 2 * MathF.Atan(MathF.Tan(size.X / 2 / (1 - 2 * SideMargin)) / PlannedAspect);
			var angle = Math.Clamp(MathF.Max(wide, size.Y / (1 - TopMargin - BottomMargin)), MinResultAngle * MathF.PI / 180, MaxResultAngle * MathF.PI / 180);
			var middle = (from + to) / 2 + new Vector2(0, (TopMargin - BottomMargin) / 2 * angle);
			var (sin, cos) = MathF.SinCos(middle.X);
			return (angle * 180 / MathF.PI, new(sin, MathF.Tan(middle.Y), -cos));
		}
	}

	static void Close(Camera camera, float angle, Vector3 target)
	{
		var share = GlideFactor(CloserGlide);
		angle = MathF.Max(angle, FieldOfViewForWidth(angle, PlannedAspect));
		camera.FieldOfView += (angle - camera.FieldOfView) * share;
		camera.Node.Rotation = Quaternion.Slerp(camera.Node.Rotation, Rotations.Look(target - camera.Node.Position), share);
	}
}
