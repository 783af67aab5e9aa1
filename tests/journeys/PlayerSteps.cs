using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>The steps that every player takes, from the registration to the end of a match.</summary>
static class PlayerSteps
{
	public const float GoalLine = 3000;

	/// <summary>How long before the arrival of the ball the keeper dives, in milliseconds.</summary>
	const float DiveTime = 600;

	/// <summary>The buttons that close or continue the windows that open automatically.</summary>
	public static readonly string[] ContinueButtons =
	[
		"AcceptButton", "GuestLoginButton", "GuideButton", "OpenButton", "ImmediatelyEquipButton", "SkipButton", "Button", "RewardButton",
		"OKButton", "BackButton", "CloseButton", "EnsureBtn", "ContinueBtn", "JoinConfirmButton", "BackBtn", "ReturnButton",
	];

	/// <summary>Closes all windows and hints as quickly as possible, until a condition is met.</summary>
	public static void ContinueUntil(this GameUnderTest game, Func<bool> condition, string expected) =>
		game.Until(() => condition() || game.TapContinueButton() && condition(), expected);

	/// <summary>
	/// Clicks on a button that closes or continues the current window, or on the target of a tutorial finger. Returns false if there is
	/// neither.
	/// </summary>
	public static bool TapContinueButton(this GameUnderTest game)
	{
		if (game.CanTap("alertBtn") && game.Find("message")?.Get<Text>()?.Value == TextManager.Instance["TXT_Game_ServerRestarted"])
		{
			game.Tap("alertBtn");
			return true;
		}
		if (ContinueButtons.FirstOrDefault(name => game.CanTap(name) && (name != "OpenButton" || !game.LevelNeedsVideo())) is not { } name)
			return game.FollowFinger();
		game.Tap(name);
		return true;
	}

	/// <summary>If a tutorial finger blocks the screen, clicks on its target. Otherwise returns false.</summary>
	public static bool FollowFinger(this GameUnderTest game)
	{
		if (ViewManager.Instance.TryGetWindow<FingerGuide>() is not { BlocksClicks: true } finger)
			return false;
		game.Touch(GameUnderTest.CenterOf(finger.Target));
		return true;
	}

	/// <summary>Returns to the hub and closes its windows, which open one after the other.</summary>
	public static void ToHub(this GameUnderTest game)
	{
		do
		{
			game.ContinueUntil(() => game.CanTap("MatchButton"), "the hub");
			// Wait until the hub can open its next window.
			game.Wait(2.5);
		}
		while (!game.CanTap("MatchButton"));
	}

	public static void Register(this GameUnderTest game, string name)
	{
		game.EnterName(name);
		game.ToHub();
		// Skip the career's tutorial. It would start after the first wins and lead the player away from online matches.
		Archive.SetPVEGuide(5);
	}

	public static void EnterName(this GameUnderTest game, string name)
	{
		game.ContinueUntil(() => game.CanTap("NameFiled"), "the name window");
		game.Tap("NameFiled");
		game.Type(name);
		game.Tap("EnsureButton");
	}

	/// <summary>Searches for an opponent and plays until a condition is met.</summary>
	/// <param name="toWin">Whether the player shoots and dives. If false, they only watch</param>
	public static void PlayUntil(this GameUnderTest game, Func<bool> condition, string expected, bool toWin = true)
	{
		var random = new Random(3);
		var hasActed = false;
		game.Tap("MatchButton");
		game.Until(() =>
		{
			if (condition())
				return true;
			if (game.Shows("Win_PlayerLevelUpgrade(Clone)"))
				game.CloseLevelUp();
			// The reward for a winning streak can wait, and a new stadium is announced before the first match there.
			foreach (var button in (ReadOnlySpan<string>)["ContinueBtn", "RewardButton"])
				if (game.CanTap(button))
					game.Tap(button);
			if (toWin)
				hasActed = game.ShootOrDive(random, hasActed);
			return false;
		}, expected, 900);
	}

	/// <summary>Shoots or dives once per round.</summary>
	/// <returns>Whether the player has already done so in this round</returns>
	public static bool ShootOrDive(this GameUnderTest game, Random random, bool hasActed) =>
		FrameManager.Instance.InBattle && (hasActed || !FrameManager.Instance.Replaying
			&& (Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING ? game.TryShoot(random.Next(2) * 2 - 1) : game.TryDive()));

	/// <summary>Shoots at an upper corner. Returns false in the first moments of a round, when it's too early.</summary>
	static bool TryShoot(this GameUnderTest game, int side)
	{
		if (FrameManager.Instance.FrameId < 75)
			return false;
		game.Swipe(0.2, MatchUnderTest.OnScreen(Ball.GetBall()!.GetPosition()), MatchUnderTest.OnScreen(new(GoalLine, side * 270, 190)));
		return true;
	}

	/// <summary>Dives to the point where the ball will cross the goal line. Returns false until the ball is close enough.</summary>
	public static bool TryDive(this GameUnderTest game)
	{
		if (Ball.GetBall() is not { LastShootTime: not null, Speed.X: > 0 } ball)
			return false;
		var timeLeft = (GoalLine - ball.GetPosition().X) / ball.Speed.X;
		if (timeLeft > DiveTime)
			return false;
		var target = ball.GetPosition() + ball.Speed * timeLeft;
		target.Z = MathF.Max(Ball.BallRadius, target.Z - Player.GetShooterConfig<float>("BallGravity") * timeLeft * timeLeft / 2);
		game.Swipe(0.03, MatchUnderTest.OnScreen(target), MatchUnderTest.OnScreen(target));
		return true;
	}

	/// <summary>Closes the window that celebrates a new level. Opens the chest for the level first, unless this requires a video.</summary>
	public static void CloseLevelUp(this GameUnderTest game)
	{
		foreach (var name in (ReadOnlySpan<string>)["OpenButton", "ImmediatelyEquipButton", "SkipButton", "Button", "CloseButton"])
			if (game.CanTap(name) && (name != "OpenButton" || !game.LevelNeedsVideo()))
				game.Tap(name);
	}

	static bool LevelNeedsVideo(this GameUnderTest game) => game.Shows("Win_PlayerLevelUpgrade(Clone)") && !PlayerLevelManager.Instance.EnableGuide;

	/// <summary>Leaves the result of a match, and closes the window that celebrates a new level.</summary>
	public static void LeaveResult(this GameUnderTest game, string button = "BackButton")
	{
		game.Tap(button);
		game.Until(() =>
		{
			if (game.Shows("Win_PlayerLevelUpgrade(Clone)"))
				game.CloseLevelUp();
			return ViewManager.Instance.CurrentViewID != ViewID.ResultView;
		}, "the end of the result view");
	}

	/// <summary>Accepts gifts. Small ones are added automatically, and others appear in a window.</summary>
	public static void TakeGifts(this GameUnderTest game)
	{
		game.Until(() => game.Shows("RewardWord(Clone)") || game.CanTap("OKButton"), "the gifts");
		if (game.CanTap("OKButton"))
			game.Tap("OKButton");
		// Until the player unlocks the second stadium, the game immediately offers to equip better items.
		game.Wait(0.1);
		if (game.Shows("ImmediatelyEquipButton"))
			game.Tap("ImmediatelyEquipButton");
	}

	/// <summary>Closes the windows in the hub that show gifts again, because the player hasn't seen all of them yet.</summary>
	public static void CloseGiftWindows(this GameUnderTest game)
	{
		while (ViewManager.Instance.IsWindowOpen(WindowID.Win_RecieveGifts) || ViewManager.Instance.IsWindowOpen(WindowID.Win_OpenChestShow))
		{
			game.TapContinueButton();
			game.Frame();
		}
	}

	/// <summary>Opens a chest and skips its animation.</summary>
	public static void OpenChest(this GameUnderTest game)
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
