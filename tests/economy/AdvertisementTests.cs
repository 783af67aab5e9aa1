using ZT4.Client;

namespace Tests;

public class AdvertisementTests
{
	/// <summary>A network without any advertisement, whose news a test tells.</summary>
	sealed class Network : IAdNetwork
	{
		public event Action<AdEvent>? AdEventReceived;

		public List<AdKind> Loads { get; } = [];

		public void Start(bool consent, bool minor)
		{
		}

		public void Load(AdKind kind) => Loads.Add(kind);

		public bool IsReady(AdKind kind) => true;

		public void Show(AdKind kind, string position)
		{
		}

		public void Tell(AdEventType deed, AdKind kind = AdKind.Rewarded, double revenue = 0) => AdEventReceived!.Invoke(new(deed, kind, Revenue: revenue));
	}

	[Fact]
	public void A_film_pays_when_it_was_seen_to_its_end_and_else_says_why_not()
	{
		using var game = new GameUnderTest("film", sandbox: true);
		game.Register("Pia");
		var (paid, failed) = (0, 0);
		void Watch() => AdsManager.Instance.WatchVideo(VideoPlacement.Lottery, () => paid++, () => failed++);

		Watch();
		game.Picture("film", 2);
		game.PartnerAnswers("films", "Refused");
		game.Until(() => paid == 1, "the film's end");

		// The next one was refused, so for a moment there is none.
		Watch();
		Assert.Equal((1, 1), (paid, failed));
		game.Picture("none", 0.5);
		game.Wait(4);

		Watch();
		game.Wait(1);
		game.Tap("CloseButton");
		game.Wait(1);
		game.Picture("left", 0);
		Assert.Equal((1, 2), (paid, failed));
		Nothing.In(game.Errors);

		// A friend's match begins.
		game.Wait(3);
		Watch();
		game.Wait(1);
		ViewManager.Instance.SwitchView(ViewID.StadiumsView);
		game.Wait(0.2);
		Assert.Equal((3, false), (failed, ViewManager.Instance.IsWindowOpen(WindowID.Win_SystemTip)));

		game.Wait(3);
		Watch();
		game.Wait(1);
		Assert.True(game.Shows("Win_Video(Clone)"));
		game.Network.Disconnect();
		game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.DisconnectView, "the end of the link", 5);
		Assert.False(ViewManager.Instance.IsWindowOpen(WindowID.Win_SystemTip), "It was not he who closed it.");
	}

	[Fact]
	public void A_full_page_comes_once_a_day_after_a_window_and_never_to_who_has_paid()
	{
		using var game = new GameUnderTest("page", sandbox: true);
		game.Register("Pia");
		game.Wait(2);
		Assert.True(Leave(game));
		game.Picture("page", 1);
		Assert.False(game.CanTap("CloseButton"));
		game.Wait(3);
		Assert.Equal(0, Engine.Clock.Scale);
		game.Tap("CloseButton");
		game.Wait(1);
		Assert.Equal(1, Engine.Clock.Scale);
		Assert.False(Leave(game));

		AdsManager.Instance.CheckRecord();
		MessageDispatcher.Instance.DispatchMessage(new Zt4Proto.FirstRechargeMsg { Sucess = true });
		Assert.False(Leave(game));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void What_is_won_while_a_full_page_stands_there_waits_for_its_end()
	{
		using var game = new GameUnderTest("page-gift", sandbox: true);
		game.Register("Pia");
		game.Wait(2);
		Assert.True(Leave(game));
		var chest = ECSIndexHelper.Instance.GetSecondIndex(30101);
		ReceiveRewardHandler.HandleGiftpackageReward([new() { Id = 30101, Count = 1, Content = new() { ChestLvId = chest, Coin = 100 } }]);
		game.Wait(1);
		Assert.False(game.Shows("Win_RecieveGifts(Clone)"));
		// The answer to a key that he has pressed before.
		OpenChestShow.Open((uint)chest, new() { Coin = 100 });
		game.Tap("CloseButton");
		game.Tap("OpenButton");
		game.PassChest();
		game.Tap("OKButton");
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_friendly_that_closes_a_window_begins_without_a_full_page()
	{
		using var game = new GameUnderTest("page-friendly", sandbox: true);
		game.Register("Pia");
		ChatManager.Challenge(ChatType.World, "", 1, false, false);
		game.Until(() => game.CanTap("StartMatch"), "somebody's answer", 120);
		game.Tap("SettingsButton");
		game.Wait(1);
		game.Tap("StartMatch");
		game.Until(() => FrameManager.Instance.InBattle || game.Shows("Win_Video(Clone)"), "the match");
		Assert.False(game.Shows("Win_Video(Clone)"));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_full_page_after_a_match_holds_the_feast_back_until_it_is_closed()
	{
		using var game = new GameUnderTest("page-result", sandbox: true);
		game.RegisterWith(static player => player.Fans = 100);
		AdsManager.Instance.interstitialAdsCfg.LoadCfg(new() { ["fans_limit"] = 0L, ["frequency"] = 1L });
		game.Play(() => game.Shows("Win_Video(Clone)"), "the page", toWin: false);
		game.Wait(10);
		Assert.Equal((true, false, 0), (game.Shows("Win_Video(Clone)"), game.Shows("Win_Lose(Clone)"), Engine.Clock.Scale));
		game.Tap("CloseButton");
		game.Wait(1);
		Assert.Equal((true, false), (game.Shows("Text_Lose"), game.Shows("Win_Lose(Clone)")));
		game.Until(() => game.Shows("Win_Lose(Clone)"), "the result", 20);
		Nothing.In(game.Errors);
	}

	static bool Leave(GameUnderTest game)
	{
		game.Tap("SettingsButton");
		game.Wait(1);
		ViewManager.Instance.CloseWindow(WindowID.Win_Settings);
		game.Wait(1);
		return game.Shows("Win_Video(Clone)");
	}

	[Fact]
	public void A_film_that_does_not_come_is_asked_for_again_after_growing_pauses()
	{
		using var game = new CoreUnderTest();
		Network network = new();
		new AdLoader(network).Start();
		List<double> pauses = [];
		for (var i = 0; i < 4; i++)
		{
			if (i == 3)
				network.Tell(AdEventType.Loaded);
			var (from, loads) = (Engine.Clock.Now, network.Loads.Count);
			network.Tell(AdEventType.Failed);
			while (network.Loads.Count == loads)
				game.Frame();
			pauses.Add(Math.Round(Engine.Clock.Now - from, 1));
		}
		Assert.Equal([1.5, 2.3, 3.4, 1.5], pauses);
	}

	/// <summary>The pause after an earlier failure may end in the middle of a film.</summary>
	[Fact]
	public void A_film_pays_although_the_next_one_fails_to_load_meanwhile()
	{
		using var game = new CoreUnderTest();
		Network network = new();
		AdLoader shelf = new(network);
		shelf.Start();
		List<bool?> seen = [];
		shelf.ShowRewardAd("Lottery", seen.Add);
		foreach (var deed in new[] { AdEventType.Shown, AdEventType.Failed, AdEventType.Earned, AdEventType.Closed })
			network.Tell(deed);
		Assert.Equal([true], seen);

		shelf.ShowRewardAd("Lottery", seen.Add);
		network.Tell(AdEventType.NotShown);
		Assert.Equal([true, null], seen);
	}

	[Theory]
	[InlineData("""{"interstitial_ads":{"enable":false,"fans_limit":5},"enable_winning_streak":false}""", false, 5, false)]
	[InlineData("""{"interstitial_ads":{"enable":"no","fans_limit":-5},"enable_winning_streak":7,"User_arrive_progress_value":[1],"Adltv_OneDay":{"x":2}}""", true, 800, true)]
	[InlineData("""{"interstitial_ads":"junk"}""", true, 800, true)]
	public void Settings_from_afar_count_one_by_one_where_they_make_sense(string told, bool pages, int fans, bool streak)
	{
		using var game = new CoreUnderTest();
		VC_Load.ParseConfigFile("""{"enable_winning_streak":true}""");
		using var settings = System.Text.Json.JsonDocument.Parse(told);
		RemoteSettings.Apply(VC_Load.Map(settings.RootElement));
		var rules = AdsManager.Instance.interstitialAdsCfg;
		Assert.Equal((pages, fans, streak), (rules.enable, rules.fansLimit, ActivityManager.Instance.enableWinningStreak));
	}

	/// <summary>Otherwise the network and the counting service would tell of different films.</summary>
	[Fact]
	public void Every_film_is_counted_at_the_place_at_which_it_is_asked_for()
	{
		var places = typeof(VideoPlacement).GetFields().Where(static f => f.IsStatic).Select(static f => (VideoPlacement)f.GetValue(null)!).Where(static p => p.Position != null);
		Assert.All(places, static p => Assert.Equal(p.Position, AdsManager.Instance.GetAdCodeIdByIndex(p.NetworkIndex)));
	}
}
