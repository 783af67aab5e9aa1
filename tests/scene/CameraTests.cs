/*
 * Checks that the match, keeper and replay cameras keep the important things in view: the ball
 * and, where it matters, the goal. Each test creates the surroundings it needs, a whole match, a
 * pitch or just the scenes, and disposes of them at its end. Sees is the common measure: it
 * projects a world point and tests whether it lands on the screen.
 */
using System.Numerics;
using Engine;
using ZT4.Client;
using static ZT4.Client.CameraManager;

namespace Tests;

public sealed class CameraTests
{
	/// <summary>
	/// A point behind the camera can still get screen coordinates within the window, so its depth
	/// must be positive, too.
	/// </summary>
	static bool Sees(Camera camera, Vector3 point) =>
		camera.WorldToScreen(point) is { Z: > 0 } at && at.X > 0 && at.X < Screen.Width && at.Y > 0 && at.Y < Screen.Height;

	/// <summary>Whether the current match camera shows the ball.</summary>
	static bool SeesBall(MatchUnderTest duel) => Sees(CameraManager.Instance!.CurrentCamera!, duel.Ball.Node.Position);

	[Fact]
	public void The_ball_stays_visible_to_both_the_shooter_and_the_keeper()
	{
		using var duel = new MatchUnderTest();
		duel.Start();
		foreach (var aim in new Vector3[] { new(3000, 330, 250), new(3000, -330, 20) })
		{
			duel.Until(() => duel.IShoot && duel.Shows(ViewID.GameView7), "my turn");
			duel.Wait(2);
			duel.Shoot(aim);
			AssertBallStaysVisible(duel);
			// The second call follows the opponent's shot, which the local player sees as keeper.
			AssertBallStaysVisible(duel);
		}
	}

	[Fact]
	public void A_high_shot_over_the_crossbar_stays_visible_on_the_keepers_screen()
	{
		using var duel = new MatchUnderTest();
		duel.FaceShot(new(3000, 40, 420), milliseconds: 1700);
		var highest = 0f;
		duel.Until(() =>
		{
			Assert.True(SeesBall(duel), $"the ball isn't visible at {duel.Ball.GetPosition()}");
			highest = MathF.Max(highest, duel.Ball.GetPosition().Z);
			return duel.Ball.BallResult != BallResult.Unknow;
		}, "the result of the shot");
		// Makes sure that the ball really flew high; a low shot would stay visible without testing
		// anything.
		Assert.True(highest > 500, $"no lob: {highest}");
	}

	[Fact]
	public void The_keepers_camera_shows_the_goal_and_the_ball_from_every_kick_spot()
	{
		using var pitch = new Pitch();
		Game.Instance.SetGameMode(E_GAME_MODE.EGM_GOALKEEPING);
		var (cameras, keeper) = (CameraManager.Instance!, pitch.Opponent.Node.Position);
		var camera = cameras.KeeperCamera!;
		foreach (var spot in Enumerable.Range(1, 10).Select(static i => Enum.Parse<Dummys.DummyType>("DummyBall" + i)))
		{
			pitch.Ball.DummyType = spot;
			pitch.Ball.ResetBallState();
			cameras.ResetCameraState(CameraType.KeeperCamera);
			var (cameraPosition, ball) = (camera.Node.Position, pitch.Ball.Node.Position);
			// Finds where the line from camera to ball crosses the keeper's depth. With the camera
			// at Z 10, the keeper at 8 and the ball at 0, the factor is (8 - 10) / (0 - 10) = 0.2,
			// a fifth of the way to the ball.
			var sightPoint = Vector3.Lerp(cameraPosition, ball, (keeper.Z - cameraPosition.Z) / (ball.Z - cameraPosition.Z));
			Assert.True(MathF.Abs(sightPoint.X - keeper.X) > 0.6f, $"the keeper hides the ball on {spot}");
			var goalBounds = Goal.GetGoal()!.GoalBounds;
			// The two goal points are opposite corners in the same plane, bottom on one side and
			// top on the other, so the whole frame between them is in view.
			foreach (var point in new[] { ball, goalBounds.Min, goalBounds.Max with { Z = goalBounds.Min.Z } })
				Assert.True(Sees(camera, point), $"{point} isn't visible from {spot}");
		}
	}

	static void AssertBallStaysVisible(MatchUnderTest duel)
	{
		duel.Until(() => duel.Ball.BallState == BallState.Flying, "a shot");
		duel.Until(() =>
		{
			// After a wide shot by the robot, the ball may lie next to the goal, outside the view.
			var at = duel.Ball.GetPosition();
			Assert.True(SeesBall(duel) || at.X > 2950 && MathF.Abs(at.Y) > 400,
				$"{CameraManager.Instance!.CurrentCamera!.Node.Name} lost the ball at {at}");
			return duel.Ball.BallResult != BallResult.Unknow;
		}, "the result of the shot");
		duel.Until(() => duel.Ball.BallState == BallState.Ready, "the next round", 40);
	}

	[Fact]
	public void Replay_cameras_show_both_the_ball_and_the_goal()
	{
		using var scene = new SceneUnderTest();
		var (cameras, ball, goalBounds) = (CameraManager.Instance!, Ball.GetBall()!, Goal.GetGoal()!.GoalBounds);
		HashSet<string> fromFirstSpot = [];
		for (var spot = 1; spot <= 10; spot++)
			for (var i = 0; i < 30; i++)
			{
				// The choice of replay camera can differ from call to call, so each spot is tried
				// 30 times. The names collected for the first spot must be exactly the two
				// expected at the end.
				Game.Instance.SetKickSpot(spot);
				cameras.ShowReplayCamera();
				var camera = cameras.ReplayCamera!;
				Assert.True(camera.Active);
				if (spot == 1)
					fromFirstSpot.Add(camera.Node.Name);
				var kickPosition = World.Find("DummyBall" + spot)!.GetPosition();
				// On the kick spot, high in the air, over the bar, past the posts, and in a corner of the net
				Vector3[] ballPositions =
				[
					kickPosition, new(2500, -200, 330), new(3000, 0, 420), new(3000, 560, 100), new(3000, -560, 20), new(3220, 340, 20),
				];
				foreach (var at in ballPositions)
				{
					ball.SetPosition(at);
					// The camera only reacts to the moved ball in this update, so it must come
					// after SetPosition and before the checks.
					cameras.OnRenderUpdate();
					foreach (var point in new[] { ball.Node.Position, goalBounds.Min, goalBounds.Max with { Z = goalBounds.Min.Z } })
						Assert.True(Sees(camera, point), $"{camera.Node.Name} doesn't show {point} of spot {spot} with the ball at {at}");
				}
				cameras.StopReplayCamera();
			}
		Assert.Equal([nameof(CameraType.ReplayCamera2), nameof(CameraType.ReplayCamera4)], fromFirstSpot.Order());
	}
}
