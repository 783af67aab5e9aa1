/*
 * Plays through the chat and the invitations between friends, with a new GameUnderTest for each
 * test. Messages reach the game in three ways: through the test server's world, through
 * MessageDispatcher, or directly through ChatManager. The last two bypass the server, so a test
 * can choose the content and order of messages itself, including orders that are hard to provoke
 * otherwise. After that, a test taps controls as a player would and uses Until to wait for the
 * result, where the number is the time limit.
 */
using System.Text.Json;
using Engine;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public class ChatTests
{
	[Fact]
	public void The_chat_shows_no_message_twice_after_a_disconnect()
	{
		const int LineCount = 12;
		using var game = new GameUnderTest("chat-lines");
		game.Register("Cleo");
		var world = game.Server.World;
		for (var i = 1; i <= LineCount; i++)
			SendFromServer($"Line {i}");
		game.Tap("ChatButton");
		game.Wait(0.5);
		Assert.Equal($"Line {LineCount}", VisibleMessages()[^1]);
		SendFromServer("One more");
		Assert.Equal("One more", VisibleMessages()[^1]);
		game.SaveScreenshot("newest", 0.2);

		game.Network.Disconnect();
		game.Wait(0.5);
		game.ToHub();
		game.Tap("ChatButton");
		game.Wait(0.5);
		// If the reconnect added the history a second time, a repeated line would push one of
		// these two out of the last places.
		Assert.Equal([$"Line {LineCount}", "One more"], VisibleMessages()[^2..]);
		Nothing.In(game.UnexpectedErrors);

		void SendFromServer(string text)
		{
			// The line is added inside a request, as the server's own changes to the world are.
			// The wait afterwards gives the game time to receive and show the line before the next
			// step looks at the list.
			world.RunRequest("test", () => world.WorldChat.AddLine(
				new() { UserId = 5, Name = "Golden Keeper", MessageContent = text, SendTime = world.Now, Nation = "DE" }));
			game.Wait(1.1);
		}

		string[] VisibleMessages()
		{
			// Only texts whose position lies inside the list's rectangle count as visible. They
			// are sorted from the highest to the lowest position, so the last entry is the bottom
			// line, where the newest message is expected.
			var list = game.Find("ChatList")!.Rect!;
			return
			[
				.. World.All<ChatLine>()
					.Select(static l => l.Node.Get<Text>("ChatContentText")!)
					.Where(t => t.Node.ActiveInTree && list.Contains(t.Node.Position))
					.OrderByDescending(static t => t.Node.Position.Y)
					.Select(static t => t.DisplayedText),
			];
		}
	}

	[Theory]
	[InlineData(true, "TXT_Chat_Alone")]
	[InlineData(false, Texts.ChallengeFriendsTip)]
	public void The_chat_only_suggests_challenging_a_friend_if_the_friend_can_join(bool hasLocalServer, string textId)
	{
		using var game = new GameUnderTest("chat-alone") { HasLocalServer = hasLocalServer };
		// The restart comes after HasLocalServer is set, so that the game starts up with this
		// setting.
		game.Restart();
		game.Register("Cleo");
		game.Tap("ChatButton");
		game.Until(() => game.Find("InvitationText")?.Get<Text>()!.Value == TextManager.Instance[textId], "the invitation text", 2);
		// The "Empty" element must be shown exactly when there is no local server.
		Assert.Equal(hasLocalServer, !game.Shows("Empty"));
	}

	[Fact]
	public void Starting_a_friendly_match_blocks_other_actions_until_the_match_begins()
	{
		using var game = new GameUnderTest("friendly-start");
		game.Register("Cleo");
		ChatManager.Challenge(ChatType.World, "", 1, false, false);
		game.Until(() => game.CanTap("StartMatch"), "an opponent", 120);
		game.Wait(1);
		// Holding back the replies stretches the moment between the tap and the start of the
		// match, in which the other buttons must already be blocked. Once the replies arrive, the
		// match has to begin and the loading window has to close.
		game.Network.HoldsReplies = true;
		game.Tap("StartMatch");
		game.Wait(0.5);
		Assert.False(game.CanTap("MatchButton"));
		game.Network.HoldsReplies = false;
		game.Until(() => FrameManager.Instance.InBattle, "the match", 30);
		Assert.False(ViewManager.Instance.IsWindowOpen(WindowID.Win_CircleLoading));
	}

	[Fact]
	public void A_chat_message_that_was_refused_returns_to_the_input_field()
	{
		const int LineCount = 6;
		using var game = new GameUnderTest("chat-fast");
		game.Register("Cleo");
		game.Tap("ChatButton");
		game.Wait(0.5);
		var field = game.Find("Massege_InputField")!.Get<InputField>()!;
		// There is no wait between the taps, so the messages are sent faster than the server
		// accepts them. It takes the first five and refuses the sixth, whose text must then be
		// back in the field.
		for (var i = 1; i <= LineCount; i++)
		{
			field.Value = $"Line {i}";
			game.Tap("SendButton");
		}
		game.Wait(2);
		Assert.Equal($"Line {LineCount}", field.Value);
		// After the pause the server accepts the same text. The list below must contain each line
		// once and in order, so the refused attempt must not leave a copy.
		game.Tap("SendButton");
		game.Wait(2);
		Assert.Equal("", field.Value);
		Assert.Equal(Enumerable.Range(1, LineCount).Select(static i => $"Line {i}"),
			ChatManager.Instance.GetAllMsg(ChatType.World).OfType<ChatMsg>().Select(static m => m.MessageContent));
	}

	[Fact]
	public void The_chat_input_field_is_cleared_even_if_the_server_confirms_the_message_late()
	{
		using var game = new GameUnderTest("chat-slow");
		game.Register("Cleo");
		game.Tap("ChatButton");
		game.Wait(0.5);
		var field = game.Find("Massege_InputField")!.Get<InputField>()!;
		field.Value = "Hello";
		// With the traffic dropped, no confirmation arrives and the text has to stay. The test
		// then delivers the confirmation itself; it carries the player's own ID and the same text,
		// as the server's echo of the message would.
		game.Network.DropTraffic();
		game.Tap("SendButton");
		game.Wait(2);
		Assert.Equal("Hello", field.Value);
		MessageDispatcher.Instance.DispatchMessage(new ChatMsg { UserId = DataCenter.Instance.MyId, MessageContent = "Hello" });
		Assert.Equal("", field.Value);
	}

	[Fact]
	public void A_friends_invitation_stays_visible_when_another_friend_cancels_theirs()
	{
		using var game = new GameUnderTest("two-friends");
		game.Register("Ana");
		MessageDispatcher.Instance.DispatchMessage(new ChallengeMsg { Room = "Cem" });
		game.Until(() => game.CanTap("JoinButton"), "the invitation");
		// Reason holds the name of the friend who cancelled. Bob isn't the one whose invitation is
		// shown, so the invitation from Cem has to stay.
		MessageDispatcher.Instance.DispatchMessage(new ChallengeCanceledMsg { Reason = "Bob", IsOppOffline = true });
		game.Wait(2);
		Assert.True(game.CanTap("JoinButton"));
		game.SaveScreenshot("calls");

		// This message names nobody and ends the invitation that is open. The notification first
		// changes its text and loses its button, and disappears only later.
		MessageDispatcher.Instance.DispatchMessage(new CancelChallengeMsg());
		game.Wait(0.2);
		game.SaveScreenshot("has gone");
		Assert.Equal(("Cem is no longer waiting.", false), (game.Find("CallerText")?.Get<Text>()?.Value, game.CanTap("JoinButton")));
		game.Until(() => game.Find("CallerText") == null, "the notification to disappear", 4);
	}

	[Fact]
	public void Accepting_a_friends_invitation_selects_a_stadium_that_the_player_can_afford()
	{
		using var game = new GameUnderTest("poor-friend");
		// The player is in stadium 8 but has no coins, so joining must move them to stadium 6.
		// Single also requires that nobody else is online on the test server.
		game.RegisterWith(static player => (player.Stadium, player.StadiumShown, player.Coins) = (8, 8, 0));
		MessageDispatcher.Instance.DispatchMessage(new ChallengeMsg { Room = "Cem" });
		game.Until(() => game.CanTap("JoinButton"), "the invitation");
		game.Tap("JoinButton");
		game.Until(() => game.Server.World.Online.Values.Single().Stadium == 6, "the search in an affordable stadium", 5);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_friends_invitation_can_be_accepted_without_energy()
	{
		using var game = new GameUnderTest("tired-friend");
		game.RegisterWith(static player => player.Energy = 0);
		game.Tap("MatchButton");
		// The window proves that a normal match is refused without energy. The invitation arrives
		// while this window is open and must still lead to the search.
		game.Until(() => game.Shows("Win_Energy(Clone)"), "the window about missing energy");
		MessageDispatcher.Instance.DispatchMessage(new ChallengeMsg { Room = "Cem" });
		game.Until(() => game.CanTap("JoinButton"), "the invitation");
		game.Tap("JoinButton");
		game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.MatchView, "the search for the friend", 5);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_question_whether_to_invite_a_friend_again_closes_when_the_friend_invites_the_player()
	{
		using var game = new GameUnderTest("friend-after-all");
		game.RegisterWith(static _ => { });
		game.Tap("MatchButton");
		game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.MatchView, "the search", 5);
		MessageDispatcher.Instance.DispatchMessage(new ChallengeCanceledMsg { Reason = "Cem", IsOppOffline = true });
		game.Until(() => game.CanTap("cancelButton"), "the question", 5);
		MessageDispatcher.Instance.DispatchMessage(new ChallengeMsg { Room = "Cem" });
		// MatchButton can be tapped only when the question no longer covers it, so both conditions
		// together mean that the invitation has replaced the question.
		game.Until(() => game.CanTap("JoinButton") && game.CanTap("MatchButton"), "the invitation without the question", 5);
		Nothing.In(game.Errors);
	}

	[Theory]
	[InlineData("HeadImage")]
	[InlineData("HeadImage", "SetButton")]
	[InlineData("Email")]
	[InlineData("EquipButton")]
	public void A_friends_invitation_can_be_accepted_on_every_page(params string[] buttons)
	{
		using var game = new GameUnderTest("friend-anywhere");
		game.RegisterWith(static _ => { });
		// The buttons are tapped one after the other, so a case with two names reaches a page
		// inside another page.
		foreach (var button in buttons)
		{
			game.Tap(button);
			game.Wait(1);
		}
		MessageDispatcher.Instance.DispatchMessage(new ChallengeMsg { Room = "Cem" });
		game.Tap("JoinButton");
		game.Until(static () => ViewManager.Instance.CurrentVcs.Exists(static vc => vc is VC_Match { IsSearching: true }), "the search", 5);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void An_open_challenge_is_kept_when_the_chat_removes_old_messages()
	{
		const int LineCount = 150;
		using var game = new GameUnderTest("chat-busy");
		game.Register("Cleo");
		var world = game.Server.World;
		InviteFightMsg challenge = new()
		{
			MessageId = "1",
			InviterId = 5,
			InviterName = "Golden Keeper",
			Sucess = true,
			SendTime = world.Now,
			InviteFightGameState = new(),
		};
		ChatManager.Instance.ReciveMessage(challenge);
		// The challenge is older than all of these lines, so it would be the first to go if
		// messages were removed by age alone.
		for (var i = 1; i <= LineCount; i++)
			ChatManager.Instance.ReciveMessage(new ChatMsg { UserId = 5, MessageContent = $"Line {i}", SendTime = world.Now + i });

		var messages = ChatManager.Instance.GetAllMsg(ChatType.World).ToList();
		// The chat keeps 101 of the 150 lines, so 49 were removed, while the older challenge is
		// still open.
		Assert.Equal((challenge, 101), (ChatManager.Instance.OpenChallenge, messages.OfType<ChatMsg>().Count()));
		Assert.Equal($"Line {LineCount}", ((ChatMsg)messages[^1]).MessageContent);
	}

	[Fact]
	public void Club_chat_messages_are_kept_even_if_they_arrive_before_the_club_data()
	{
		using var game = new GameUnderTest("chat-order");
		game.Register("Cleo");
		// The chat history contains club news, but no messages from players.
		ChatManager.Instance.ReciveMessage(new ClubChatInitMsg { ChatSysList = { new ClubChatSysMsg { Type = ClubBroadCastType.CctJoinUs } } });
		// The first club data after the news must not clear the chat, since the news already
		// belongs to this club. Data with another club ID, as in the next step, means that the
		// player has changed clubs, and then the old messages must go.
		ChatManager.Instance.ReciveMessage(new MyClubDataMsg { Club = new() { ClubId = 7 } });
		Assert.Single(ChatManager.Instance.GetAllMsg(ChatType.Club));

		ChatManager.Instance.ReciveMessage(new MyClubDataMsg { Club = new() { ClubId = 8 } });
		Assert.Empty(ChatManager.Instance.GetAllMsg(ChatType.Club));

		// The player is removed from the club during a friendly match with another member.
		ChatManager.Instance.ClearClubMsg();
		ChatManager.Instance.ReciveMessage(new InviteFightMsg
		{
			MessageId = "1",
			IsClubFight = true,
			Sucess = true,
			InviterId = DataCenter.Instance.MyId,
			InviteFightGameState = new() { FightPhase = InviteFightPhase.NormalExit },
		});
		// The finished match must not appear in the chat of the new club, but it is still
		// remembered as the last fight.
		ChatManager.Instance.ReciveMessage(new MyClubDataMsg { Club = new() { ClubId = 9 } });
		Assert.Empty(ChatManager.Instance.GetAllMsg(ChatType.Club));
		Assert.NotNull(ChatManager.Instance.LastFight);
	}

	[Fact]
	public void After_accepting_a_challenge_the_player_waits_for_the_challengers_response()
	{
		using var game = new GameUnderTest("chat-waits");
		game.Register("Cleo");
		// The player is the one who responded, and the phase says that the inviter still has to
		// confirm. This is what makes the game wait for Ben.
		var challenge = new InviteFightMsg
		{
			Sucess = true,
			MessageId = "1",
			InviterId = 5,
			InviterName = "Ben",
			ResponseUserId = DataCenter.Instance.MyId,
			InviteFightGameState = new() { FightPhase = InviteFightPhase.WaitInviterConfirm },
		};
		ChatManager.Instance.ReciveMessage(challenge);
		// The copy swaps the roles: now the player is the inviter and is asked whether to start.
		// The copy constructor leaves the first message unchanged, so it can be sent again below.
		ChatManager.Instance.ReciveMessage(
			new InviteFightMsg(challenge) { MessageId = "2", InviterId = DataCenter.Instance.MyId, ResponseUserId = 5 });
		game.Until(() => game.Shows("StartMatch"), "the question", 3);
		game.Until(() => !game.Shows("StartMatch"), "the end of the question", 60);
		// When the question has run out, the window for the first challenge must still be there,
		// until its own waiting time ends as well.
		Assert.NotNull(BlockWindow.Instacne);
		game.Until(() => BlockWindow.Instacne == null, "the end of the waiting time", 10);

		ChatManager.Instance.ReciveMessage(challenge);
		game.Until(() => game.Find("HintText")?.Get<Text>()?.Value == "Waiting for Ben… 20", "the countdown", 6);
		game.Tap("CancelButton");
		game.Until(() => BlockWindow.Instacne == null, "the closed window", 1);
	}

	[Fact]
	public void A_friends_challenge_is_shown_during_matchmaking()
	{
		using var game = new GameUnderTest("chat-friend");
		game.Register("Cleo");
		game.Tap("MatchButton");
		game.Until(static () => ViewManager.Instance.CurrentVcs.Exists(static vc => vc is VC_Match { IsSearching: true }), "the search", 5);
		ReceiveChallengeFromLastOpponent();
		game.Wait(0.3);
		Assert.True(game.CanTap("JoinButton"));
		Nothing.In(game.Errors);
	}

	/// <summary>
	/// Sends two messages from the same user: a finished match against the player, then a new
	/// invitation that nobody has answered, marked by the responder 0. The order matters, because
	/// the first message makes Ben the last opponent before he invites again. Each message uses its
	/// phase as its ID, so the two IDs differ.
	/// </summary>
	static void ReceiveChallengeFromLastOpponent(bool inClub = false)
	{
		(InviteFightPhase, uint)[] challenges = [(InviteFightPhase.NormalExit, DataCenter.Instance.MyId), (InviteFightPhase.Invite, 0)];
		foreach (var (phase, responderId) in challenges)
			ChatManager.Instance.ReciveMessage(new InviteFightMsg
			{
				MessageId = $"{phase}",
				InviterId = 5,
				InviterName = "Ben",
				ResponseUserId = responderId,
				Sucess = true,
				IsClubFight = inClub,
				SendTime = TimeHelper.utcNow,
				InviteFightGameState = new() { FightPhase = phase },
			});
	}

	[Fact]
	public void Leaving_a_club_removes_a_friends_challenge_from_its_chat()
	{
		using var game = new GameUnderTest("chat-left-club");
		game.Register("Cleo");
		// The club data comes first, so that the player is a member when the challenge arrives in
		// the club chat.
		ChatManager.Instance.ReciveMessage(new MyClubDataMsg { Club = new() { ClubId = 7 } });
		ReceiveChallengeFromLastOpponent(inClub: true);
		game.Until(() => game.CanTap("JoinButton"), "the challenge", 2);
		ChatManager.Instance.ClearClubMsg();
		game.Wait(0.1);
		Assert.False(game.CanTap("JoinButton"));
	}

	[Fact]
	public void Countries_with_the_same_language_share_a_chat_channel()
	{
		using var game = new GameUnderTest("chat-channels");
		game.RegisterWith(static player => player.Nation = "BR");
		Assert.True(ZT4.Application.TryGetConfigValue("chat_channel", out object? channels));
		// The channel list is the one that the application itself is configured with. Only the
		// switch that enables channels is added, so the test also covers the real assignment of
		// countries to channels.
		Dictionary<string, object?> config = new() { ["enable_chat_channel"] = true, ["chat_channel"] = channels };
		VC_Load.ParseConfigFile(JsonSerializer.Serialize(config));
		string[] allChannels = ["PT", "CN", "GB1"];
		// A player from Brazil must receive the PT channel and neither of the other two.
		Assert.Equal(["PT"], allChannels.Where(ChatManager.Instance.CanReceiveWorld));
	}

	/// <summary>
	/// Stadium 3 is the first one with clubs: at 2 the button only opens a hint, at 3 the page of
	/// the club.
	/// </summary>
	[Theory]
	[InlineData(2, "Win_TipBox(Clone)")]
	[InlineData(3, "Win_OtherClubPart(Clone)")]
	public void The_page_of_an_advertised_club_only_opens_if_the_player_has_unlocked_clubs(int stadium, string window)
	{
		using var game = new GameUnderTest("chat-advert");
		game.RegisterWith(player => (player.Stadium, player.StadiumShown) = (stadium, stadium));
		var world = game.Server.World;
		var club = world.Clubs.Find(12)!;
		// The line has a club but no message text, which makes it an advertisement with a button
		// to join.
		world.RunRequest("test", () => world.WorldChat.AddLine(
			new() { UserId = 5, Name = "Golden Keeper", ClubId = club.Id, ClubName = club.Name, SendTime = world.Now, Nation = "DE" }));
		game.Tap("ChatButton");
		game.Wait(1);
		game.Tap("JoinButton");
		game.Until(() => game.Shows(window), window, 3);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_challenge_in_the_world_chat_leads_to_a_friendly_match()
	{
		using var game = new GameUnderTest("chat");
		game.Register("Cleo");
		game.Tap("ChatButton");
		game.Wait(0.5);
		game.Tap("Massege_InputField");
		// The message contains colour markup and is long, so the screenshots show how the chat
		// displays both.
		game.Type("Hello, <color=#FF0000>world</color>! Who has a keeper that can dive to the left as fast as mine does?");
		game.Tap("SendButton");
		game.Until(() => ChatManager.Instance.LastWorldMsg is ChatMsg, "the message");
		game.Wait(5);
		game.Tap("EmojiToggle");
		game.SaveScreenshot("emoji");
		game.Tap("Emoji3");
		game.Wait(0.5);
		game.Server.World.RunRequest("test", () => game.Server.World.SendToAll(new ChatMsg
		{
			UserId = 5,
			Name = "Golden Keeper",
			ClubName = "Windy Gulls",
			MessageContent = "Did you see that? In off both posts!",
			SendTime = game.Server.World.Now,
			Nation = "DE",
		}));
		var blurCount = 0;
		// Runs whenever the game draws and adds the number of cameras that render a blurred image
		// into a target. The count keeps growing while the blur is being rendered, so it must be
		// reset before each new measurement.
		game.Drawing += () => blurCount += World.All<Camera>().Count(static c => c is { Gone: false, Target: not null, Blur: > 0 });
		game.Tap("Vs");
		Assert.True(blurCount > 0, "The scene wasn't rendered for the window's blurred background");
		game.SaveScreenshot("terms");

		// If two windows request a blurred background at the same time, the game must still stop rendering the blur after a moment.
		ViewManager.Instance.SetWindowBlurBg();
		ViewManager.Instance.SetWindowBlurBg();
		game.Wait(0.2);
		// The wait before the reset allows the blur to finish. Any camera that still renders it
		// during the second wait makes the count positive.
		blurCount = 0;
		game.Wait(0.2);
		Assert.Equal(0, blurCount);

		game.Tap("FiveToggle");
		game.Tap("WindToggle");
		game.Tap("SureButton");
		game.SaveScreenshot("posted", 1);
		game.Until(() => game.CanTap("StartMatch"), "an opponent", 200);
		game.SaveScreenshot("toast", 1.2);
		Nothing.In(game.Errors);
		game.Tap("StartMatch");
		game.Until(() => Game.Instance.IsInviteFight && game.Shows("GameView7"), "the match");
		// The five rounds come from FiveToggle, which was tapped before the challenge was posted.
		Assert.Equal(5u, Game.Instance.inviteFightRound);

		// When the opponent leaves, the player sees the score and returns to the chat.
		Random random = new(3);
		// ShootOrDive gets its previous result back in every frame, so that it knows whether the
		// player has already acted. Outside the battle the value falls back to false.
		var hasActed = false;
		game.Until(() =>
		{
			hasActed = FrameManager.Instance.InBattle && game.ShootOrDive(random, hasActed);
			// One result from either side is enough, since the test only needs a match that has
			// begun and has a score.
			return Game.Instance.GetMyRoundResult().Count + Game.Instance.GetOppRoundResult().Count > 0;
		}, "the result of a shot");
		// Both values are read before the opponent leaves, so that the card can be compared with
		// the state of the match at that moment.
		var (score, opponent) = (Game.Instance.Score, DataCenter.Instance.OppPlayerMsg!.BasicData.Nickname);
		game.Server.World.RunRequest("test", () => game.Server.World.Online.Values.Single().Send(new OppCancelGame()));
		game.Until(() => game.CanTap("LeaveButton"), "the card");
		game.SaveScreenshot("left");
		Assert.Equal((score, opponent), (game.Find("Score")!.Get<Text>()!.Value, game.Find("OppName")!.Get<Text>()!.Value));
		game.Tap("LeaveButton");
		game.Until(() => game.CanTap("Vs"), "the chat");
	}
}
