using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>Plays the first matches of a new player who follows all hints, until the coach has explained everything.</summary>
public sealed class FirstSessionTests : IDisposable
{
	/// <summary>The maximum number of matches until the last hint. There is at most one hint between two matches.</summary>
	const int MaxMatches = 20;

	/// <summary>
	/// How long the simulated player waits for a hint before continuing without one, in seconds. They wait longer in the hub.
	/// </summary>
	const double HubDelay = 6, HintDelay = 1.5;

	static readonly string[] promptButtons = ["GuideButton", "CollectGiftAdsButton"];

	/// <summary>Windows that open automatically between two matches.</summary>
	static readonly string[] automaticWindows =
	[
		WindowID.Win_PlayerLevelUpgrade, WindowID.Win_StadiumUpdate, WindowID.Win_DailyLogin, WindowID.Win_GetNewJersey,
		WindowID.Win_StreakReward, WindowID.Win_WinningStreak, WindowID.Win_LeagueReward, WindowID.Win_IapPack, WindowID.Win_ActivityDLG,
	];

	readonly GameUnderTest game = new("evening", hasTutorial: true);
	readonly List<string> shownTexts = [], tutorialLevels = [];
	readonly HashSet<string> interruptions = [];
	readonly Random random = new(5);
	int playedMatches;
	double lastHintTime;
	bool hasActed;

	public void Dispose() => game.Dispose();

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void A_new_player_sees_each_tutorial_hint_exactly_once(bool skipsHints)
	{
		game.Drawing += RecordHint;
		game.EnterName("Ana");
		game.FollowTutorial(() => !TutorialSteps.IsRunning && game.CanTap("MatchButton"), "the hub");
		shownTexts.Clear();
		// Mark the career's tutorial as completed, because this test only covers online matches.
		Archive.SetPVEGuide(5);
		lastHintTime = game.Now;
		game.Until(() => IsTutorialOver && game.CanTap("MatchButton") && game.Now - lastHintTime > HubDelay || TakeNextStep(skipsHints),
			"the last lesson", 4000);

		Assert.Equal(shownTexts.Distinct(), shownTexts);
		Assert.Contains((string)TextManager.Instance[Texts.FirstFanLetter], shownTexts);
		Nothing.In(game.Errors);
	}

	/// <summary>Whether the coach has explained everything.</summary>
	static bool IsTutorialOver => Archive.GetGuidLevel() is GuidLevel.None or GuidLevel.Over && Archive.GetClubHaveGuided();

	static UIWindowBase[] OpenHints =>
		[.. new UIWindowBase?[] { View<PromptBox>(), View<PromptStrip>(), View<FingerGuide>(), View<TutorialGuide>() }.OfType<UIWindowBase>()];

	static T? View<T>() where T : UIWindowBase => ViewManager.Instance.TryGetWindow<T>();

	void RecordHint()
	{
		if (tutorialLevels.Count == 0 || !tutorialLevels[^1].StartsWith($"{Archive.GetGuidLevel()} "))
			tutorialLevels.Add($"{Archive.GetGuidLevel()} in match {playedMatches + 1}");
		var openHints = OpenHints;
		Assert.True(openHints.Length < 2, $"Two hints at the same time: {string.Join(", ", openHints.Select(v => v.Node.Name))}");
		interruptions.UnionWith(automaticWindows.Where(ViewManager.Instance.IsWindowOpen));
		if (openHints.Length > 0 && ViewManager.Instance.CurrentViewID == ViewID.MainView)
			interruptions.Add("the coach");
		Assert.True(interruptions.Count < 2, $"After match {playedMatches}: {string.Join(", ", interruptions)}");
		if (openHints.Length == 0)
			return;
		lastHintTime = game.Now;
		if (openHints[0].Node.TryFind("TipText")?.Get<Text>()?.DisplayedText is { Length: > 0 } words
			&& (shownTexts.Count == 0 || shownTexts[^1] != words))
		{
			shownTexts.Add(words);
			game.SaveScreenshot($"{shownTexts.Count}", 0);
		}
	}

	/// <summary>
	/// Reacts to the current situation like a new player. Always returns false, so that it can be combined with a condition.
	/// </summary>
	bool TakeNextStep(bool skipsHints)
	{
		hasActed &= FrameManager.Instance.InBattle;
		if (FrameManager.Instance.InBattle && OpenHints.Length == 0)
		{
			hasActed = game.ShootOrDive(random, hasActed);
			lastHintTime = game.Now;
		}
		else if (game.MatchIsOver())
		{
			interruptions.Clear();
			Assert.True(++playedMatches < MaxMatches, $"{string.Join(", ", tutorialLevels)}\n{string.Join(" / ", shownTexts)}");
			// Give the player enough fans for the first fan letter, even if they have lost the match.
			if (playedMatches == 1)
				game.Server.World.RunRequest("test", () =>
				{
					var me = game.Server.World.Online.Values.Single();
					me.Player.Fans = Math.Max(60, me.Player.Fans);
					game.Server.World.FanLetters.Deliver(me);
				});
			game.Tap("BackButton");
		}
		else if (skipsHints && game.CanTap("SkipGuideButton"))
			game.Tap("SkipGuideButton");
		else if (promptButtons.FirstOrDefault(game.CanTap) is { } promptButton)
			game.Tap(promptButton);
		else if (View<FingerGuide>() is { } finger)
			game.Touch(GameUnderTest.CenterOf(finger.Target));
		else if (View<PromptStrip>() != null)
			game.Touch(new(640, 400));
		else if (ViewManager.Instance.CurrentViewID == ViewID.MainView && game.CanTap("MatchButton"))
		{
			if (game.Now - lastHintTime < HubDelay)
				return false;
			game.Tap("MatchButton");
		}
		else if (game.Now - lastHintTime < HintDelay)
			return false;
		// Leave the skill page. Otherwise, TapContinueButton would keep clicking an empty skill slot, whose button only leads to the list
		// of skills.
		else if (ViewManager.Instance.CurrentViewID == ViewID.SkillView && game.CanTap("BackButton"))
			game.Tap("BackButton");
		else if (game.Shows("Win_PlayerLevelUpgrade(Clone)"))
			game.CloseLevelUp();
		else
			game.TapContinueButton();
		lastHintTime = game.Now;
		return false;
	}
}
