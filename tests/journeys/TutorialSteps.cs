using System.Numerics;
using ZT4;
using ZT4.Client;

namespace Tests;

/// <summary>Completes the exercises of the tutorial with real swipes.</summary>
static class TutorialSteps
{
	public static bool IsRunning => Game.Instance.GameType == GAME_TYPE.GAME_GUID;

	public static int Exercise => IsRunning ? ViewOperateGuidBase.Round : 0;

	public static bool IsPaused => Application.Instance.ApplicationState == ApplicationState.Pause;

	public static bool CanShoot => Game.Instance.IsBeginner && ViewManager.Instance.CurrentViewID == ViewID.GameView7
		&& Player.GetShooter() is { haveOperateChance: true } && !IKeep;

	static bool IKeep => Game.Instance.GameMode == E_GAME_MODE.EGM_GOALKEEPING;

	/// <summary>Whether the ball has stopped in the air and waits for the player's swipe.</summary>
	public static bool IsBallPaused(this GameUnderTest game) => IsPaused && game.Shows("Hand") && !game.CanTap("GuideButton");

	/// <summary>Follows the instructions of the tutorial until a condition is met. Doesn't skip replays.</summary>
	public static void FollowTutorial(this GameUnderTest game, Func<bool> condition, string expected) => game.Until(() =>
	{
		if (condition())
			return true;
		if (IsRunning && game.CanTap("GuideButton"))
			game.Tap("GuideButton");
		else if (IsRunning ? game.FollowFinger() : game.TapContinueButton())
			return condition();
		else
			game.FollowDemonstration();
		return condition();
	}, expected, 120);

	/// <summary>Copies the demonstrated swipe, or dives for the ball. Returns false if there is nothing to do.</summary>
	public static bool FollowDemonstration(this GameUnderTest game)
	{
		if (CanShoot && game.Find("SlideHint")?.Get<SwipeHint>() is { } hint)
			game.SwipeFromBall(hint.SwipePath);
		else if (game.IsBallPaused())
			game.SwipeToMark(default);
		else
			return Exercise == 7 && !IsPaused && Player.GetKeeper() is { haveOperateChance: true } && game.TryDive();
		return true;
	}

	/// <summary>Swipes from the ball through these points.</summary>
	public static void SwipeFromBall(this GameUnderTest game, params Vector2[] points)
	{
		var ball = MatchUnderTest.OnScreen(Ball.GetBall()!.GetPosition());
		game.Swipe(0.3, [.. points.Select(at => ball + at)]);
	}

	/// <summary>Swipes to the marked point, or to a position next to it.</summary>
	/// <param name="offset">The offset from the marked point, in pixels</param>
	public static void SwipeToMark(this GameUnderTest game, Vector2 offset)
	{
		var aim = GameUnderTest.CenterOf(game.Find("DefaultImage") ?? game.Find("PerfectImage")!);
		game.Swipe(0.2, aim - new Vector2(200, 0), aim + offset);
	}
}
