using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>The steps that every player takes, from his name to the end of a match.</summary>
static class Road
{
	/// <summary>What leads on from windows that open by themselves.</summary>
	static readonly string[] onwards = ["AcceptButton", "GuestLoginButton", "GuideButton", "OpenButton", "SkipButton", "Button", "RewardButton", "OKButton", "BackButton", "CloseButton", "EnsureBtn", "ContinueBtn"];

	/// <summary>Answers whatever comes up as quickly as it can, until something holds.</summary>
	public static void GoOn(this GameUnderTest game, Func<bool> until, string what) =>
		game.Until(() => until() || game.TapOnwards() && until(), what);

	/// <summary>False when there is nothing to answer.</summary>
	public static bool TapOnwards(this GameUnderTest game)
	{
		if (onwards.FirstOrDefault(game.CanTap) is not { } name)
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
			game.Wait(1.5);
		}
		while (!game.CanTap("MatchButton"));
	}

	public static void Register(this GameUnderTest game, string name)
	{
		game.GoOn(() => game.CanTap("NameFiled"), "the name window");
		game.Tap("NameFiled");
		game.Type(name);
		game.Tap("EnsureButton");
		game.ToHub();
	}

	/// <summary>Looks for an opponent and plays until something holds: flicks at the corners, dives to either side.</summary>
	public static void Play(this GameUnderTest game, Func<bool> until, string what, bool toWin = true)
	{
		var random = new Random(3);
		game.Tap("MatchButton");
		game.Until(() =>
		{
			if (until())
				return true;
			if (game.Shows("Win_PlayerLevelUpgrade(Clone)"))
				game.PassNewLevel();
			var round = FrameManager.Instance;
			if (!round.InBattle || Game.Instance.GameType == GAME_TYPE.GAME_REPLAY || round.FrameId is not (>= 75 and < 78))
				return false;
			var side = random.Next(2) * 2 - 1;
			if (Game.Instance.GameMode != E_GAME_MODE.EGM_SHOOTING)
				game.Swipe(0.2, new(640, 300), new(640 + side * 200, 420));
			else if (toWin)
				game.Swipe(0.25, new(597, 86), new(640 + side * 130, 400));
			return until();
		}, what, 900);
	}

	/// <summary>A new level is announced over the match's result, the first time with a word to the player.</summary>
	static void PassNewLevel(this GameUnderTest game)
	{
		foreach (var name in (ReadOnlySpan<string>)["GuideButton", "OpenButton", "SkipButton", "Button", "CloseButton"])
			if (game.CanTap(name))
				game.Tap(name);
	}

	/// <summary>Opens a chest and leaves out the show.</summary>
	public static void PassChest(this GameUnderTest game)
	{
		game.Tap("SkipButton");
		game.Tap("Button");
	}

	public static bool MatchIsOver(this GameUnderTest game) => game.CanTap("BackButton") && game.Shows("Win_Lose(Clone)");
}
