using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>A new player who only follows the coach, from their name to the coach's last lesson.</summary>
public sealed class FirstEvening : IDisposable
{
	/// <summary>The coach needs fewer: there is one lesson between two matches, and some give way to a new level or stadium.</summary>
	const int MostMatches = 20;

	/// <summary>Seconds without a word after which he goes on by himself, in the hub and elsewhere.</summary>
	const double Quiet = 6, Patience = 1.5;

	static readonly string[] Asked = ["GuideButton", "CollectGiftAdsButton"];

	/// <summary>Windows that open without being asked for between two matches.</summary>
	static readonly string[] news =
	[
		WindowID.Win_PlayerLevelUpgrade, WindowID.Win_StadiumUpdate, WindowID.Win_DailyLogin, WindowID.Win_GetNewJersey,
		WindowID.Win_StreakReward, WindowID.Win_WinningStreak, WindowID.Win_LeagueReward, WindowID.Win_IapPack, WindowID.Win_ActivityDLG,
	];

	readonly GameUnderTest game = new("evening", lesson: true);
	readonly List<string> said = [], levels = [];
	readonly HashSet<string> interruptions = [];
	readonly Random random = new(5);
	int played;
	double spokenAt;
	bool acted;

	public void Dispose() => game.Dispose();

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void Each_thing_is_told_once_and_alone(bool skips)
	{
		game.Drawing += Listen;
		game.SignUp("Ana");
		game.Learn(() => !Classroom.Runs && game.CanTap("MatchButton"), "the hub");
		said.Clear();
		// The career has a guide of its own, and other matches.
		Archive.SetPVEGuide(5);
		spokenAt = game.Now;
		game.Until(() => IsAlone && game.CanTap("MatchButton") && game.Now - spokenAt > Quiet || Step(skips), "the last lesson", 4000);

		Assert.Equal(said.Distinct(), said);
		Assert.Contains((string)TextManager.Instance[Texts.FirstFanLetter], said);
		Nothing.In(game.Errors);
	}

	/// <summary>Whether the coach has nothing left to say.</summary>
	static bool IsAlone => Archive.GetGuidLevel() is GuidLevel.None or GuidLevel.Over && Archive.GetClubHaveGuided();

	static UIWindowBase[] Voices => [.. new UIWindowBase?[] { View<PromptBox>(), View<PromptStrip>(), View<FingerGuide>(), View<TutorialGuide>() }.OfType<UIWindowBase>()];

	static T? View<T>() where T : UIWindowBase => ViewManager.Instance.TryGetWindow<T>();

	void Listen()
	{
		if (levels.Count == 0 || !levels[^1].StartsWith($"{Archive.GetGuidLevel()} "))
			levels.Add($"{Archive.GetGuidLevel()} in match {played + 1}");
		var voices = Voices;
		Assert.True(voices.Length < 2, $"At once: {string.Join(", ", voices.Select(v => v.Node.Name))}");
		interruptions.UnionWith(news.Where(ViewManager.Instance.IsWindowOpen));
		if (voices.Length > 0 && ViewManager.Instance.CurrentViewID == ViewID.MainView)
			interruptions.Add("the coach");
		Assert.True(interruptions.Count < 2, $"After match {played}: {string.Join(", ", interruptions)}");
		if (voices.Length == 0)
			return;
		spokenAt = game.Now;
		if (voices[0].Node.TryFind("TipText")?.Get<Text>()?.Shown is { Length: > 0 } words && (said.Count == 0 || said[^1] != words))
		{
			said.Add(words);
			game.Picture($"{said.Count}", 0);
		}
	}

	/// <summary>One thing at a time. Never finds an end by itself.</summary>
	bool Step(bool skips)
	{
		acted &= FrameManager.Instance.InBattle;
		if (FrameManager.Instance.InBattle && Voices.Length == 0)
		{
			acted = game.Act(random, acted);
			spokenAt = game.Now;
		}
		else if (game.MatchIsOver())
		{
			interruptions.Clear();
			Assert.True(++played < MostMatches, $"{string.Join(", ", levels)}\n{string.Join(" / ", said)}");
			// Luck must not decide when the first fan writes.
			if (played == 1)
				game.Server.World.Do("test", () =>
				{
					var me = game.Server.World.Online.Values.Single();
					me.Player.Fans = Math.Max(60, me.Player.Fans);
					game.Server.World.FanLetters.Deliver(me);
				});
			game.Tap("BackButton");
		}
		else if (skips && game.CanTap("SkipGuideButton"))
			game.Tap("SkipGuideButton");
		else if (Asked.FirstOrDefault(game.CanTap) is { } asked)
			game.Tap(asked);
		else if (View<FingerGuide>() is { } finger)
			game.Touch(GameUnderTest.Middle(finger.Target));
		else if (View<PromptStrip>() != null)
			game.Touch(new(640, 400));
		else if (ViewManager.Instance.CurrentViewID == ViewID.MainView && game.CanTap("MatchButton"))
		{
			if (game.Now - spokenAt < Quiet)
				return false;
			game.Tap("MatchButton");
		}
		else if (game.Now - spokenAt < Patience)
			return false;
		// An empty slot in the skill list has a button that only leads back to the list.
		else if (ViewManager.Instance.CurrentViewID == ViewID.SkillView && game.CanTap("BackButton"))
			game.Tap("BackButton");
		else if (game.Shows("Win_PlayerLevelUpgrade(Clone)"))
			game.PassNewLevel();
		else
			game.TapOnwards();
		spokenAt = game.Now;
		return false;
	}
}
