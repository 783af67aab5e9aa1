/*
 * Plays the shooting practices and the first save with swipes, including a wrong attempt at two of
 * the shots and at the save, to check that the lesson waits for the right one. GoToShot waits for
 * a practice number and a free shot, then Shoot swipes from the ball's position on the screen. All
 * steps share one game and depend on this order, since each continues from the practice that the
 * previous one has reached.
 */
using System.Numerics;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>The first minutes of a newcomer, by real swipes.</summary>
public class LessonTests
{
	/// <summary>
	/// The key is the practice number. The points are pixel offsets from the ball, with y pointing
	/// up, and the first point is the ball itself.
	/// </summary>
	static readonly Dictionary<int, Vector2[]> swipes = new()
	{
		[1] = [default, new(180, 300)],
		[3] = [default, new(10, 200), new(40, 320), new(80, 340), new(120, 310), new(140, 260)],
		[4] = [default, new(150, 90), new(225, 170), new(220, 230), new(175, 270)],
	};

	static int Practice => ViewOperateGuidBase.Round;

	static Vector2 AtBall => Duel.OnScreen(Ball.GetBall()!.GetPosition());

	static bool MayShoot => Player.GetShooter() is { haveOperateChance: true } && ViewManager.Instance.CurrentViewID == ViewID.GameView7;

	[Fact]
	public void Shots_are_taught_one_after_the_other_until_each_succeeds()
	{
		using var game = new GameUnderTest("lesson-shots");
		Arrive(game);

		GoToShot(game, 1);
		game.Picture("first-shot");
		Shoot(game, new Vector2(600, 300));
		// Without this wait, the next GoToShot could return at once, because the practice is still
		// 1 and the shot may not be used up yet.
		game.Until(() => !MayShoot, "the miss");
		GoToShot(game, 1);
		Shoot(game, swipes[1]);

		GoToShot(game, 3);
		game.Picture("second-shot");
		Shoot(game, swipes[1]);
		Assert.True(MayShoot && Ball.GetBall()!.BallState == BallState.Ready, "another swipe than the wanted one shoots nothing");
		Shoot(game, swipes[3]);

		GoToShot(game, 4);
		game.Picture("third-shot");
		Shoot(game, swipes[4]);
		game.GoOn(() => Stands && !game.CanTap("GuideButton") && Ball.GetBall()!.BallState == BallState.Flying, "the ball in mid-air");
		game.Picture("first-save");
		var aim = GameUnderTest.Middle(game.Find("DefaultImage")!);
		// This swipe ends 120 pixels short of the target and must be rejected, whereas the second
		// one ends right on it.
		game.Swipe(0.2, aim - new Vector2(200, 0), aim - new Vector2(120, 0));
		game.Until(() => game.CanTap("GuideButton"), "the word that it was beside");
		Assert.True(Stands);
		game.Tap("GuideButton");
		game.Wait(0.2);
		game.Swipe(0.2, aim - new Vector2(200, 0), aim);
		game.GoOn(() => Practice == 7, "the first save held");

		game.Picture("alone");
		game.GoOn(() => game.Dive(), "the slow ball");
		game.ToHub();
		game.Picture("hub");
		Assert.Equal((GAME_TYPE.GAME_QUICK_START, false), (Game.Instance.GameType, Game.Instance.IsBeginner));
		Assert.Empty(game.Errors);
	}

	static bool Stands => ZT4.Application.Instance.ApplicationState == ZT4.ApplicationState.Pause;


	static void Arrive(GameUnderTest game)
	{
		game.GoOn(() => game.CanTap("NameFiled"), "the name window");
		GameConfigurations.Instance.SetMyGlobalConfig("SkipBeginerTutorial", false);
		game.Tap("NameFiled");
		game.Type("Ana");
		game.Tap("EnsureButton");
	}

	static void GoToShot(GameUnderTest game, int practice)
	{
		game.GoOn(() => Practice == practice && MayShoot, $"practice {practice}");
		game.Wait(0.5);
	}

	static void Shoot(GameUnderTest game, params Vector2[] way)
	{
		// A single point is a target: (600, 300) becomes a straight line from the ball to that
		// offset.
		if (way.Length == 1)
			way = [default, .. way];
		var ball = AtBall;
		game.Swipe(0.3, [.. way.Select(at => ball + at)]);
	}
}
