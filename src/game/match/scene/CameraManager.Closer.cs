using System.Numerics;
using Engine;

namespace ZT4.Client;

// The picture closes in on the goal while the ball flies, and then on what decided the kick.
partial class CameraManager
{
	/// <summary>Share of the way that angle and direction go in a sixtieth of a second: slower than the places, so that nothing jerks.</summary>
	const float CloserGlide = 0.07f;

	/// <summary>Degrees from the picture's lower to its upper edge.</summary>
	const float FlightAngle = 25, GoalAngle = 23, SaveAngle = 19, KeptAngle = 23, ConcededAngle = 28;

	/// <summary>Metres from the shoot camera to the goal for which its angles are meant.</summary>
	const float PlannedDistance = 17;

	/// <summary>Metres above the goal line.</summary>
	const float MiddleHeight = 1.25f, LowestChest = 0.9f, KeptHeight = 0.7f, ConcededHeight = 1;

	/// <summary>Metres from the shooter at which his back is in the picture, a little to the left of what he looks at.</summary>
	const float BehindShooter = 4.8f, BesideShooter = 0.4f, AboveGrass = 2.6f;

	/// <summary>Degrees by which the keeper's picture creeps closer while he waits for the kick, and the seconds from and up to which it does.</summary>
	const float MostTension = 1.8f, TensionFrom = 2, TensionUpTo = 9;

	/// <summary>Degrees by which the picture closes in while the ball hangs because the keeper's line has stalled, and the seconds up to which it does.</summary>
	const float MostSuspense = 7, SuspenseUpTo = 1.2f;

	/// <summary>0 to 1: a ball that stands still is to read as a held breath.</summary>
	static float Suspense => Math.Clamp(FrameManager.Instance.Standstill / SuspenseUpTo, 0, 1);

	static float Tension
	{
		get
		{
			if (Game.Instance.GameMode != E_GAME_MODE.EGM_GOALKEEPING || !MayCloseIn || !FrameManager.Instance.InBattle)
				return 0;
			var waited = FrameManager.Instance.RoundTime / (float)Constants.SecondToMs;
			return MostTension * Math.Clamp((waited - TensionFrom) / (TensionUpTo - TensionFrom), 0, 1);
		}
	}

	static Vector3 GoalMiddle => (Dummys.Instance.GetDummyTransform(Dummys.DummyType.GoalLine)?.Position ?? KeeperSpot) + new Vector3(0, MiddleHeight, 0);

	/// <summary>Career levels have their targets anywhere, and a replay has cameras of its own.</summary>
	static bool MayCloseIn => Game.Instance.GameType is not (GAME_TYPE.GAME_PVE or GAME_TYPE.GAME_REPLAY);

	static bool Judged => Ball.GetBall() is { BallResult: not BallResult.Unknow, BallState: not BallState.Ready };

	static Vector3 ChestOf(Player? keeper) => keeper == null ? GoalMiddle
		: (Dummys.Instance.GetDummyTransform(Dummys.DummyType.Dummy_Bip01Spine1, keeper.Node) ?? keeper.Node).ShownPosition;

	void CloseInOnGoal()
	{
		if (Game.Instance.GameMode != E_GAME_MODE.EGM_SHOOTING || !shooterCameraFreedom || !FollowBall || !MayCloseIn
			|| ShootCamera is not { } camera || Ball.GetBall() is not { BallState: not BallState.Ready } ball)
			return;

		var (middle, at, chest) = (GoalMiddle, ball.Node.ShownPosition, ChestOf(Player.GetKeeper()));
		// From the far spots the goal is to be as large as from the near ones.
		var far = Math.Clamp(PlannedDistance / Vector3.Distance(camera.Node.Position, middle), 0.5f, 1);
		if (!Judged)
			Close(camera, far * (FlightAngle - MostSuspense * Suspense), Vector3.Lerp(middle, at, 0.25f + 0.5f * Suspense));
		else if (ball.BallResult == BallResult.Goal)
			Close(camera, far * GoalAngle, Vector3.Lerp(middle, at, 0.3f));
		else if (ball.CollideBody)
			Close(camera, far * SaveAngle, chest with { Y = MathF.Max(chest.Y, LowestChest) });
		else
			Close(camera, far * FlightAngle, Vector3.Lerp(middle, chest with { Y = middle.Y }, 0.5f));

		if (Judged && Player.GetShooter()?.Node.ShownPosition is { } shooter)
			camera.Node.Position = Vector3.Lerp(camera.Node.Position, BehindBack(shooter, middle), ShareNow(CloserGlide));
	}

	static Vector3 BehindBack(Vector3 shooter, Vector3 goal)
	{
		var ahead = Vector3.Normalize((goal - shooter) with { Y = 0 });
		var right = new Vector3(ahead.Z, 0, -ahead.X);
		return (shooter - ahead * BehindShooter + right * BesideShooter) with { Y = AboveGrass };
	}

	/// <returns>whether the kick is over, and with it the camera's watch for the ball</returns>
	bool TurnToKeeper(Camera camera)
	{
		if (!MayCloseIn || !Judged || Ball.GetBall() is not { } ball)
			return false;
		var (middle, keeper) = (GoalMiddle, ChestOf(Player.GetKeeper()));
		if (ball.BallResult == BallResult.Goal)
			Close(camera, ConcededAngle, new((keeper.X + ball.Node.ShownPosition.X) / 4, ConcededHeight, middle.Z));
		else
			Close(camera, KeptAngle, Vector3.Lerp(middle, keeper, 0.75f) with { Y = KeptHeight });
		return true;
	}

	static void Close(Camera camera, float angle, Vector3 target)
	{
		var share = ShareNow(CloserGlide);
		angle = MathF.Max(angle, SameWidth(angle, PlannedAspect));
		camera.FieldOfView += (angle - camera.FieldOfView) * share;
		camera.Node.Rotation = Quaternion.Slerp(camera.Node.Rotation, Turn.Look(target - camera.Node.Position), share);
	}
}
