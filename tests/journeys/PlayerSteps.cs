using ZT4.Client;

namespace Tests;

/// <summary>The steps that every player takes, from his name to the end of a match.</summary>
static class PlayerSteps
{
	public const float GoalLine = 3000;

	/// <summary>Milliseconds before the ball arrives that a keeper should be told to dive.</summary>
	const float DiveTime = 600;

	/// <summary>What leads on from windows that open by themselves.</summary>
	public static readonly string[] Onwards = ["AcceptButton", "GuestLoginButton", "GuideButton", "OpenButton", "ImmediatelyEquipButton", "SkipButton", "Button", "RewardButton", "OKButton", "BackButton", "CloseButton", "EnsureBtn", "ContinueBtn", "JoinConfirmButton", "BackBtn", "ReturnButton"];

	/// <summary>Answers whatever comes up as quickly as it can, until something holds.</summary>
	public static void GoOn(this GameUnderTest game, Func<bool> until, string what) =>
		game.Until(() => until() || game.TapOnwards() && until(), what);

	/// <summary>False when there is nothing to answer.</summary>
	public static bool TapOnwards(this GameUnderTest game)
	{
		if (Onwards.FirstOrDefault(name => game.CanTap(name) && (name != "OpenButton" || !game.LevelNeedsVideo())) is not { } name)
			return game.FollowFinger();
		game.Tap(name);
		return true;
	}

	/// <summary>Taps where a finger that leaves no other choice points. False when there is none.</summary>
	public static bool FollowFinger(this GameUnderTest game)
	{
		if (ViewManager.Instance.TryGetWindow<FingerGuide>() is not { Blocks: true } finger)
			return false;
		game.Touch(GameUnderTest.Middle(finger.Target));
		return true;
	}

	/// <summary>Windows of the hub open one after the other, with a short pause between two.</summary>
	public static void ToHub(this GameUnderTest game)
	{
		do
		{
			game.GoOn(() => game.CanTap("MatchButton"), "the hub");
			// So long it waits with its news.
			game.Wait(2.5);
		}
		while (!game.CanTap("MatchButton"));
	}

	public static void Register(this GameUnderTest game, string name)
	{
		game.SignUp(name);
		game.ToHub();
		// After his first wins the coach would lead him away from the duels.
		Archive.SetPVEGuide(5);
	}

	public static void SignUp(this GameUnderTest game, string name)
	{
		game.GoOn(() => game.CanTap("NameFiled"), "the name window");
		game.Tap("NameFiled");
		game.Type(name);
		game.Tap("EnsureButton");
	}

	/// <summary>Looks for an opponent and plays until something holds: flicks at the corners, dives for the ball.</summary>
	/// <param name="toWin">false: he only watches</param>
	public static void Play(this GameUnderTest game, Func<bool> until, string what, bool toWin = true)
	{
		var random = new Random(3);
		var acted = false;
		game.Tap("MatchButton");
		game.Until(() =>
		{
			if (until())
				return true;
			if (game.Shows("Win_PlayerLevelUpgrade(Clone)"))
				game.CloseLevelUp();
			// A streak's reward can wait.
			if (game.CanTap("ContinueBtn"))
				game.Tap("ContinueBtn");
			if (toWin)
				acted = game.Act(random, acted);
			return false;
		}, what, 900);
	}

	/// <summary>Once in each round: a shot or a dive.</summary>
	/// <returns>whether it has been made</returns>
	public static bool Act(this GameUnderTest game, Random random, bool acted) =>
		FrameManager.Instance.InBattle && (acted || !FrameManager.Instance.Replaying
			&& (Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING ? game.Shoot(random.Next(2) * 2 - 1) : game.Dive()));

	/// <summary>At an upper corner, once he has had a look. False while it is too early.</summary>
	static bool Shoot(this GameUnderTest game, int side)
	{
		if (FrameManager.Instance.FrameId < 75)
			return false;
		game.Swipe(0.2, Duel.OnScreen(Ball.GetBall()!.GetPosition()), Duel.OnScreen(new(GoalLine, side * 270, 190)));
		return true;
	}

	/// <summary>To where the ball will cross the line. False until it is near.</summary>
	public static bool Dive(this GameUnderTest game)
	{
		if (Ball.GetBall() is not { LastShootTime: not null, Speed.X: > 0 } ball)
			return false;
		var left = (GoalLine - ball.GetPosition().X) / ball.Speed.X;
		if (left > DiveTime)
			return false;
		var at = ball.GetPosition() + ball.Speed * left;
		at.Z = MathF.Max(Ball.BallRadius, at.Z - Player.GetShooterConfig<float>("BallGravity") * left * left / 2);
		game.Swipe(0.03, Duel.OnScreen(at), Duel.OnScreen(at));
		return true;
	}

	/// <summary>A new level is celebrated on the way from a match's result. Later chests cost a film.</summary>
	public static void CloseLevelUp(this GameUnderTest game)
	{
		foreach (var name in (ReadOnlySpan<string>)["OpenButton", "ImmediatelyEquipButton", "SkipButton", "Button", "CloseButton"])
			if (game.CanTap(name) && (name != "OpenButton" || !game.LevelNeedsVideo()))
				game.Tap(name);
	}

	static bool LevelNeedsVideo(this GameUnderTest game) => game.Shows("Win_PlayerLevelUpgrade(Clone)") && !PlayerLevelManager.Instance.EnableGuide;

	/// <summary>Presses a way out of a match's result, and passes a new level on it.</summary>
	public static void Leave(this GameUnderTest game, string button = "BackButton")
	{
		game.Tap(button);
		game.Until(() =>
		{
			if (game.Shows("Win_PlayerLevelUpgrade(Clone)"))
				game.CloseLevelUp();
			return ViewManager.Instance.CurrentViewID != ViewID.ResultView;
		}, "the way out of the result");
	}

	/// <summary>Small gifts fly to their purse; the others wait in a window.</summary>
	public static void TakeGifts(this GameUnderTest game)
	{
		game.Until(() => game.Shows("RewardWord(Clone)") || game.CanTap("OKButton"), "the gifts");
		if (game.CanTap("OKButton"))
			game.Tap("OKButton");
		// Before the second stadium better boots are offered at once.
		game.Wait(0.1);
		if (game.Shows("ImmediatelyEquipButton"))
			game.Tap("ImmediatelyEquipButton");
	}

	/// <summary>What he has got, and not seen to its end, comes again in the hub.</summary>
	public static void PassGifts(this GameUnderTest game)
	{
		while (ViewManager.Instance.IsWindowOpen(WindowID.Win_RecieveGifts) || ViewManager.Instance.IsWindowOpen(WindowID.Win_OpenChestShow))
		{
			game.TapOnwards();
			game.Frame();
		}
	}

	/// <summary>Opens a chest and leaves out the show.</summary>
	public static void PassChest(this GameUnderTest game)
	{
		game.Tap("SkipButton");
		game.Until(() =>
		{
			if (game.CanTap("ImmediatelyEquipButton"))
				game.Tap("ImmediatelyEquipButton");
			return game.CanTap("Button");
		}, "all that was in it");
		game.Tap("Button");
	}

	public static bool MatchIsOver(this GameUnderTest game) => game.CanTap("BackButton") && game.Shows("Win_Lose(Clone)");
}
