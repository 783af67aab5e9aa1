/*
 * Aims shots and dives at points in the world, performs them as mouse input and checks where the
 * ball or the keeper's hands end up. MatchUnderTest.OnScreen turns each target into screen
 * coordinates for the mouse, while the result is measured in the world again. The swipe test runs
 * a complete game through GameUnderTest and starts the match from its menu; the other two begin
 * directly in a match through MatchUnderTest.
 */
using System.Numerics;
using Engine;
using ZT4.Client;

namespace Tests.Match;

/// <summary>Tests mouse input in the complete game, with different screen sizes and frame rates.</summary>
public class MouseInputTests
{
	/// <summary>The tolerance for a hit, in centimetres. This is about half the radius of the ball.</summary>
	const float Tolerance = 9;

	[Theory]
	[InlineData(960, 640, 12, 1u)]
	[InlineData(1280, 720, 60, 3u)]
	[InlineData(1920, 1080, 144, 10u)]
	public void Pauses_before_and_after_a_swipe_do_not_affect_the_shot(int width, int height, int framesPerSecond, uint spot)
	{
		using var game = new GameUnderTest("flick");
		game.Register("Ana");
		// Both ends are set to zero so that skewing can't move the ball away from the aim that
		// Shoot measures against.
		foreach (var end in new[] { "Min", "Max" })
			GameConfigurations.Instance.SetMyGlobalConfig("Global_SkewingAngle" + end, 0f);
		var stadium = game.Server.World.Catalogues.Stadiums[1];
		stadium.KickSpotList[0] = spot;
		stadium.RoundCount = 5;
		game.Tap("MatchButton");
		Screen.SetSize(width, height);

		// The pauses of 0.6 and 0.15 s must not count. With them, the swipe of 0.1 s would last
		// 0.85 s and could not be faster than the second swipe, which takes 0.5 s and only reaches
		// a factor of 0.1 to 0.3.
		Assert.Equal(1, Shoot(new(3000, 280, 220), 0.1), 0.01f);
		Assert.InRange(Shoot(new(3000, -250, 150), 0.5), 0.1f, 0.3f);
		Nothing.In(game.Errors);

		float Shoot(Vector3 aim, double seconds)
		{
			game.Until(() => FrameManager.Instance is { InBattle: true, FrameId: > 60 } && Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING,
				"the player's shot");
			// Only the swipe and the kick run at the tested frame rate. The old frame time is
			// restored afterwards for the flight and the next wait.
			var (ball, normalFrameTime) = (Ball.GetBall()!, game.FrameTime);
			game.FrameTime = 1f / framesPerSecond;
			new MouseSwipe(MatchUnderTest.OnScreen(ball.GetPosition()), MatchUnderTest.OnScreen(aim), seconds)
				{ RestBefore = 0.6, RestAfter = 0.15 }.Perform(game);
			game.Until(() => ball.BallState == BallState.Flying, "the ball to be kicked");
			game.FrameTime = normalFrameTime;

			// The distance along X divided by the speed along X gives the time to the target's
			// plane: 1100 cm at 2200 cm/s are 0.5 s. The position is predicted for that moment, so
			// the test needn't follow the flight.
			Assert.InRange(Vector3.Distance(aim, ball.GetFuturePosition((aim.X - ball.GetPosition().X) / ball.Speed.X)), 0, Tolerance);
			// Without this wait, the next call could still find the round of this shot.
			game.Until(() => !FrameManager.Instance.InBattle, "the end of the round");
			return ball.TouchSpeedFactor;
		}
	}

	[Theory]
	[InlineData(260, 190)]
	[InlineData(-200, 100)]
	public void The_keeper_dives_immediately_to_the_point_that_the_player_clicks(float side, float height)
	{
		using var duel = new MatchUnderTest();
		Vector3 aim = new(3000, side, height);
		duel.FaceShot(aim, milliseconds: 3000);
		duel.Wait(0.5);
		var hands = duel.Me.Node.Tree().Where(n => n.Name.StartsWith("col_hand")).ToArray();

		duel.Tap(aim);
		duel.Until(() => duel.Me.GetPosition().Z > 0, "the jump", seconds: 0.1);
		var mark = World.All<KeeperClickControl>().Single().Node;
		duel.Until(() =>
		{
			// When the keeper moves, the camera follows immediately, but the marker moves one frame later.
			if (mark.Active)
				Assert.InRange(Vector2.Distance(MatchUnderTest.OnScreen(aim), Canvas.Main!.WorldToScreen(mark.Position)), 0, 30);
			return hands.Any(h => (h.GetPosition() - aim).ResetX().Length() < 1.5f * Ball.BallRadius);
		}, "the hands at the target", seconds: 0.8);
	}

	[Fact]
	public void The_shooter_can_swipe_again_after_an_invalid_swipe()
	{
		using var duel = new MatchUnderTest();
		duel.Start();
		duel.WaitForTurn(shooting: true);
		var plane = World.All<Collider>().Single(c => c.Node.Name == "GoalPlane");

		// Without the goal plane, the first swipe is the invalid one. The second swipe is
		// identical, so only the plane makes the difference.
		plane.Enabled = false;
		duel.Shoot(new(3000, 200, 100));
		plane.Enabled = true;
		duel.Shoot(new(3000, 200, 100));

		duel.Until(() => duel.Ball.BallState == BallState.Flying, "the ball to be kicked", seconds: 2);
	}
}
