using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>A newcomer who only does what he is told, from his name to his seventh match.</summary>
public sealed class FirstEvening : IDisposable
{
	const int Matches = 7;

	/// <summary>Seconds without a word after which he goes on by himself, in the hub and elsewhere.</summary>
	const double Quiet = 6, Patience = 1.5;

	static readonly string[] Asked = ["GuideButton", "CollectGiftAdsButton"];

	readonly GameUnderTest game = new("evening", lesson: true);
	readonly List<string> said = [], levels = [];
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
		game.Until(() => played == Matches && game.CanTap("MatchButton") && game.Now - spokenAt > Quiet || Step(skips), $"{Matches} matches", 2500);

		Assert.Equal(said.Distinct(), said);
		Assert.Contains((string)TextManager.Instance[Texts.FirstFanLetter], said);
		Nothing.In(game.Errors);
		if (!skips)
			Assert.True(IsAlone, $"{string.Join(", ", levels)}\n{string.Join(" / ", said)}");
	}

	/// <summary>Nobody leads him any more. Who wins all his matches has heard of the clubs too, and with them everything.</summary>
	static bool IsAlone => Archive.GetGuidLevel() is GuidLevel.None or GuidLevel.Over;

	static UIWindowBase[] Voices => [.. new UIWindowBase?[] { View<PromptBox>(), View<PromptStrip>(), View<FingerGuide>(), View<TutorialGuide>() }.OfType<UIWindowBase>()];

	static T? View<T>() where T : UIWindowBase => ViewManager.Instance.TryGetWindow<T>();

	void Listen()
	{
		if (levels.Count == 0 || !levels[^1].StartsWith($"{Archive.GetGuidLevel()} "))
			levels.Add($"{Archive.GetGuidLevel()} in match {played + 1}");
		var voices = Voices;
		Assert.True(voices.Length < 2, $"At once: {string.Join(", ", voices.Select(v => v.Node.Name))}");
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
			// Luck must not decide when the first fan writes.
			if (++played == 1)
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
		else if (game.Shows("Win_PlayerLevelUpgrade(Clone)"))
			game.PassNewLevel();
		else
			game.TapOnwards();
		spokenAt = game.Now;
		return false;
	}
}
