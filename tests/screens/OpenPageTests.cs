using Engine;
using Server;
using Zt4Proto;
using ZT4.Client;
using static Tests.WardrobeFixture;
using Player = Server.Player;
using World = Server.World;

namespace Tests;

/// <summary>Tests that an open page always shows the same as if it were opened again.</summary>
public sealed class OpenPageTests : IDisposable
{
	const uint FirstJersey = 60200, DaysOfSpecialNumber = 10052;

	readonly GameUnderTest game = new("open-pages") { FrameTime = 0.1f };

	static ServerClock TestClock => (ServerClock)Clock.Provider;

	public void Dispose() => game.Dispose();

	/// <param name="Prepare">Changes the player's data on the server before the page opens</param>
	/// <param name="Change">Changes the data while the page is open</param>
	/// <param name="EndingDay">The weekday that ends while the page is open, or null to keep the time</param>
	sealed record ServerEvent(Action<World, Player> Prepare, Action<World, Session> Change, DayOfWeek? EndingDay = null);

	/// <summary>
	/// How long offers, items and the day last after their preparation on the server, in seconds. The page must open within this time.
	/// </summary>
	const int SecondsUntilChange = 8;

	static readonly Dictionary<string, ServerEvent> events = new()
	{
		["a new day begins"] = new(UseUpDailyLimits, Nothing, DayOfWeek.Tuesday),
		["a new week begins"] = new(UseUpDailyLimits, Nothing, DayOfWeek.Sunday),
		["items and offers expire"] = new(ExpireSoon, Nothing),
		["the player receives items"] = new(Nothing, GiveItems),
		["the club gets new members"] = new(Nothing, GrowClub),
		["the club changes"] = new(ReplacePresident, ChangeClub),
	};

	/// <summary>How many differences are reported per page.</summary>
	const int MaxReported = 6;

	public static TheoryData<string> EventNames => [.. events.Keys];

	[Theory]
	[MemberData(nameof(EventNames))]
	public void An_open_page_updates_when_its_data_changes(string change)
	{
		RegisterPlayer();
		List<string> faults = [];
		foreach (var page in Pages.All)
			for (int tab = 0, tabs = 1; tab < tabs; tab++)
			{
				PrepareAndReconnect(events[change]);
				game.OpenPage(page, tab);
				tabs = Pages.TabCount;
				if (Pages.Find(page) == null)
					faults.Add($"{page} doesn't open");
				OnServer(events[change].Change);
				game.Wait(SecondsUntilChange);
				// A page may close automatically when the offer or item on it has expired.
				if (game.TakeSnapshots(page) is { } keptOpen)
					faults.AddRange(CompareWithReopenedPage(keptOpen, page, tab).Take(MaxReported).Select(d => $"{page}, tab {tab}: {d}"));
			}
		Tests.Nothing.In(faults);
		Tests.Nothing.In(game.UnexpectedErrors);
	}

	/// <summary>After a reconnect, no page may show old data or the data of another player.</summary>
	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void No_page_shows_outdated_data_after_a_reconnect(bool switchesAccount)
	{
		game.Register("Bea");
		var (code, startTime) = (AccountTests.CopyCode(game), TestClock.GetUtcNow());
		SavedSettings.Clear();
		game.Restart();
		RegisterPlayer();
		TakeAllSnapshots();
		if (switchesAccount)
		{
			game.Tap("SettingsButton");
			game.Tap("AccountManagerButton");
			game.Tap("EnterCodeButton");
			game.Tap("cancelButton");
			AccountTests.EnterCode(game, code);
			game.Network.Disconnect();
		}
		else
			PrepareAndReconnect(events["items and offers expire"]);
		game.Wait(2 * SecondsUntilChange);
		game.ToHub();
		var keptOpen = TakeAllSnapshots();
		game.Restart();
		game.ToHub();
		var reopened = TakeAllSnapshots();
		Tests.Nothing.In(keptOpen.Keys.Where(page => keptOpen[page] == null != (reopened[page] == null)));
		Tests.Nothing.In(keptOpen.Keys
			.Where(page => keptOpen[page] != null)
			.SelectMany(page => PageSnapshot.Differences(keptOpen[page]!, reopened[page]!).Take(MaxReported).Select(d => $"{page}: {d}")));

		Dictionary<string, List<PageSnapshot>?> TakeAllSnapshots()
		{
			TestClock.Set(startTime);
			Dictionary<string, List<PageSnapshot>?> snapshots = [];
			foreach (var page in Pages.All)
			{
				game.OpenPage(page, 0);
				snapshots[page] = game.TakeSnapshots(page);
			}
			ViewManager.Instance.SwitchView(ViewID.MainView);
			return snapshots;
		}
	}

	List<string> CompareWithReopenedPage(List<PageSnapshot> keptOpen, string page, int tab)
	{
		for (var wait = 0; ; wait = SecondsUntilChange)
		{
			game.OpenPage(page, tab);
			// Pages with rotating content need the same time to reach the same state.
			game.Wait(wait);
			if (game.TakeSnapshots(page) is not { } reopened)
				return [];
			var differences = PageSnapshot.Differences(keptOpen, reopened);
			if (differences.Count == 0 || wait > 0)
				return differences;
		}
	}

	void RegisterPlayer()
	{
		game.RegisterWithEverything();
		EquipManager.Instance.PrintNumber(FirstJersey, GreenSeven);
		OnServer(static (world, me) =>
		{
			(me.Player.Fans, me.Player.MaxFans, me.Player.Stadium, me.Player.StadiumShown) = (5000, 5000, 4, 4);
			world.Gifts.Give(me.Player, [new(DaysOfSpecialNumber, 200)], "test");
			var (symbol, background) = (world.Clubs.All.First().Flag1, world.Clubs.All.First().Flag2);
			world.Clubs.CreateClub(me.Player, new()
			{
				ClubName = "Paper Boats",
				ClubDesc = "Light, fast.",
				Flag1 = symbol,
				Flag1Color = "FFFFFFFF",
				Flag2 = background,
				Flag2Color = "FFFFFFFF",
			});
			me.Player.ClubState = (int)ClubState.HaveClub;
		});
	}

	void OnServer(Action<World, Session> change)
	{
		game.OnServer(change);
		game.Wait(0.5);
	}

	/// <summary>Prepares the player's data on the server and reconnects, so that the client receives all of it.</summary>
	void PrepareAndReconnect(ServerEvent serverEvent)
	{
		ViewManager.Instance.SwitchView(ViewID.MainView);
		if (serverEvent.EndingDay is { } endingDay)
		{
			var midnight = TestClock.GetUtcNow().Date.AddDays(2);
			while (midnight.AddDays(-1).DayOfWeek != endingDay)
				midnight = midnight.AddDays(1);
			TestClock.Set(new(midnight.AddSeconds(-SecondsUntilChange), TimeSpan.Zero));
		}
		game.OnServer((world, me) =>
		{
			me.Player.Mails.Clear();
			serverEvent.Prepare(world, me.Player);
		});
		game.Network.Disconnect();
		game.Until(static () => ViewManager.Instance.CurrentViewID != ViewID.MainView, "the disconnect");
		game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.MainView, "the hub");
		game.Wait(0.5);
	}

	static void Nothing(World world, object player)
	{
	}

	/// <summary>Uses up everything that is limited per day, such as free rewards and videos.</summary>
	static void UseUpDailyLimits(World world, Player player)
	{
		var today = world.DailyCounters(player);
		ReadOnlySpan<string> keys =
			["gem wheel", "wheel video", "task changed", "league chest", "career energy", "career continues", "login award"];
		foreach (var key in keys)
			today[key] = 1;
		for (var i = 0; i < 10; i++)
			(today[$"daily {i}"], today[$"daily {i} taken"], today[$"ad {i}"], today[$"free chest {i}"]) = (100, 1, 1, 1);
	}

	/// <summary>Makes the player's temporary items and bonuses expire soon.</summary>
	static void ExpireSoon(World world, Player player)
	{
		var (end, wardrobe) = (world.Now + SecondsUntilChange, player.Wardrobe);
		wardrobe.WornParts.Clear();
		wardrobe.WornParts.Add(KnightHelmet);
		wardrobe.Parts[KnightHelmet].EndTime = end;
		var special = wardrobe.Numbers.Values.First(n => world.Catalogues.Wear.Numbers[n.NumberId].Special);
		special.ExpireTime = (ulong)end;
		wardrobe.Kits[SecondJersey].NumberId = special.NumberId;
		(player.Streak.Count, player.Streak.IsCompleted, player.Streak.NextAt, player.Streak.MedalUntil) = (5, true, end, end);
		(player.Tasks.Slots[1].Task, player.Tasks.Slots[1].NextAt) = (0, end);
		(player.UsedInvites, player.InvitesFullAt) = (3, end);
		(player.Shop.StartPackUntil, player.Bonus.AttributesUntil) = (end, end);
	}

	/// <summary>Gives the player an item of each kind, except for league points, which are only won in matches.</summary>
	static void GiveItems(World world, Session me)
	{
		var itemIndex = (int)(world.Now / 10);
		var gifts = world.Catalogues.Items.Message.Indexes.GroupBy(static i => i.IndexType)
			.Where(static kind => kind.Key != ECSIndexes.Types.IndexType.LeagueIntegral)
			.Select(kind => new Grant(kind.ElementAt(itemIndex % kind.Count()).GlobalId, 3));
		world.Gifts.Give(me.Player, gifts, "test");
		world.Mailbox.Post(me.Player, MailKind.MatchReward, [new(Wallet.CoinItem, 700)]);
	}

	static Player FindRobotWithoutClub(World world, Club club)
	{
		var ids = Enumerable.Range(1, world.Robots.Count).Select(static i => (uint)i);
		return world.Robots.Find(ids.First(id => world.Clubs.HasNoClub(id) && Clubs.Member(club, id) == null && !Clubs.HasApplied(club, id)))!;
	}

	static void GrowClub(World world, Session me)
	{
		var club = world.Clubs.Of(me.Player)!;
		world.Clubs.Join(club, FindRobotWithoutClub(world, club));
		world.Clubs.AddApplication(club, FindRobotWithoutClub(world, club));
	}

	/// <summary>Makes another member the club's president.</summary>
	static void ReplacePresident(World world, Player player)
	{
		var club = world.Clubs.Of(player)!;
		while (club.Members.Count < 4)
			world.Clubs.Join(club, FindRobotWithoutClub(world, club));
		foreach (var member in club.Members)
			member.Job = member == club.Members[1] ? ClubJobPos.Cdr : ClubJobPos.NormalMember;
	}

	static void ChangeClub(World world, Session me)
	{
		var club = world.Clubs.Of(me.Player)!;
		var president = world.Robots.Find(club.Members[1].Player)!;
		world.Clubs.GiveJob(club, president, club.Members[2], ClubJobPos.ViceCdr);
		world.Clubs.Leave(club, world.Robots.Find(club.Members[3].Player)!, ClubState.NoClub,
			new ExitClubMsg { Succeeded = true, UserId = club.Members[3].Player });
		(club.Notice, club.JoinFans) = ($"Since {world.Now} all is new.", club.JoinFans + 100);
		world.Clubs.SendToMembers(club, new ClubChangeBaseSetMsg
		{
			Succeeded = true,
			NoticeBoard = new() { NoticeBoard = club.Notice },
			JoinSwitch = new() { JoinSwitch = club.Join, JoinCondition = club.JoinFans },
		});
		world.Clubs.AddChatLine(club, new() { Name = president.Nickname, MessageContent = "Hear, hear!", SendTime = world.Now });
	}
}
