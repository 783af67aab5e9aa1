/*
 * Tests when ads appear, what they block and when a video earns its reward. Most tests play a
 * whole GameUnderTest in sandbox mode, tap through its windows and recognise an ad by the window
 * Win_Video(Clone). The tests of AdLoader need only a CoreUnderTest and a SimulatedAdNetwork,
 * whose events they raise in an order of their choice. The last two tests compare remote settings
 * and placement names with the data of AdsManager.
 */
using ZT4.Client;

namespace Tests;

public class AdvertisementTests
{
	/// <summary>A fake ad network. Tests trigger its events.</summary>
	sealed class SimulatedAdNetwork : IAdNetwork
	{
		public event Action<AdEvent>? AdEventReceived;

		public List<AdKind> Loads { get; } = [];

		public void Start(bool consent, bool minor)
		{
		}

		public void Load(AdKind kind) => Loads.Add(kind);

		/// <summary>
		/// Reports every kind of ad as ready, even after a Failed event, so the tests control the
		/// loader through events alone.
		/// </summary>
		public bool IsReady(AdKind kind) => true;

		public void Show(AdKind kind, string position)
		{
		}

		/// <summary>
		/// Throws if nothing listens to the event, so an AdLoader must be attached to the network
		/// before a test raises anything.
		/// </summary>
		public void Raise(AdEventType type, AdKind kind = AdKind.Rewarded, double revenue = 0) =>
			AdEventReceived!.Invoke(new(type, kind, Revenue: revenue));
	}

	[Fact]
	public void Players_only_get_rewards_for_videos_that_they_watch_to_the_end()
	{
		using var game = new GameUnderTest("film", sandbox: true);
		game.Register("Pia");
		var (rewardCount, failureCount) = (0, 0);
		void Watch() => AdsManager.Instance.WatchVideo(VideoPlacement.Lottery, () => rewardCount++, () => failureCount++);

		Watch();
		game.SaveScreenshot("film", 2);
		// The answer has to change while the first video is still playing, so that it affects the
		// request for the next video and not the current one.
		game.SetPartnerAnswer("ads", "Refused");
		game.Until(() => rewardCount == 1, "the end of the video");

		// The simulated ad service has refused to load the next video, so no video is available for a moment.
		Watch();
		// No frame runs between the call and this check, so the failure callback must be invoked
		// before WatchVideo returns.
		Assert.Equal((1, 1), (rewardCount, failureCount));
		game.SaveScreenshot("none", 0.5);
		game.Wait(4);

		Watch();
		game.Wait(1);
		game.Tap("CloseButton");
		game.Wait(1);
		game.SaveScreenshot("left", 0);
		// Closing the video early counts as a failure: the rewards stay at 1 and the failures rise
		// from 1 to 2.
		Assert.Equal((1, 2), (rewardCount, failureCount));
		Nothing.In(game.Errors);

		// Opening another view closes the video, for example when a match starts.
		game.Wait(3);
		Watch();
		game.Wait(1);
		ViewManager.Instance.SwitchView(ViewID.StadiumsView);
		game.Wait(0.2);
		Assert.Equal((3, false), (failureCount, ViewManager.Instance.IsWindowOpen(WindowID.Win_SystemTip)));

		game.Wait(3);
		Watch();
		game.Wait(1);
		Assert.True(game.Shows("Win_Video(Clone)"));
		game.Network.Disconnect();
		game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.DisconnectView, "the disconnect", 5);
		Assert.False(ViewManager.Instance.IsWindowOpen(WindowID.Win_SystemTip),
			"The player didn't close the video themselves, so there must be no message.");
	}

	[Fact]
	public void Full_screen_ads_appear_once_a_day_and_never_after_a_purchase()
	{
		using var game = new GameUnderTest("page", sandbox: true);
		game.Register("Pia");
		game.Wait(2);
		Assert.True(ClosingSettingsShowsAd(game));
		game.SaveScreenshot("page", 1);
		// The ad can't be closed at first. The button is only expected to work after the following
		// wait.
		Assert.False(game.CanTap("CloseButton"));
		game.Wait(3);
		// The game stands still behind the ad. Closing the ad must set the scale back to 1, or the
		// game would stay frozen.
		Assert.Equal(0, Engine.Clock.Scale);
		game.Tap("CloseButton");
		game.Wait(1);
		Assert.Equal(1, Engine.Clock.Scale);
		// The settings are closed a second time on the same day, so no ad may follow.
		Assert.False(ClosingSettingsShowsAd(game));

		AdsManager.Instance.CheckRecord();
		// The message is dispatched inside the client, so the test needs no real purchase on the
		// server.
		MessageDispatcher.Instance.DispatchMessage(new Zt4Proto.FirstRechargeMsg { Sucess = true });
		Assert.False(ClosingSettingsShowsAd(game));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Rewards_are_shown_after_a_full_screen_ad_has_closed()
	{
		using var game = new GameUnderTest("page-gift", sandbox: true);
		game.Register("Pia");
		game.Wait(2);
		Assert.True(ClosingSettingsShowsAd(game));
		var chest = ECSIndexHelper.Instance.GetSecondIndex(30101);
		// The handler is called directly while the ad covers the screen. The gift window must be
		// held back until the ad has closed.
		ReceiveRewardHandler.HandleGiftpackageReward([new() { Id = 30101, Count = 1, Content = new() { ChestLvId = chest, Coin = 100 } }]);
		game.Wait(1);
		Assert.False(game.Shows("Win_RecieveGifts(Clone)"));
		// If the player requested a chest before the ad, the chest opens behind the ad.
		OpenChestShow.Open((uint)chest, new() { Coin = 100 });
		game.Tap("CloseButton");
		game.Tap("OpenButton");
		game.OpenChest();
		game.Tap("OKButton");
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Starting_a_friendly_match_while_the_settings_are_open_does_not_show_an_ad()
	{
		using var game = new GameUnderTest("page-friendly", sandbox: true);
		game.Register("Pia");
		ChatManager.Challenge(ChatType.World, "", 1, false, false);
		game.Until(() => game.CanTap("StartMatch"), "an opponent", 120);
		game.Tap("SettingsButton");
		game.Wait(1);
		game.Tap("StartMatch");
		// Waiting for either outcome makes an unwanted ad fail at the next assertion, instead of
		// running into a timeout.
		game.Until(() => FrameManager.Instance.InBattle || game.Shows("Win_Video(Clone)"), "the match");
		Assert.False(game.Shows("Win_Video(Clone)"));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_match_result_appears_after_a_full_screen_ad_is_closed()
	{
		using var game = new GameUnderTest("page-result", sandbox: true);
		game.RegisterWith(static player => player.Fans = 100);
		// With these settings, a single match is enough for an ad, and the player's 100 fans are
		// above the limit of 0.
		AdsManager.Instance.interstitialAdsCfg.LoadCfg(new() { ["fans_limit"] = 0L, ["frequency"] = 1L });
		game.PlayUntil(() => game.Shows("Win_Video(Clone)"), "the ad", toWin: false);
		game.Wait(10);
		// Even after ten seconds, the result must still be waiting behind the ad, because the
		// clock is stopped.
		Assert.Equal((true, false, 0), (game.Shows("Win_Video(Clone)"), game.Shows("Win_Lose(Clone)"), Engine.Clock.Scale));
		game.Tap("CloseButton");
		game.Wait(1);
		// After the ad, the text about the defeat comes first, and the window with the result
		// follows later.
		Assert.Equal((true, false), (game.Shows("Text_Lose"), game.Shows("Win_Lose(Clone)")));
		game.Until(() => game.Shows("Win_Lose(Clone)"), "the result", 20);
		Nothing.In(game.Errors);
	}

	/// <summary>
	/// Opens the settings with their button, closes them through the ViewManager and checks a
	/// second later whether an ad covers the screen. If the result is true, the ad is still open
	/// and the caller has to deal with it.
	/// </summary>
	static bool ClosingSettingsShowsAd(GameUnderTest game)
	{
		game.Tap("SettingsButton");
		game.Wait(1);
		ViewManager.Instance.CloseWindow(WindowID.Win_Settings);
		game.Wait(1);
		return game.Shows("Win_Video(Clone)");
	}

	[Fact]
	public void Failed_video_downloads_are_retried_at_increasing_intervals()
	{
		using var game = new CoreUnderTest();
		SimulatedAdNetwork network = new();
		new AdLoader(network).Start();
		List<double> pauses = [];
		for (var i = 0; i < 4; i++)
		{
			// A successful load before the fourth failure must reset the interval, which is why
			// the last expected pause is 1.5 again.
			if (i == 3)
				network.Raise(AdEventType.Loaded);
			// Both values are taken before the event is raised, so that a load which the loader
			// requests immediately is counted too.
			var (failureTime, loadCount) = (Engine.Clock.Now, network.Loads.Count);
			network.Raise(AdEventType.Failed);
			while (network.Loads.Count == loadCount)
				game.Frame();
			pauses.Add(Math.Round(Engine.Clock.Now - failureTime, 1));
		}
		// Each pause is about one and a half times as long as the one before. The values are
		// rounded because a new load is only noticed at the end of a frame.
		Assert.Equal([1.5, 2.3, 3.4, 1.5], pauses);
	}

	/// <summary>After a failed download, the game may load the next video while another one is playing.</summary>
	[Fact]
	public void Watching_a_video_is_rewarded_even_if_the_next_video_fails_to_load()
	{
		using var game = new CoreUnderTest();
		SimulatedAdNetwork network = new();
		AdLoader adLoader = new(network);
		adLoader.Start();
		List<VideoResult> results = [];
		adLoader.ShowRewardAd("Lottery", results.Add);
		// The Failed event belongs to the next video but has the same kind as the one that is
		// playing. The loader must not end the current video because of it, and must report
		// exactly one result.
		foreach (var type in new[] { AdEventType.Shown, AdEventType.Failed, AdEventType.Earned, AdEventType.Closed })
			network.Raise(type);
		Assert.Equal([VideoResult.Completed], results);

		adLoader.ShowRewardAd("Lottery", results.Add);
		// An ad that never appeared sends no Closed event here, so NotShown alone must deliver the
		// result.
		network.Raise(AdEventType.NotShown);
		Assert.Equal([VideoResult.Completed, VideoResult.NotShown], results);
	}

	/// <summary>
	/// The first case has only valid values, and all of them are applied. In the others, values
	/// with a wrong type, such as "no" or 7, and the negative limit are ignored, so the limit stays
	/// at 800 and both switches stay on.
	/// </summary>
	[Theory]
	[InlineData("""{"interstitial_ads":{"enable":false,"fans_limit":5},"enable_winning_streak":false}""", false, 5, false)]
	[InlineData("""{"interstitial_ads":{"enable":"no","fans_limit":-5},"enable_winning_streak":7}""", true, 800, true)]
	[InlineData("""{"User_arrive_progress_value":[1],"Adltv_OneDay":{"x":2}}""", true, 800, true)]
	[InlineData("""{"interstitial_ads":"junk"}""", true, 800, true)]
	public void Invalid_ad_settings_from_the_web_are_ignored_without_affecting_valid_ones(
		string settingsJson, bool areAdsEnabled, int minFans, bool isStreakEnabled)
	{
		using var game = new CoreUnderTest();
		VC_Load.ParseConfigFile("""{"enable_winning_streak":true}""");
		using var settings = System.Text.Json.JsonDocument.Parse(settingsJson);
		RemoteSettings.Apply(VC_Load.ToDictionary(settings.RootElement));
		var rules = AdsManager.Instance.interstitialAdsCfg;
		Assert.Equal((areAdsEnabled, minFans, isStreakEnabled),
			(rules.enable, rules.fansLimit, ActivityManager.Instance.enableWinningStreak));
	}

	/// <summary>Otherwise, the statistics of the ad network and of analytics couldn't be compared.</summary>
	[Fact]
	public void The_ad_network_and_analytics_use_the_same_name_for_each_video_placement()
	{
		// Reflection finds the placements, so a new public static field is checked without a
		// change to this test. Placements without a position are left out.
		var placements = typeof(VideoPlacement).GetFields().Where(static f => f.IsStatic)
			.Select(static f => (VideoPlacement)f.GetValue(null)!).Where(static p => p.Position != null);
		Assert.All(placements, static p => Assert.Equal(p.Position, AdsManager.Instance.GetAdCodeIdByIndex(p.NetworkIndex)));
	}
}
