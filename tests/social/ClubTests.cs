/*
 * Plays the club features as a player would, tapping named buttons in a running client, and reads
 * the results from the client's data, its open views and the texts on screen. GameUnderTest also
 * exposes the server, so tests can change a club there through RunRequest or OnServer and watch
 * how the client reacts. Taps and server changes take effect with a delay, which is why steps are
 * separated by Until, for a condition, or Wait, for a fixed time. OpenClubList and CreateClub
 * bring a fresh player to the starting point of a test, and many tests end by checking that the
 * game has recorded no errors.
 */
using Engine;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

/// <summary>
/// xUnit creates an instance of this class for each test, so the constructor and Dispose enclose a
/// single test and no field carries over to the next one.
/// </summary>
public sealed class ClubTests : IDisposable
{
	readonly GameUnderTest game = new("clubs");

	/// <summary>
	/// Looks up the singleton on each use, so a test that restarts the game doesn't keep an
	/// instance from before the restart.
	/// </summary>
	static DataCenter Data => DataCenter.Instance;

	public ClubTests()
	{
		// Founding a club costs diamonds, so the player starts with enough of them for CreateClub.
		game.RegisterWith(static player =>
		{
			(player.Coins, player.Diamonds) = (24800, 640);
			player.Fans = player.MaxFans = 5000;
			player.Stadium = player.StadiumShown = 4;
		});
		Archive.SetGuidLevel(GuidLevel.Over);
	}

	public void Dispose() => game.Dispose();

	/// <summary>
	/// Needs the hub on screen and a player without a club. For a member, the same button leads to
	/// ViewID.ClubView and the wait for the list would not be fulfilled.
	/// </summary>
	void OpenClubList()
	{
		game.Tap("ClubButton");
		game.Until(() => ViewManager.Instance.CurrentViewID == ViewID.JoinClubView, "the list of clubs");
		game.Wait(0.5);
	}

	/// <summary>
	/// A missing node, a node without a Text and a null text all give "". A wait for an empty text
	/// therefore also ends when the node itself disappears, while a comparison with a real text
	/// simply fails.
	/// </summary>
	string TextOf(string name) => game.Find(name)?.Get<Text>()?.DisplayedText ?? "";

	/// <summary>
	/// Returns right after the form is submitted, without waiting for the server's answer. The
	/// caller continues with GreatButton if the name is free, or with the hint window if it's
	/// taken.
	/// </summary>
	void CreateClub(string name)
	{
		OpenClubList();
		// The first tap on this button opens the form; the tap at the end of the method, on a
		// button with the same name, submits it.
		game.Tap("CreateClubButton");
		game.Wait(0.5);
		game.Tap("ClubNameInputField");
		game.Type(name);
		game.Tap("DescribeInputField");
		// The test that manages a club expects exactly this text to return after it has emptied
		// the field, so the two literals must stay equal.
		game.Type("Light, fast, slightly creased.");
		game.Tap("ConfirmButton");
		// Pairs each row of the picker with the emblem layer it must change: Signs with Flag1 and
		// Grounds with Flag2. Both rows have a child called "Right", so the arrow is searched for
		// within its row and not in the whole scene.
		foreach (var (row, part) in new[] { ("Signs", "Flag1"), ("Grounds", "Flag2") })
		{
			var emblem = game.Find("Emblem")!.Get<Image>(part)!;
			// The component stays the same and only its sprite changes, so the old sprite has to
			// be remembered before the touch.
			var before = emblem.Sprite;
			game.Touch(GameUnderTest.CenterOf(game.Find(row)!.FindChildRecursive("Right")!));
			Assert.NotEqual(before, emblem.Sprite);
		}
		game.SaveScreenshot("create");
		game.Tap("CreateClubButton");
	}

	[Fact]
	public void A_club_page_that_loads_late_does_not_open_after_the_player_has_returned_to_the_hub()
	{
		const uint ClubId = 3;
		// There is no wait between this call and the switch to the hub, so the page is still
		// loading when the player leaves. The second that follows gives the late answer time to
		// arrive, and a window count of 0 then rules out the page as well as a leftover loading
		// indicator.
		ClubHelper.Open(ClubId);
		ViewManager.Instance.SwitchView(ViewID.MainView);
		game.Wait(1);
		Assert.Equal(0, ViewManager.Instance.windowsCount);

		// Opening the same club again shows that the abandoned attempt doesn't block a later one.
		ClubHelper.Open(ClubId);
		game.Until(() => game.Shows("Win_OtherClubPart(Clone)"), "the club's page");
		Assert.False(ViewManager.Instance.IsWindowOpen(WindowID.Win_CircleLoading));
	}

	[Fact]
	public void A_player_can_join_a_club_and_leave_it()
	{
		// Add returns false for an id that is already in the set, so a club that is repeated on
		// one page or on a later page fails the test.
		HashSet<uint> seenClubs = [];
		OpenClubList();
		game.SaveScreenshot("list");
		// Each round checks the current page before it asks for the next. After three rounds a
		// fourth page is on screen, which isn't checked for repeats but supplies the club to join.
		for (var page = 0; page < 3; page++)
		{
			Assert.All(Data.Login.nextCanJoinClubsMsg!.Clubs, c => Assert.True(seenClubs.Add(c.ClubId)));
			game.Tap("RefreshButton");
			game.Wait(0.5);
		}
		// Card1 has to show the first entry of the list, because the name stored here is compared
		// with the club that the player ends up in.
		var club = Data.Login.nextCanJoinClubsMsg!.Clubs[0].ClubName;
		game.Tap("Card1");
		game.Until(() => game.Shows("Win_OtherClubPart(Clone)"), "the club's page");
		game.SaveScreenshot("page");
		// Whether the page offers joining or applying depends on the club. Both ways must end in
		// the welcome window, and the limit of 120 leaves time for an application to be accepted.
		var button = game.CanTap("JoinButton") ? "JoinButton" : "ApplyButton";
		game.Tap(button);
		game.Until(() => ViewManager.Instance.IsWindowOpen(WindowID.Win_CreatClubSuccess), "the welcome window", 120);
		// The expected bonus comes from the server's settings, so a different award doesn't
		// require a change here.
		Assert.Equal((club, $"+{game.Server.World.Settings.Int("ClubConfigMsg", "first_join_club_coin_award")}"),
			(Data.Login.myClubDataMsg!.Club.ClubName, TextOf("BonusText")));
		game.SaveScreenshot("welcome");
		game.Tap("GreatButton");
		game.SaveScreenshot("home", 2);

		game.ToHub();
		// The welcome window belongs to the first visit only, so opening the club a second time
		// must not bring it back.
		game.Tap("ClubButton");
		game.Wait(1);
		Assert.False(ViewManager.Instance.IsWindowOpen(WindowID.Win_CreatClubSuccess));
		game.OpenTab(1);
		// Puts a message into the club chat, so that there is something to clear when the player
		// leaves. Without it, the checks for an empty chat below would prove little.
		ChatManager.Challenge(ChatType.Club, "Who dares?", rounds: 3, wind: false, skills: false);
		game.SaveScreenshot("chat");
		game.OpenTab(2);
		game.SaveScreenshot("leave");
		game.Tap("ExitButton");
		game.Tap("confirmBtn");
		game.Until(() => game.CanTap("ClubButton"), "the hub");
		game.Until(() => TextOf("NewMessageText").Length == 0, "the club's message to disappear");
		Assert.Empty(ChatManager.Instance.GetAllMsg(ChatType.Club));
		// Reaching the list again confirms that the client no longer treats the player as a
		// member.
		OpenClubList();
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Applying_to_a_club_shows_no_error_unless_the_server_refuses_the_application()
	{
		OpenClubList();
		// Clubs that are open to everyone show a different text on the same button.
		Node? ApplyButton() =>
			game.FindClickables()
				.Find(static n => n.Name == "ApplyButton" && n.Get<Button>()!.Label!.DisplayedText == TextManager.Instance[Texts.ApplyToClub]);
		// The listed clubs vary, so up to ten pages are searched. ApplyButton() runs again after
		// each refresh, since a node found earlier may no longer show the same club.
		for (var page = 0; page < 10 && ApplyButton() == null; page++)
		{
			game.Tap("RefreshButton");
			game.Wait(0.5);
		}
		game.Touch(GameUnderTest.CenterOf(ApplyButton()!));
		game.Until(() => game.Shows("AppliedButton"), "the application", 5);
		game.Wait(0.5);
		Assert.False(ViewManager.Instance.IsWindowOpen(WindowID.Win_Hint));

		// If the server refuses an application to a club, its response may name neither the club nor the player.
		Game.Instance.ReciveMessage(new JoinClubMsg());
		game.Wait(0.5);
		// The empty message went straight into the client, bypassing the server. The hint that had
		// to be absent after a normal application must now be there.
		Assert.Equal(TextManager.Instance[Texts.ClubNotJoined].ToString(), TextOf("HintText"));
	}

	[Fact]
	public void The_hub_shows_club_messages_until_the_club_is_dissolved()
	{
		CreateClub("Paper Boats");
		game.Tap("GreatButton");
		game.ToHub();
		Server.World world = game.Server.World;
		Assert.True(world.RunRequest("test", () => world.Clubs.AddChatLine(world.Clubs.Of(world.Players[Data.MyId])!,
			new() { Name = "Bob", MessageContent = "Hi!", SendTime = world.Now })));
		// The hub puts " : " between sender and content, so the name "Bob" and the content "Hi!"
		// become "Bob : Hi!".
		game.Until(() => TextOf("NewMessageText") == "Bob : Hi!", "the member's message");

		// The club is dissolved while the player is disconnected.
		game.Network.Disconnect();
		// The connection has to be gone before the club is dissolved; otherwise the client could
		// hear of it at once, and the test would not cover learning about it after reconnecting.
		game.Wait(0.1);
		Assert.True(world.RunRequest("test", () => world.Clubs.Dissolve(world.Clubs.Of(world.Players[Data.MyId])!)));
		game.Wait(5);
		game.ToHub();
		// Accepts any other text as well as none, since only the dissolved club's message must be
		// gone.
		Assert.NotEqual("Bob : Hi!", TextOf("NewMessageText"));
	}

	[Fact]
	public void The_club_card_previews_changes_that_the_president_has_not_saved_yet()
	{
		CreateClub("Paper Boats");
		game.Tap("GreatButton");
		game.OpenTab(2);
		// The clone preserves the saved emblem, so the comparison below holds even if the client's
		// own record changes in the meantime.
		var (card, savedClub) = (Canvas.Main!.Node.GetBelow<VC_ClubInfoHeader>()!.Node, Data.Login.myClubDataMsg!.Club.Clone());
		game.Touch(GameUnderTest.CenterOf(game.Find("Signs")!.FindChildRecursive("Right")!));
		game.Tap("CloseButton");
		game.SaveScreenshot("choosing");
		// The sprite's name is built from the emblem's value: a saved Flag1 of 3 would appear as
		// "UI/ClubIcons/3". A different name means that the card already shows the new choice.
		Assert.NotEqual("UI/ClubIcons/" + savedClub.Flag1, card.Get<Image>("Flag1")!.Sprite!.Name);
		// The node called ClubMemberAward holds the text that says whether the club accepts
		// members.
		Assert.Equal(TextManager.Instance[Texts.ClubIsClosed].ToString(), card.Get<Text>("ClubMemberAward")!.DisplayedText);
	}

	[Fact]
	public void A_club_member_can_accept_a_challenge_in_the_club_chat()
	{
		OpenClubList();
		// Joins directly from the list, without opening the club's page first.
		game.Tap("JoinButton");
		game.Tap("GreatButton");
		game.ToHub();
		game.Tap("ChatButton");
		// After a challenge in the world chat, the player can immediately post another one in the club chat.
		foreach (var channel in new[] { "GlobalChat", "ClubChat" })
		{
			game.Tap(channel);
			game.Tap("Vs");
			game.Tap("SureButton");
			game.Wait(1);
		}
		game.Until(() => game.CanTap("StartMatch"), "an opponent from the club", 60);
		game.SaveScreenshot("challenge", 1);
		game.Tap("StartMatch");
		// Seeing the match view isn't enough: the match must also count as an invitation, which
		// distinguishes it from an ordinary one.
		game.Until(() => Game.Instance.IsInviteFight && game.Shows("GameView7"), "the match");
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Club_news_that_arrives_during_a_match_is_shown_afterwards()
	{
		const uint ClubId = 12;
		Server.World world = game.Server.World;
		Server.Player Me() => world.Players[Data.MyId];
		var view = "";
		// Plays one match and runs the action on the server at the first check that finds the
		// battle in progress. The condition is evaluated repeatedly, so the done flag keeps the
		// action from running again; it's set before the action and the wait. The match is over
		// when the result view appears.
		void RunDuringMatch(Action serverAction)
		{
			var done = false;
			game.PlayUntil(() =>
			{
				if (!done && FrameManager.Instance.InBattle)
				{
					done = true;
					view = ViewManager.Instance.CurrentViewID;
					Assert.True(world.RunRequest("test", serverAction));
					game.Wait(0.3);
					// The news has had 0.3 to arrive and must neither change the view nor open a
					// window while the battle continues.
					Assert.Equal((view, 0), (ViewManager.Instance.CurrentViewID, ViewManager.Instance.windowsCount));
				}
				return ViewManager.Instance.CurrentViewID == ViewID.ResultView;
			}, "the end of the match", toWin: false);
		}

		RunDuringMatch(() => world.Clubs.Join(world.Clubs.Find(ClubId)!, Me()));
		game.ToHub();
		Assert.True(game.Shows("ClubNotificationTip"));
		game.Tap("ClubButton");
		game.Until(() => ViewManager.Instance.IsWindowOpen(WindowID.Win_CreatClubSuccess), "the welcome window");
		game.Tap("GreatButton");
		game.ToHub();
		// Visiting the club counts as having seen the news, so the dot must be gone before the new
		// role can bring it back.
		Assert.False(game.Shows("ClubNotificationTip"));
		Assert.True(world.RunRequest("test", () => world.Clubs.SendToMembers(world.Clubs.Find(ClubId)!,
			new ClubChangeJobPos { Succeeded = true, UserId = Data.MyId, JobPos = ClubJobPos.ViceCdr })));
		game.Until(() => game.Shows("ClubNotificationTip"), "the notification dot for the new role");

		RunDuringMatch(() => world.Clubs.Dissolve(world.Clubs.Find(ClubId)!));
		game.ToHub();
		// The hub has just announced a new player level, so the news about the club appears after the next match.
		Data.ReciveMessage(new StartGameMsg());
		// Together with the message above, entering the main view again replaces playing a whole
		// match.
		ViewManager.Instance.SwitchView(ViewID.MainView);
		game.Until(() => ViewManager.Instance.IsWindowOpen(WindowID.Win_Hint), "the news");
		game.Wait(0.5);
		// The news must appear on top of the hub, without taking the player to another view.
		Assert.Equal((ViewID.MainView, TextManager.Instance[Texts.ClubDissolved]),
			(ViewManager.Instance.CurrentViewID, TextOf("HintText")));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_club_page_updates_when_the_player_gets_a_new_role_or_is_removed_from_the_club()
	{
		// Looks up the player's club anew for each change, so it can only be used while the player
		// belongs to one. The removal from the club therefore has to be the last change.
		void OnServer(Action<Server.World, Server.Player, Server.Club> change) =>
			game.OnServer((world, me) => change(world, me.Player, world.Clubs.Of(me.Player)!));

		OpenClubList();
		game.Tap("JoinButton");
		game.Tap("GreatButton");
		// An ordinary member sees three tabs. The president gets a fourth, with index 3, for the
		// applications.
		Assert.Equal(3, World.All<TabPageController>().Single().TabButtons.Count);
		OnServer(static (world, me, club) =>
		{
			// Changing the role on the server doesn't inform the client; it learns of it from the
			// club data sent on the next line.
			Server.Clubs.Member(club, me.Id)!.Job = ClubJobPos.Cdr;
			world.Online[me.Id].Send(world.Clubs.OwnClubData(me));
		});
		game.Wait(0.5);
		Assert.Equal(4, World.All<TabPageController>().Single().TabButtons.Count);

		// The president hands over the club before seeing the new application.
		OnServer(static (world, me, club) =>
		{
			world.Clubs.AddApplication(club, world.Robots.Find(40)!);
			Server.Clubs.Member(club, me.Id)!.Job = ClubJobPos.NormalMember;
			world.Online[me.Id].Send(world.Clubs.OwnClubData(me));
		});
		game.Wait(0.5);
		// Only someone who can answer applications should be notified of one, so losing the
		// presidency must also clear the pending news.
		Assert.False(Data.Login.HasClubNews);

		OnServer(static (world, _, club) => world.Clubs.SendToMembers(club, new ClubChangeNameMsg { Succeeded = true, Name = "Tin Drums" }));
		game.Until(() => TextOf("ClubName") == "Tin Drums", "the club's new name");
		// Renaming must update the page silently. If a hint is open, its text becomes the failure
		// message.
		Assert.False(ViewManager.Instance.IsWindowOpen(WindowID.Win_Hint), TextOf("HintText"));

		OnServer(static (world, me, club) => world.Clubs.Leave(club, me, ClubState.KickedOut,
			new KickOutClubMemberMsg { Succeeded = true, UserId = me.Id }));
		game.Until(() => game.Shows("Win_Hint(Clone)"), "the news");
		game.Until(() => ViewManager.Instance.CurrentViewID == ViewID.JoinClubView, "the list", 5);
		// The switch to the list happens after the hint has opened, so this second shows whether
		// the hint survives the change of view.
		game.Wait(1);
		Assert.True(game.Shows("Win_Hint(Clone)"), "The message about the removal has disappeared");
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_page_of_the_weekly_club_competition_shows_the_group_and_the_result()
	{
		OpenClubList();
		game.Tap("JoinButton");
		game.Tap("GreatButton");
		game.Tap("ClubMatchButton");
		game.Wait(0.5);
		// Place counts from 1 and the list from 0, so the club in place 3 is Group[2].
		var fansBefore = ClubMatch.Group[ClubMatch.Place - 1].ClubMatchFans;
		game.SaveScreenshot("match");
		game.Tap("BackButton");
		game.Wait(0.5);

		game.Server.World.RunRequest("test", () =>
		{
			var session = game.Server.World.Online.Values.Single();
			session.Send(new GainClubMatchFansMsg { Fans = game.Server.World.ClubMatches.AddFans(session.Player, 700) });
			// Stored on the server only; the client shows this result after the restart further
			// down.
			session.Player.ClubResult = new() { Place = 2, Fans = 4100, Coins = 9000, Diamonds = 45 };
		});
		game.Wait(0.5);
		game.Tap("ClubMatchButton");
		game.Wait(0.5);
		// Place is read again, because 700 more fans can move the club up and give it another
		// index.
		Assert.Equal(fansBefore + 700, ClubMatch.Group[ClubMatch.Place - 1].ClubMatchFans);
		// On Monday, the next club match begins.
		MessageDispatcher.Instance.DispatchMessage(new ClubMatchGroupMsg { MatchGroup = { new ClubRecord { ClubId = 7, ClubName = "Newcomers" } } });
		game.Wait(0.1);
		// The page is still open, so it must replace its group without being reopened. Hidden
		// texts don't count.
		Assert.Contains(World.All<Text>(), static t => t.Active && t.Node.ActiveInTree && t.DisplayedText == "Newcomers");

		game.Restart();
		game.Until(() => ViewManager.Instance.IsWindowOpen(WindowID.Win_ClubResultView), "last week's result", 60);
		game.SaveScreenshot("result");
		game.Tap("EnsureBtn");
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Random_club_emblems_use_different_colours_for_symbol_and_background()
	{
		// Repetition makes a random clash hard to miss: if one emblem in ten had equal colours,
		// 200 tries would all pass with a probability below one in a billion.
		for (var i = 0; i < 200; i++)
		{
			ClubRecord club = new();
			EmblemPicker.Randomize(club);
			Assert.NotEqual(club.Flag2Color, club.Flag1Color);
		}
	}

	[Fact]
	public void A_player_can_create_a_club_and_manage_its_members_and_settings()
	{
		// Read before the first attempt, which fails because the name is taken. The balance at the
		// end must be lower by exactly one fee.
		var diamonds = (int)Data.MyPlayerMsg!.BasicData.Diamond;
		CreateClub("Tin Robots");
		game.Until(() => game.Shows("Win_Hint(Clone)"), "the error about a name that is taken");
		game.TakeGifts();
		game.Tap("ClubNameInputField");
		game.Type("Tin Whistles");
		game.Tap("CreateClubButton");
		game.Tap("GreatButton");
		game.Tap("InviteButton");
		game.Until(() => Data.Login.isShowApplyRedTip, "an application", 25);
		game.SaveScreenshot("invited");
		ViewManager.Instance.CloseAllWindow();
		game.OpenTab(3);
		game.SaveScreenshot("requests");
		game.Until(() => game.CanTap("AgreeButton"), "the button");
		// Keeps the component, so that the second click reaches the same button even if the first
		// one has hidden it. No time passes between the clicks, so the server can't have answered
		// yet.
		var agreeButton = game.Find("AgreeButton")!.Get<Button>()!;
		agreeButton.Click();
		agreeButton.Click();
		game.Until(() => Data.Login.myClubDataMsg!.Members.Count == 2, "the new member");
		Assert.False(ViewManager.Instance.IsWindowOpen(WindowID.Win_Hint), "The second click was sent, too");

		game.OpenTab(0);
		game.Wait(0.5);
		ClickMemberButton("SecondBtn");
		game.Until(() => Data.Login.viceCdrNum == 1, "the member's new role");
		game.SaveScreenshot("promoted");

		game.OpenTab(2);
		game.Tap("EditorButton");
		game.Tap("ClubNameInputField");
		game.Type("Tin Drums");
		game.Tap("ConfirmChangeNameButton");
		game.Tap("confirmBtn");
		game.Until(() => Data.Login.myClubDataMsg!.Club.ClubName == "Tin Drums", "the new name");
		Assert.Equal("Tin Drums", TextOf("ClubName"));
		game.Tap("DescribeInputField");
		var descriptionField = game.Find("DescribeInputField")!.Get<InputField>()!;
		// The field still contains the old description, which has to be deleted character by
		// character.
		while (descriptionField.Value.Length > 0)
			game.Press("Backspace");
		// Leaving the field empty and choosing another setting must open a hint and restore the
		// old description.
		game.Tap("UnlimitedButton");
		game.SaveScreenshot("no-words");
		Assert.Equal((TextManager.Instance[Texts.EnterClubDescription].ToString(), "Light, fast, slightly creased."),
			(TextOf("HintText"), descriptionField.Value));
		ViewManager.Instance.CloseTopWindow();
		// The hint had to be closed first. This second tap is the one whose effect, JoinOn, is
		// awaited below.
		game.Tap("UnlimitedButton");
		game.Touch(GameUnderTest.CenterOf(game.Find("Grounds")!.FindChildRecursive("Right")!));
		game.SaveScreenshot("manage");
		// Read after the touch but before the tab changes: the record still has the old
		// background, because leaving the tab is what saves the settings.
		var previousBackground = Data.Login.myClubDataMsg!.Club.Flag2;
		game.OpenTab(0);
		game.Until(() => Data.Login.myClubDataMsg!.Club is { JoinSwitch: JoinSwitch.JoinOn } changed && changed.Flag2 != previousBackground,
			"the new settings");
		ClickMemberButton("FirstBtn");
		game.Until(() => Data.Login.myClubDataMsg!.Members.Count == 1, "the member's removal");

		// The club's settings are also saved when the president closes the game.
		var club = Data.Login.myClubDataMsg!.Club.Clone();
		game.OpenTab(2);
		game.Touch(GameUnderTest.CenterOf(game.Find("Grounds")!.FindChildRecursive("Right")!));
		GameProgram.Stop();
		// Lets the server process what the client sent while closing, before the restarted game
		// asks for the club again.
		game.Server.Step();
		game.Restart();
		game.ToHub();
		Assert.NotEqual(club.Flag2, Data.Login.myClubDataMsg!.Club.Flag2);

		// The club's settings are also saved when the president loses the connection.
		game.Tap("ClubButton");
		game.Until(() => ViewManager.Instance.CurrentViewID == ViewID.ClubView, "the club's page");
		game.Wait(1);
		game.OpenTab(2);
		// Takes over the background saved by the previous step, so the wait below recognises only
		// the change made just before the connection is lost.
		club.Flag2 = Data.Login.myClubDataMsg.Club.Flag2;
		game.Touch(GameUnderTest.CenterOf(game.Find("Grounds")!.FindChildRecursive("Right")!));
		game.Network.Disconnect();
		game.Wait(2);
		game.ToHub();
		game.Until(() => Data.Login.myClubDataMsg!.Club.Flag2 != club.Flag2, "the new settings");
		// Neither the refused name nor the later renaming may have changed the balance: only one
		// founding fee is missing.
		Assert.Equal((club.ClubName, diamonds - game.Server.World.Settings.Int("ClubConfigMsg", "create_club_cost")),
			(Data.Login.myClubDataMsg.Club.ClubName, (int)Data.MyPlayerMsg!.BasicData.Diamond));
		Assert.True(Data.Login.myClubDataMsg.Club.ChangeNameRemainTime > 0, "The club can be renamed again immediately");
		Nothing.In(game.UnexpectedErrors);
	}

	/// <summary>Opens the card of the only other club member and clicks a button on it.</summary>
	void ClickMemberButton(string button)
	{
		// Needs the tab with the members to be open. First throws if there is no visible row named
		// "1".
		game.Touch(GameUnderTest.CenterOf(World.All<VC_ClubSecondItem1>().First(static r => r.Node is { ActiveInTree: true, Name: "1" }).Node));
		game.Until(() => game.CanTap(button), "the member's card");
		game.SaveScreenshot("member");
		game.Tap(button);
		game.Tap("confirmBtn");
		game.Wait(0.6);
	}
}
