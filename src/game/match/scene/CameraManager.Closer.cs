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

	/// <summary>Metres above the goal line.</summary>
	const float MiddleHeight = 1.25f, LowestChest = 0.9f, KeptHeight = 0.7f, ConcededHeight = 1;

	/// <summary>Metres from the shooter at which his back is in the picture, and the share of his way to the side.</summary>
	const float BehindShooter = 4.8f, AboveGrass = 2.6f, AsideWithShooter = 0.6f;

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
		if (!Judged)
			Close(camera, FlightAngle, Vector3.Lerp(middle, at, 0.25f));
		else if (ball.BallResult == BallResult.Goal)
			Close(camera, GoalAngle, Vector3.Lerp(middle, at, 0.3f));
		else if (ball.CollideBody)
			Close(camera, SaveAngle, chest with { Y = MathF.Max(chest.Y, LowestChest) });
		else
			Close(camera, FlightAngle, Vector3.Lerp(middle, chest with { Y = middle.Y }, 0.5f));

		if (Judged && Player.GetShooter()?.Node.ShownPosition is { } shooter)
			camera.Node.Position = Vector3.Lerp(camera.Node.Position, new(shooter.X * AsideWithShooter, AboveGrass, shooter.Z - BehindShooter), ShareNow(CloserGlide));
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
