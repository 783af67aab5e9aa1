/*
 * Drives a simulated server through the messages of its clients, then checks the messages they
 * receive and, where those don't show enough, the server's own world state. xUnit creates a new
 * instance for each test case, so a case starts with its own server on which Ana and Bob have just
 * registered, and disposes it at the end. FoundClub makes Ana a president, StartFriendlyMatch
 * takes Ana and Bob through the three-step challenge handshake, and PlayRound then plays single
 * shots. Time passes through Wait and Step or by moving the clock. Messages queue up per client,
 * so tests discard old ones before the action whose answer they check.
 */
using Server;
using Zt4Proto;

namespace Tests;

/// <summary>Tests clubs, the chat and friendly matches.</summary>
public sealed class SocialTests : IDisposable
{
	readonly ServerUnderTest server = new();
	/// <summary>
	/// Not readonly, because LoginAgain returns the client to use from then on. A test that goes on
	/// with a player after a reconnect or a restart has to keep that result.
	/// </summary>
	ServerClient ana, bob;

	public SocialTests()
	{
		ana = server.Register("Ana");
		bob = server.Register("Bob");
		// What arrived during registration would otherwise get into the counts and the Take calls
		// of the tests.
		ana.DiscardMessages();
		bob.DiscardMessages();
	}

	public void Dispose() => server.Dispose();

	/// <summary>The coins that a player gets for joining or founding their first club.</summary>
	int FirstClubCoins => server.Host.World.Settings.Int("ClubConfigMsg", "first_join_club_coin_award");

	/// <summary>
	/// Founds a club with Ana as its president and returns the club data from the server's reply.
	/// The name is the same on each call, so a second call in one test only works once the first
	/// club is gone. The call ends by discarding Ana's messages, including those that were waiting
	/// before it.
	/// </summary>
	ClubRecord FoundClub(JoinSwitch join = JoinSwitch.JoinOn)
	{
		// This sets the balance instead of adding to it, so a second founding in the same test
		// starts with the same 100 diamonds.
		server.Change(ana, player => player.Diamonds = 100);
		ana.Ask(new CreateClubMsg
		{
			ClubName = "Night Owls",
			ClubDesc = "We play late.",
			Switch = join,
			Flag1 = "clubicon_front01",
			Flag1Color = "E63946FF",
			Flag2 = "clubicon_back01",
			Flag2Color = "F9C74FFF",
		}, out MyClubDataMsg clubData);
		Assert.Equal(ClubJobPos.Cdr, clubData.Members[0].JobPos);
		ana.DiscardMessages();
		return clubData.Club;
	}

	[Fact]
	public void Reconnecting_does_not_reset_the_chat_limit()
	{
		// After five lines Ana logs in again, which makes 20 × 5 = 100 lines without a wait
		// between them. If the limit belonged to the connection, a new login would allow more
		// lines each time, and Bob would get far more than seven.
		for (var connection = 0; connection < 20; connection++, ana = server.LoginAgain(ana))
			for (var line = 0; line < 5; line++)
				ana.Send(new ChatMsg { MessageContent = "Buy my coins" });

		Assert.InRange(bob.ReceiveMessages().OfType<ChatMsg>().Count(), 1, 7);
	}

	/// <summary>Each chat channel has its own limit, so players at this address can still write in their club chat.</summary>
	[Fact]
	public void Several_accounts_at_one_IP_address_share_a_chat_limit()
	{
		// Seven accounts send two messages a second for 12 seconds, 168 in all. At most 10 + 12 =
		// 22 may reach Bob, a burst of ten plus one for each second. The lower bound makes sure
		// that the shared limit doesn't silence the chat altogether.
		const int Seconds = 12;
		ServerClient[] accounts = [.. Enumerable.Range(1, 7).Select(i => server.Register($"Cem{i}"))];
		// Ana needs a club for the club chat message at the end. The seven accounts don't join it.
		FoundClub();
		bob.DiscardMessages();
		for (var second = 0; second < Seconds; second++, server.Wait(1))
			foreach (var account in accounts)
			{
				account.Send(new ChatMsg { MessageContent = "Buy my coins" });
				account.Send(new InviteFightMsg { RoundCount = 1 });
			}

		// An InviteFightMsg also reports later changes of a challenge, such as its cancellation by
		// the player's next one. Only those in the Invite phase are new lines in the chat.
		var messageCount = bob.ReceiveMessages()
			.Count(static m => m is ChatMsg or InviteFightMsg { InviteFightGameState.FightPhase: InviteFightPhase.Invite });
		Assert.InRange(messageCount, 10, 10 + Seconds);
		Assert.NotNull(ana.Ask(new ClubChatMsg { MessageContent = "Who plays tonight?" }));
	}

	[Fact]
	public void A_chat_message_shows_its_real_sender_even_if_the_client_sends_a_false_name()
	{
		// The text becomes "Hi there": the outer spaces go, the line break and the space after it
		// become one space, and the invisible characters U+200B and U+3164 disappear. The user id
		// and the name sent here must be replaced by those of the connection's player.
		ana.Send(new ChatMsg { MessageContent = " Hi\n th\u200Bere\u3164 ", UserId = 5, Name = "Admin" });

		// The sender gets the line back from the server too, so both clients must see the same
		// corrected version.
		foreach (var client in new[] { ana, bob })
		{
			var line = client.Take<ChatMsg>();
			Assert.Equal((ana.Id, "Ana", "Hi there"), (line.UserId, line.Name, line.MessageContent));
		}
		// A player who registers later gets the chat history, which must hold the line exactly
		// once.
		Assert.Single(server.Register("Cleo").Take<InitChatMsg>().ChatMsgList);
	}

	[Fact]
	public void The_chat_limit_allows_a_few_messages_in_quick_succession()
	{
		for (var i = 0; i < 20; i++)
			ana.Send(new ChatMsg { MessageContent = "Goal!" });
		// No time passes between the 20 lines, so exactly the number from the server's settings
		// gets through.
		Assert.Equal(server.Host.World.Settings.Int("ChatMsg", "lines"), bob.ReceiveMessages().OfType<ChatMsg>().Count());
		// Two seconds must be enough for the limit to let one more line through.
		server.Wait(2);
		ana.Send(new ChatMsg { MessageContent = "Sorry." });
		Assert.Equal("Sorry.", bob.ReceiveMessages().OfType<ChatMsg>().Last().MessageContent);
	}

	/// <summary>
	/// The accepted names contain a plain space or the Japanese full-width space. The refused ones
	/// contain invisible characters, a no-break space, a Cyrillic letter that looks like a Latin
	/// one, markup or a character that reverses the text direction. Emblem 12 exists and 13
	/// doesn't. "+1" is refused although a lenient number parser would read it as 1.
	/// </summary>
	[Theory]
	[InlineData("Rainy Boots", "clubicon_front12", true)]
	[InlineData("夜ふかし　クラブ", "clubicon_front01", true)]
	[InlineData("Mud\u200Bdy Boots", "clubicon_front01", false)]
	[InlineData("Muddy\u00A0Boots", "clubicon_front01", false)]
	[InlineData("\u3164\u3164", "clubicon_front01", false)]
	[InlineData("ad\u200Bmin", "clubicon_front01", false)]
	[InlineData("\u0430dmin", "clubicon_front01", false)]
	[InlineData("\uFE0F\uFE0F\uFE0F", "clubicon_front01", false)]
	[InlineData("Muddy\uFE0F Boots", "clubicon_front01", false)]
	[InlineData("<color=#FFD700>V", "clubicon_front01", false)]
	[InlineData("\u202Estoob yddum", "clubicon_front01", false)]
	[InlineData("Rainy Boots", "clubicon_front+1", false)]
	[InlineData("Rainy Boots", "clubicon_front13", false)]
	public void A_club_needs_a_readable_name_and_an_existing_emblem(string name, string emblem, bool isFounded)
	{
		// Ana can pay in all cases, so a refusal comes from the name or the emblem and not from a
		// lack of diamonds.
		server.Change(ana, static player => player.Diamonds = 100);
		ana.Send(new CreateClubMsg { ClubName = name, Flag1 = emblem, Flag1Color = "E63946FF", Flag2 = "clubicon_back01", Flag2Color = "F9C74FFF" });
		// The sum below is 0 if no award arrives, so a refused club is also checked to bring no
		// coins.
		Assert.Equal(isFounded, ana.Has<MyClubDataMsg>());
		// Founding a first club brings the same reward as joining one.
		Assert.Equal(isFounded ? FirstClubCoins : 0, ana.ReceiveMessages().OfType<FirstJoinClubAwardMsg>().Sum(static m => m.CoinCount));
	}

	/// <summary>
	/// "+1" and "01" would both parse as the number 1, so checking the parsed number alone would
	/// not tell them from "Emoji1". Only the exact spelling of an existing emoji may pass.
	/// </summary>
	[Theory]
	[InlineData("Emoji10", 1)]
	[InlineData("Emoji+1", 0)]
	[InlineData("Emoji01", 0)]
	public void Only_existing_emojis_can_be_sent(string emoji, int messageCount)
	{
		ana.Send(new ChatMsg { MessageContent = emoji, ContentType = ChatContentType.Emoji });
		Assert.Equal(messageCount, bob.ReceiveMessages().OfType<ChatMsg>().Count());
	}

	[Fact]
	public void Club_members_are_notified_when_a_player_joins()
	{
		var club = FoundClub();

		bob.Ask(new JoinClubMsg { ClubId = club.ClubId }, out MyClubDataMsg clubData);

		// FirstJoin appears in the data sent on joining. When Bob asks again below, the state is
		// HaveClub, so the client doesn't treat him as a newcomer twice.
		Assert.Equal((2, ClubState.FirstJoin), (clubData.Members.Count, clubData.State));
		// The message type with which a client asks to join also tells the other members who has
		// joined.
		Assert.Equal(bob.Id, ana.Take<JoinClubMsg>().UserId);
		Assert.Equal(FirstClubCoins, bob.Take<FirstJoinClubAwardMsg>().CoinCount);
		Assert.Equal(ClubState.HaveClub, bob.Ask(new MyClubDataMsg()).State);
	}

	[Fact]
	public void Applications_wait_for_the_club_president_if_approval_is_required()
	{
		var club = FoundClub(JoinSwitch.JoinNeedApproval);
		// Success only means that the application was accepted for review. Bob isn't a member yet,
		// so he must not get any club data.
		Assert.True(bob.Ask(new JoinClubMsg { ClubId = club.ClubId }).Succeeded);
		Assert.False(bob.Has<MyClubDataMsg>());

		var request = ana.Take<JoinClubRequestMsg>();
		Assert.True(ana.Ask(new JoinClubPassMsg { UserId = request.UserId }).Succeeded);

		Assert.Equal(2, bob.Take<MyClubDataMsg>().Members.Count);
		// The first approval has used up the application, so the same approval must fail the
		// second time.
		Assert.False(ana.Ask(new JoinClubPassMsg { UserId = request.UserId }).Succeeded);
	}

	[Fact]
	public void A_player_accepted_into_a_club_while_offline_gets_the_welcome_bonus_at_login()
	{
		var club = FoundClub(JoinSwitch.JoinNeedApproval);
		bob.Ask(new JoinClubMsg { ClubId = club.ClubId });
		// The restart ends both connections, and only Ana logs in again before the approval. Bob's
		// application therefore has to outlast the restart, and his acceptance has to wait for his
		// next login.
		server.Restart();
		ana = server.LoginAgain(ana);
		Assert.True(ana.Ask(new JoinClubPassMsg { UserId = bob.Id }).Succeeded);

		bob = server.LoginAgain(bob);
		Assert.Equal((FirstClubCoins, ClubState.FirstJoin), (bob.Take<FirstJoinClubAwardMsg>().CoinCount, bob.Take<MyClubDataMsg>().State));
		// One more login shows that the bonus is paid once and not at each login.
		Assert.False(server.LoginAgain(bob).Has<FirstJoinClubAwardMsg>());
	}

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void A_player_who_loses_their_club_while_offline_gets_a_mailbox_message(bool isDissolved)
	{
		// FoundClub runs first, as part of the argument, so the club exists when Bob asks to join
		// it.
		bob.Ask(new JoinClubMsg { ClubId = FoundClub().ClubId });
		// Bob stays offline after the restart, so he can't learn of the loss from a direct message
		// and has to find it in his mailbox.
		server.Restart();
		ana = server.LoginAgain(ana);
		ana.Send(isDissolved ? new DissolveClubMsg() : new KickOutClubMemberMsg { UserId = bob.Id });

		Assert.Contains(server.LoginAgain(bob).Take<AllEmailDataMsg>().Emails,
			m => m.Content == (isDissolved ? MailKind.ClubDissolved : MailKind.ClubRemoved).Body);
	}

	[Fact]
	public void Only_the_president_can_manage_the_club()
	{
		var club = FoundClub();
		bob.Ask(new JoinClubMsg { ClubId = club.ClubId });

		Assert.False(bob.Ask(new KickOutClubMemberMsg { UserId = ana.Id }).Succeeded);
		// A refused name change is answered with the name that the club still has, so the reply is
		// compared with the old name.
		Assert.Equal("Night Owls", bob.Ask(new ClubChangeNameMsg { Name = "Mine" }).Name);
		bob.Send(new DissolveClubMsg());
		// If Bob's request had dissolved the club, Ana would have been told.
		Assert.False(ana.Has<DissolveClubMsg>());

		// There is one president, so giving Bob this position takes it from Ana. That is why Bob
		// can remove her below, which failed at the start of the test.
		Assert.True(ana.Ask(new ClubChangeJobPos { UserId = bob.Id, JobPos = ClubJobPos.Cdr }).Succeeded);
		// The client only announces a new president for news of the type CctJobPos.
		Assert.Equal((ClubBroadCastType.CctJobPos, ClubJobPos.Cdr, "Bob"),
			bob.ReceiveMessages().OfType<ClubChatSysMsg>().Last() is var news ? (news.Type, news.JobPos, news.TargetName) : default);
		ana.DiscardMessages();
		Assert.True(bob.Ask(new KickOutClubMemberMsg { UserId = ana.Id }).Succeeded);
		Assert.Equal(ClubState.KickedOut, ana.Ask(new MyClubDataMsg()).State);
	}

	[Fact]
	public void The_new_president_of_a_club_is_notified_immediately()
	{
		bob.Ask(new JoinClubMsg { ClubId = FoundClub().ClubId });
		bob.DiscardMessages();
		ana.Ask(new ExitClubMsg());

		// The pattern "is var" always matches here. It only names the message, so that two of its
		// values can be compared at once.
		Assert.Equal((bob.Id, ClubJobPos.Cdr), bob.Take<ClubChangeJobPos>() is var news ? (news.UserId, news.JobPos) : default);
		// Single also proves that Ana is no longer on the list.
		Assert.Equal(ClubJobPos.Cdr, bob.Take<MyClubDataMsg>().Members.Single().JobPos);
	}

	[Fact]
	public void A_club_is_dissolved_when_its_last_member_leaves()
	{
		FoundClub();
		ana.Ask(new ExitClubMsg());
		// Club names that look alike are refused, so founding the same club again only succeeds if
		// the first one, and Ana's membership in it, are gone.
		Assert.Equal("Night Owls", FoundClub().ClubName);
	}

	/// <summary>
	/// A player may found a club again to correct its name, while other players still see the chat invitation to the first club.
	/// </summary>
	[Fact]
	public void The_id_of_a_dissolved_club_is_never_used_again()
	{
		// The id is checked twice: directly after the club is dissolved, and again after a
		// restart, when the server no longer has the club and still must not reuse its id.
		var first = FoundClub();
		ana.Send(new ChatMsg { MessageContent = "Join us!", ClubId = first.ClubId });
		ana.Ask(new DissolveClubMsg());
		Assert.NotEqual(first.ClubId, FoundClub().ClubId);
		server.Wait(2);
		server.Restart();
		ana = server.LoginAgain(ana);
		ana.Ask(new DissolveClubMsg());

		Assert.NotEqual(first.ClubId, FoundClub().ClubId);
		Assert.Null(ana.Ask(new OtherClubDataMsg { ClubId = first.ClubId }).Club);
		// The invitation must also vanish from the chat history, since it would lead to a club
		// that no longer exists.
		Assert.Empty(server.LoginAgain(bob).Take<InitChatMsg>().ChatMsgList);
	}

	[Theory]
	[InlineData(JoinSwitch.JoinOn, true)]
	[InlineData(JoinSwitch.JoinOff, false)]
	public void Members_can_advertise_their_club_unless_it_is_closed(JoinSwitch join, bool isSent)
	{
		// The club is open at first so that Bob can join. Only then does Ana change the setting
		// under test.
		var club = FoundClub();
		bob.Ask(new JoinClubMsg { ClubId = club.ClubId });
		ana.Send(new ClubChangeBaseSetMsg { JoinSwitch = new() { JoinSwitch = join } });
		// Bob's line has to meet the new setting, so the server takes a step between the two
		// messages.
		server.Step();
		bob.Send(new ChatMsg { MessageContent = "Join us!", ClubId = club.ClubId });

		Assert.Equal(isSent, ana.Has<ChatMsg>());
	}

	/// <summary>
	/// Reads the club from the server's world instead of a client's messages. It looks up the
	/// current world on each call, so it also works after a restart. The player must be in a club,
	/// as the result is declared non-null without a check.
	/// </summary>
	Club ClubOf(ServerClient client) => server.Host.World.Clubs.Of(server.Host.World.Players[client.Id])!;

	[Theory, InlineData(false), InlineData(true)]
	public void A_robot_president_accepts_club_applications_within_two_minutes(bool serverRestarts)
	{
		const uint ClubWithApproval = 12;
		server.Change(bob, player => player.Fans = 5000);
		// Success only means that the application has been received. Membership is checked at the
		// end, after the robot has had time to answer.
		Assert.True(bob.Ask(new JoinClubMsg { ClubId = ClubWithApproval }).Succeeded);
		if (serverRestarts)
		{
			// The pending application and the robot's answer to it must survive the restart.
			server.Restart();
			server.LoginAgain(bob);
		}

		server.Wait(100, step: 5);

		Assert.Equal(ClubWithApproval, ClubOf(bob).Id);
	}

	[Fact]
	public void Robots_join_a_new_club_within_ten_minutes()
	{
		FoundClub();
		server.Wait(600, step: 5);
		var members = ana.Ask(new MyClubDataMsg()).Members;
		// Bob stays outside, so all members but Ana are robots. At least three members are needed
		// because the test promotes the second and removes the third.
		Assert.InRange(members.Count, 3, 12);
		var (viceId, removedId) = (members[1].UserId, members[2].UserId);

		Assert.True(ana.Ask(new ClubChangeJobPos { UserId = viceId, JobPos = ClubJobPos.ViceCdr }).Succeeded);
		// A robot may become vice president, but a real player can't hand the presidency to it.
		Assert.False(ana.Ask(new ClubChangeJobPos { UserId = viceId, JobPos = ClubJobPos.Cdr }).Succeeded);
		Assert.True(ana.Ask(new KickOutClubMemberMsg { UserId = removedId }).Succeeded);
		// Bob asks as an outsider, so this checks the public profile and not just Ana's list of
		// members.
		Assert.Null(bob.Ask(new PlayerDetailedInfoMsg { UserId = removedId }).DetailedInfo.ClubData);

		server.Restart();
		ana = server.LoginAgain(ana);
		Assert.Equal("Night Owls", ana.Ask(new PlayerDetailedInfoMsg { UserId = viceId }).DetailedInfo.ClubData.ClubName);
		// Ana is the only real player in the club. When she leaves, the club ends although robots
		// are still in it, and even the vice president doesn't take it over.
		ana.Ask(new ExitClubMsg());
		Assert.Null(ana.Ask(new PlayerDetailedInfoMsg { UserId = viceId }).DetailedInfo.ClubData);
	}

	[Fact]
	public void Club_members_are_sorted_by_the_fans_they_have_won_for_the_club()
	{
		FoundClub();
		// Waits up to an hour, but stops as soon as the club has seven members, enough for a
		// meaningful order.
		for (var minute = 0; minute < 60 && ClubOf(ana).Members.Count < 7; minute++)
			server.Wait(60, step: 5);
		server.Clock.Advance(4 * 86400);

		var fans = server.LoginAgain(ana).Ask(new MyClubDataMsg()).Members
			.Where(static m => m.JobPos == ClubJobPos.NormalMember).Select(static m => m.ClubLeagueFans).ToList();

		// Equal numbers would count as sorted in any order, so there must be at least three
		// different ones before the order proves anything.
		Assert.True(fans.Distinct().Count() > 2);
		Assert.Equal(fans.OrderDescending(), fans);
	}

	[Fact]
	public void A_robot_applies_to_a_club_soon_after_the_club_is_advertised_in_the_chat()
	{
		var club = FoundClub(JoinSwitch.JoinNeedApproval);
		ana.Send(new ChatMsg { MessageContent = "Join us!", ClubId = club.ClubId });
		server.Wait(21);

		// No real player has applied, so this request can only come from a robot that reacted to
		// the line in the chat.
		Assert.True(ana.Ask(new JoinClubPassMsg { UserId = ana.Take<JoinClubRequestMsg>().UserId }).Succeeded);
		Assert.Equal(2, ClubOf(ana).Members.Count);
	}

	[Fact]
	public void Robots_only_accept_a_club_challenge_if_they_are_members_of_the_club()
	{
		bob.Ask(new JoinClubMsg { ClubId = 1 });
		bob.DiscardMessages();
		// This message tells the server that Bob is in the hub. Questions about a challenge are
		// held back until then.
		bob.Send(new LeagueGroupMsg());
		bob.Send(new InviteFightMsg { RoundCount = 3, IsClubFight = true });
		server.Wait(26);

		// The last message about the challenge names the player who has accepted it, here a robot.
		var challenger = bob.ReceiveMessages().OfType<InviteFightMsg>().Last().ResponseUserId;
		Assert.Contains(ClubOf(bob).Members, m => m.Player == challenger);
	}

	[Fact]
	public void A_new_club_does_not_affect_the_current_club_competition()
	{
		bob.Ask(new JoinClubMsg { ClubId = 1 });
		// The fans are added inside a server request. They give Bob's club a total that can be
		// compared before and after.
		Assert.True(server.Host.World.RunRequest("test",
			() => server.Host.World.ClubMatches.AddFans(server.Host.World.Players[bob.Id], 40)));
		// These values are taken before Ana's club exists. Neither its founding nor the restart
		// and the step after it may change them.
		var (group, fans) = (ClubOf(bob).MatchGroup, server.Host.World.ClubMatches.Fans(ClubOf(bob)));
		Assert.True(group > 0);
		FoundClub();

		server.Restart();
		server.Step();

		Assert.Equal((40, group, fans), (ClubOf(bob).MatchFans, ClubOf(bob).MatchGroup, server.Host.World.ClubMatches.Fans(ClubOf(bob))));
	}

	/// <summary>
	/// Both cases have the same club with a total above zero. Only Bob's own contribution differs,
	/// and it alone decides whether he is rewarded.
	/// </summary>
	[Theory]
	[InlineData(40, true)]
	[InlineData(0, false)]
	public void Active_club_members_are_rewarded_after_the_weekly_competition(int fans, bool isRewarded)
	{
		bob.Ask(new JoinClubMsg { ClubId = 1 });
		server.Change(bob, player => server.Host.World.ClubMatches.AddFans(player, fans));
		server.Clock.Advance(7 * 86400);
		server.Restart();
		server.Step();

		bob = server.LoginAgain(bob);
		// The client asks for the result when its countdown ends, even during a match. The server must wait until the player is in the hub.
		bob.Send(new ClubMatchSettledMsg());
		Assert.False(bob.Has<ClubMatchSettledMsg>());
		// Entering the hub releases the result that the server has held back until now.
		bob.Send(new LeagueGroupMsg());
		var result = bob.Take<ClubMatchSettledMsg>();

		Assert.Equal(ClubOf(bob).LastPlace, result.LastPlace);
		Assert.Equal((isRewarded, true), (result.AwardCoinCount > 0, result.LastClubFans > 0));
		// The result message only announces the amounts. The coins and diamonds themselves come by
		// mail, so both must agree, and without a reward there must be no such attachment.
		var mailedRewards = server.Host.World.Players[bob.Id].Mails.Where(static m => m.Title == MailKind.ClubMatch.Title)
			.SelectMany(static m => m.Attachment.Attach);
		Assert.Equal(isRewarded ? [(Wallet.CoinItem, result.AwardCoinCount), (Wallet.DiamondItem, result.AwardDiamondCount)] : [],
			mailedRewards.Select(static a => (a.GlobalId, a.Count)));
	}

	[Fact]
	public void Online_club_members_see_their_new_competition_group_when_the_week_starts()
	{
		bob.Ask(new JoinClubMsg { ClubId = 1 });
		// Five seconds before the week ends Bob logs in, and the wait of ten seconds then crosses
		// into the new week while he is online.
		server.Clock.Advance(server.Host.World.ClubMatches.SecondsLeft - 5);
		bob = server.LoginAgain(bob);
		bob.DiscardMessages();
		server.Wait(10);

		// The new week is only seconds old, so a club with more than ten fans would still show
		// last week's total.
		Assert.All(bob.Take<ClubMatchGroupMsg>().MatchGroup, static club => Assert.InRange(club.ClubMatchFans, 0, 10));
	}

	[Fact]
	public void Clubs_compete_with_clubs_of_similar_strength()
	{
		FoundClub();
		// Fifteen minutes give robots time to join, as a club needs enough members to compete. The
		// jump of a week then starts a new competition that includes the club.
		server.Wait(900);
		server.Clock.Advance(7 * 86400);
		server.Restart();
		server.Step();

		var world = server.Host.World;
		var group = world.Clubs.All.Where(c => c.MatchGroup == ClubOf(ana).MatchGroup).ToList();
		Assert.InRange(group.Count, 6, 10);
		server.Clock.Advance(6 * 86400);
		server.Step();
		// Ana's club belongs to the group itself. It has played no matches, so it may trail the
		// best club by less than 6 × 6 × 275 = 9900 fans: six days of six wins.
		var best = group.Max(world.ClubMatches.Fans);

		// Six wins a day at the third stadium are enough to win the group.
		Assert.True(world.ClubMatches.Fans(ClubOf(ana)) + 6 * 6 * 275 > best);
	}

	[Theory]
	[InlineData(0, true)]
	[InlineData(6, false)]
	public void A_club_joins_the_weekly_competition_when_it_has_enough_members(int daysIntoWeek, bool joins)
	{
		server.Clock.Advance(daysIntoWeek * 86400);
		bob = server.LoginAgain(bob);
		ana = server.LoginAgain(ana);
		ana.DiscardMessages();
		var club = FoundClub();
		bob.Ask(new JoinClubMsg { ClubId = club.ClubId });
		// Group 0 means that the club doesn't compete. With Ana and Bob it has two members, and
		// Cem is the third, who makes it large enough.
		Assert.Equal(0, ClubOf(ana).MatchGroup);
		ana.DiscardMessages();
		server.Register("Cem").Ask(new JoinClubMsg { ClubId = club.ClubId });

		// If no group message arrives, the list is empty, which is what the late case expects: six
		// days into the week, the club has to stay out.
		var group = ana.ReceiveMessages().OfType<ClubMatchGroupMsg>().LastOrDefault()?.MatchGroup.Select(static c => c.ClubId) ?? [];
		Assert.Equal((joins, joins), (group.Contains(club.ClubId), group.Count() is > 1 and <= 10));
	}

	[Fact]
	public void There_are_always_clubs_that_a_player_can_join()
	{
		server.Change(bob, player => player.Fans = 100);
		Assert.Equal(5, bob.Ask(new NextCanJoinClubsMsg { Count = 5 }).Clubs.Count);
	}

	/// <summary>Starts a friendly match of one round between Ana and Bob.</summary>
	(ServerClient Home, ServerClient Away) StartFriendlyMatch(bool hasWind = false)
	{
		// The handshake has three steps: Ana posts the challenge, Bob requests the match, and Ana
		// confirms him. The message id ties the steps together. Wind is optional and off by
		// default.
		ana.Send(new InviteFightMsg { RoundCount = 1, Declaration = "Who dares?", WindIsHave = hasWind });
		var invite = bob.Take<InviteFightMsg>();
		bob.Send(new InviteFightMsg { MessageId = invite.MessageId, InviteFightGameState = new() { FightPhase = InviteFightPhase.RequestFight } });
		server.Step();
		ana.DiscardMessages();
		bob.DiscardMessages();
		ana.Send(new InviteFightMsg
		{
			MessageId = invite.MessageId,
			InviteFightGameState = new() { FightPhase = InviteFightPhase.InviterConfirmed },
		});

		Assert.Equal(1u, ana.Take<StartInviteMatch>().RoundCount);
		bob.Take<StartInviteMatch>();
		// The server decides who plays at home, and the home player shoots first. Tests must
		// therefore use the returned pair and not assume that it is Ana.
		var (home, away) = ana.Take<StartGameMsg>().HomeType == HomeType.Home ? (ana, bob) : (bob, ana);
		home.Send(new PlayerIntroFinishedMsg());
		away.Send(new PlayerIntroFinishedMsg());
		// Both introductions are over, so after this wait the first shot can be played.
		server.Wait(3);
		return (home, away);
	}

	[Fact]
	public void A_friendly_match_costs_no_energy()
	{
		var (home, away) = StartFriendlyMatch();
		// A round consists of one shot by each side. Home scores and away misses, so home wins
		// 1–0.
		PlayRound(home, away, isGoal: true);
		PlayRound(away, home, isGoal: false);

		Assert.Equal(0u, home.Take<YouWinMsg>().WinerFans);
		away.Take<YouLoseMsg>();
		var result = ana.ReceiveMessages().OfType<InviteFightMsg>().Last().InviteFightGameState;
		// Ana may be on either side, so her own score can be 0 or 1. Only the sum is certain.
		Assert.Equal((InviteFightPhase.NormalExit, 1u), (result.FightPhase, result.InviterScore + result.ResponserScore));
		Assert.Equal(15, server.Host.World.Players[ana.Id].Energy);
	}

	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void A_friendly_match_has_wind_if_the_challenge_includes_wind(bool hasWind)
	{
		var (home, away) = StartFriendlyMatch(hasWind);
		var windDirection = home.Take<StartShootingMsg>().MyWindDir;

		Assert.Equal(hasWind, windDirection != null);
		// Shooter and keeper must see the same wind, or both none, since each client computes the
		// shot itself.
		Assert.Equal(windDirection, away.Take<StartKeepingMsg>().MyWindDir);
	}

	[Fact]
	public void A_friendly_match_keeps_its_rules_after_a_reconnect()
	{
		var (home, away) = StartFriendlyMatch();
		PlayRound(home, away, isGoal: true);
		home.DiscardMessages();

		away.Pipe.Dispose();
		// Ten seconds are short enough for the match to survive. In other tests it is over after
		// 21 seconds.
		server.Wait(10);
		home.Send(new HeartBeat());
		Assert.False(home.Has<OppCancelGame>());
		var reconnected = server.LoginAgain(away);
		reconnected.DiscardMessages();
		// Only on entering the hub does the returning player get the match again: first its rules,
		// then its start, then the results so far.
		reconnected.Send(new LeagueGroupMsg());

		Assert.Equal(1u, reconnected.Take<StartInviteMatch>().RoundCount);
		Assert.False(reconnected.Take<StartGameMsg>().InviteFightCanUseSkill);
		Assert.Equal([true], reconnected.Take<FightStateMsg>().Player1RoundResults);
		server.Wait(3);
		// The away player still has to shoot. A miss ends the match 1–0 for the home player.
		PlayRound(reconnected, home, isGoal: false);
		home.Take<YouWinMsg>();
		reconnected.Take<YouLoseMsg>();
	}

	[Theory]
	[InlineData(true, InviteFightPhase.InviterGiveUp)]
	[InlineData(false, InviteFightPhase.AbnormalExit)]
	public void Giving_up_a_friendly_match_is_not_reported_as_a_disconnect(bool givesUp, InviteFightPhase expectedPhase)
	{
		var (home, away) = StartFriendlyMatch();
		PlayRound(home, away, isGoal: true);
		// Choosing a stadium during a match counts as leaving it on purpose, while a closed pipe
		// is a lost connection.
		if (givesUp)
			ana.Send(new HandleStadiumsMsg { StadiumId = 1 });
		else
			ana.Pipe.Dispose();
		server.Wait(15);
		// The heartbeat divides the 21 seconds of waiting, so that Bob isn't taken for
		// disconnected as well.
		bob.Send(new HeartBeat());
		server.Wait(6);

		var end = bob.ReceiveMessages().OfType<InviteFightMsg>().Last();
		var score = end.InviteFightGameState.InviterScore + end.InviteFightGameState.ResponserScore;
		// The error is the same in both cases, so only the phase tells giving up from a lost
		// connection. The score is 1 whichever side Ana played on.
		Assert.Equal((expectedPhase, InviteFightError.InviterDisconnect, 1u), (end.InviteFightGameState.FightPhase, end.Error, score));
	}

	[Fact]
	public void A_player_who_reconnects_too_late_sees_how_the_friendly_match_ended()
	{
		var (home, away) = StartFriendlyMatch();
		PlayRound(home, away, isGoal: true);
		away.Pipe.Dispose();
		server.Wait(15);
		home.Send(new HeartBeat());
		server.Wait(6);
		home.Take<OppCancelGame>();

		var reconnected = server.LoginAgain(away);
		// The first state after the late login is empty. The real results and the defeat only
		// follow when the client reports that its introduction is over.
		Assert.Equal(new(), reconnected.Take<FightStateMsg>());
		reconnected.Send(new PlayerIntroFinishedMsg());

		Assert.Equal([true], reconnected.Take<FightStateMsg>().Player1RoundResults);
		reconnected.Take<YouLoseMsg>();
	}

	[Fact]
	public void A_friendly_match_ends_when_both_players_have_left()
	{
		StartFriendlyMatch();
		ana.Pipe.Dispose();
		bob.Pipe.Dispose();
		server.Wait(21);

		var reconnected = server.LoginAgain(ana);
		reconnected.DiscardMessages();
		reconnected.Send(new InviteFightMsg { RoundCount = 3 });

		// A player who is still in a match couldn't open a challenge, so the Invite phase shows
		// that the match has ended.
		Assert.Equal(InviteFightPhase.Invite, reconnected.Take<InviteFightMsg>().InviteFightGameState.FightPhase);
	}

	/// <summary>
	/// Plays one shot, not a whole round: callers swap the two players for the second one. Both
	/// clients report the same result, as there would otherwise be a dispute, and both skip the
	/// animation so that the next turn can start.
	/// </summary>
	void PlayRound(ServerClient shooter, ServerClient keeper, bool isGoal)
	{
		shooter.Send(TwoPlayerMatchTests.Shot);
		shooter.Send(new ShootingResultMsg { IsGoal = isGoal });
		keeper.Send(new KeepingResultMsg { IsGoal = isGoal });
		server.Wait(2);
		shooter.Send(new SkipRoundResultAnimation());
		keeper.Send(new SkipRoundResultAnimation());
		server.Wait(2);
	}

	[Fact]
	public void A_new_challenge_cancels_the_players_previous_one()
	{
		FoundClub();
		// Bob isn't in the club, so he doesn't see this first challenge. The only one he gets is
		// the second.
		ana.Send(new InviteFightMsg { RoundCount = 3, IsClubFight = true });
		var first = ana.Take<InviteFightMsg>().MessageId;
		ana.Send(new InviteFightMsg { RoundCount = 3 });

		// Taking the first message above leaves exactly two: the end of the old challenge and then
		// the start of the new one.
		Assert.Equal([(first, InviteFightPhase.AbnormalExit), (bob.Take<InviteFightMsg>().MessageId, InviteFightPhase.Invite)],
			ana.ReceiveMessages().OfType<InviteFightMsg>().Select(i => (i.MessageId, i.InviteFightGameState.FightPhase)));
	}

	/// <summary>
	/// The client shows the number of remaining challenges from one message, but checks the number in the profile before it posts a
	/// challenge.
	/// </summary>
	[Fact]
	public void Players_who_have_used_up_their_challenges_get_new_ones_after_a_while()
	{
		PlayerInviteFightInfo remaining;
		do
		{
			// The pause keeps the short-term chat limit from blocking the requests, so that the
			// loop really uses up the challenges, one at a time.
			server.Wait(6);
			ana.Ask(new InviteFightMsg { RoundCount = 3 }, out remaining);
		}
		while (remaining.RemainTimes > 0);
		// The server itself says how long the refill takes, so the clock moves by just that time.
		server.Clock.Advance(remaining.TimeToRefresh);
		ana = server.LoginAgain(ana);
		ana.DiscardMessages();

		Assert.Equal(remaining.InviteFightTotalTimes, ana.Ask(new ResetPlayerInviteFightInfo()).RemainTimes);
		Assert.Equal((uint)remaining.InviteFightTotalTimes, ana.Take<PushPlayerDataMsg>().Data.InviteFightRemainTimes);
	}

	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void A_club_challenge_is_cancelled_when_its_author_is_no_longer_a_member(bool isDissolved)
	{
		var club = FoundClub();
		bob.Ask(new JoinClubMsg { ClubId = club.ClubId });
		bob.DiscardMessages();
		bob.Send(new InviteFightMsg { RoundCount = 3, IsClubFight = true });
		var inviteId = ana.Take<InviteFightMsg>().MessageId;
		// Removes the copy of the challenge that Bob got himself, so that the cancellation is the
		// only one left to find.
		bob.DiscardMessages();

		ana.Send(isDissolved ? new DissolveClubMsg() : new KickOutClubMemberMsg { UserId = bob.Id });
		// Ana tries to accept the cancelled challenge. Bob must not hear of it, so he still gets
		// exactly one message.
		ana.Send(new InviteFightMsg { MessageId = inviteId, InviteFightGameState = new() { FightPhase = InviteFightPhase.RequestFight } });
		server.Step();

		Assert.Equal(InviteFightPhase.AbnormalExit,
			Assert.Single(bob.ReceiveMessages().OfType<InviteFightMsg>()).InviteFightGameState.FightPhase);
	}

	[Fact]
	public void Removing_a_club_member_cancels_the_challenge_they_have_accepted()
	{
		var club = FoundClub();
		bob.Ask(new JoinClubMsg { ClubId = club.ClubId });
		ana.Send(new InviteFightMsg { RoundCount = 3, IsClubFight = true });
		var inviteId = bob.Take<InviteFightMsg>().MessageId;
		bob.Send(new InviteFightMsg { MessageId = inviteId, InviteFightGameState = new() { FightPhase = InviteFightPhase.RequestFight } });
		server.Step();

		// The removal falls between Bob's request and Ana's confirmation, so the confirmation has
		// to be ignored.
		ana.Send(new KickOutClubMemberMsg { UserId = bob.Id });
		ana.Send(new InviteFightMsg
		{
			MessageId = inviteId,
			InviteFightGameState = new() { FightPhase = InviteFightPhase.InviterConfirmed },
		});

		Assert.False(ana.Has<StartGameMsg>() || bob.Has<StartGameMsg>());
	}

	/// <summary>Otherwise, a player who accepts the challenge would wait for someone who is already playing.</summary>
	[Fact]
	public void Starting_another_match_cancels_the_players_open_challenge()
	{
		ana.Send(new InviteFightMsg { RoundCount = 3 });
		// Takes the opening message, so that the next one Bob finds is the cancellation.
		bob.Take<InviteFightMsg>();
		ana.Send(new ChallengeMsg { ChallengeType = ChallengeType.ChallengeNormal });
		for (var seconds = 0; !ana.Has<StartGameMsg>() && seconds < 20; seconds++)
			server.Wait(1);

		Assert.Equal(InviteFightError.InviterIsMatching, bob.Take<InviteFightMsg>().Error);
	}

	[Fact]
	public void No_match_starts_if_a_player_withdraws_from_an_accepted_challenge()
	{
		ana.Send(new InviteFightMsg { RoundCount = 3 });
		var inviteId = bob.Take<InviteFightMsg>().MessageId;
		// InviterGiveUp isn't reserved for the author: the player who has accepted sends it too,
		// to withdraw.
		foreach (var phase in new[] { InviteFightPhase.RequestFight, InviteFightPhase.InviterGiveUp })
			bob.Send(new InviteFightMsg { MessageId = inviteId, InviteFightGameState = new() { FightPhase = phase } });
		server.Step();
		Assert.Equal(InviteFightError.TimeOut, bob.ReceiveMessages().OfType<InviteFightMsg>().Last().Error);

		ana.Send(new InviteFightMsg
		{
			MessageId = inviteId,
			InviteFightGameState = new() { FightPhase = InviteFightPhase.InviterConfirmed },
		});
		Assert.False(ana.Has<StartGameMsg>() || bob.Has<StartGameMsg>());
	}

	/// <summary>Otherwise, a single player could end every challenge in the world chat.</summary>
	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void A_challenge_reopens_for_other_players_when_someone_withdraws_from_it(bool withdrawsExplicitly)
	{
		var cem = server.Register("Cem");
		ana.Send(new InviteFightMsg { RoundCount = 1 });
		var inviteId = bob.Take<InviteFightMsg>().MessageId;
		Answer(bob, InviteFightPhase.RequestFight);
		if (withdrawsExplicitly)
			Answer(bob, InviteFightPhase.InviterGiveUp);
		else
		{
			bob.Pipe.Dispose();
			server.Step();
			// Ana confirms an opponent who has gone. Instead of starting a match, this has to open
			// the challenge again.
			Answer(ana, InviteFightPhase.InviterConfirmed);
			bob = server.LoginAgain(bob);
		}
		var challenge = cem.ReceiveMessages().OfType<InviteFightMsg>().Last();
		// A responder id of 0 means that nobody holds the challenge, so others can accept it.
		Assert.Equal((InviteFightPhase.Invite, 0u), (challenge.InviteFightGameState.FightPhase, challenge.ResponseUserId));

		ana.DiscardMessages();
		// Bob may not accept a second time. He is told that the challenge is over for him, and Ana
		// isn't asked again, while Cem can still play.
		Answer(bob, InviteFightPhase.RequestFight);
		Assert.Equal(InviteFightPhase.AbnormalExit, bob.ReceiveMessages().OfType<InviteFightMsg>().Last().InviteFightGameState.FightPhase);
		Assert.False(ana.Has<InviteFightMsg>());
		Answer(cem, InviteFightPhase.RequestFight);
		Answer(ana, InviteFightPhase.InviterConfirmed);
		cem.Take<StartInviteMatch>();

		void Answer(ServerClient client, InviteFightPhase phase)
		{
			client.Send(new InviteFightMsg { MessageId = inviteId, InviteFightGameState = new() { FightPhase = phase } });
			server.Step();
		}
	}

	[Fact]
	public void The_author_of_a_challenge_is_only_asked_about_the_latest_opponent()
	{
		var cem = server.Register("Cem");
		ana.Send(new InviteFightMsg { RoundCount = 1 });
		var inviteId = bob.Take<InviteFightMsg>().MessageId;
		ana.DiscardMessages();
		foreach (var (client, phase) in new[]
		{
			(bob, InviteFightPhase.RequestFight), (bob, InviteFightPhase.InviterGiveUp), (cem, InviteFightPhase.RequestFight),
		})
		{
			client.Send(new InviteFightMsg { MessageId = inviteId, InviteFightGameState = new() { FightPhase = phase } });
			server.Step();
		}
		// The questions have to wait until Ana returns to the hub.
		ana.DiscardMessages();
		// Ana hasn't been in the hub so far, so this message releases the waiting question. Bob's
		// withdrawn request must have been dropped by then.
		ana.Send(new LeagueGroupMsg());

		Assert.Equal("Cem", Assert.Single(ana.ReceiveMessages().OfType<InviteFightMsg>()).ResponerName);
	}

	/// <summary>The challenge may be meant for the past opponent, who may be busy at the moment.</summary>
	[Theory]
	[InlineData(0)]
	[InlineData(1)]
	[InlineData(-1)]
	public void A_past_opponent_has_a_minute_to_accept_a_challenge_before_a_robot_does(int clockChangeInHours)
	{
		// This match makes Bob a past opponent of Ana. It is abandoned at once, and both are then
		// free for the new challenge.
		var (_, away) = StartFriendlyMatch();
		away.Send(new HandleStadiumsMsg { StadiumId = 1 });
		server.Step();
		ana.Send(new LeagueGroupMsg());
		ana.DiscardMessages();
		ana.Send(new InviteFightMsg { RoundCount = 1 });
		server.Step();
		// Moves the clock by an hour forwards, backwards or not at all. The minute has to be
		// measured independently of it, or the robot would come too early or too late.
		server.Clock.Set(server.Clock.GetUtcNow().AddHours(clockChangeInHours));
		Wait(58);
		Assert.Equal(InviteFightPhase.Invite, ana.ReceiveMessages().OfType<InviteFightMsg>().Last().InviteFightGameState.FightPhase);
		// 58 + 30 = 88 seconds have now passed, so the minute is over and the robot must have
		// accepted.
		Wait(30);
		Assert.Equal(InviteFightPhase.WaitInviterConfirm,
			ana.ReceiveMessages().OfType<InviteFightMsg>().Last().InviteFightGameState.FightPhase);

		void Wait(int seconds)
		{
			// Both clients send a heartbeat every two seconds, so neither is taken for
			// disconnected during the long wait.
			for (; seconds > 0; seconds -= 2, server.Wait(2))
				foreach (var client in new[] { ana, bob })
					client.Send(new HeartBeat());
		}
	}

	/// <summary>The limit applies whether the opponent declines or the player takes the request back.</summary>
	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void A_player_can_only_send_a_few_rematch_requests_per_minute(bool isRefused)
	{
		var (_, away) = StartFriendlyMatch();
		away.Send(new HandleStadiumsMsg { StadiumId = 1 });
		server.Step();
		var requestCount = 0;
		for (var second = 0; second < 60; second++, server.Wait(1))
		{
			bob.DiscardMessages();
			// Naming Bob as the responder makes this a direct request to him instead of an open
			// challenge.
			ana.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = bob.Id });
			var questions = bob.ReceiveMessages().OfType<InviteFightMsg>();
			// If no question reaches Bob, the limit has blocked the request. The loop then waits a
			// second and tries again, 60 times in all.
			if (questions.FirstOrDefault(static i => i.InviteFightGameState.FightPhase == InviteFightPhase.Invite) is not { } question)
				continue;

			requestCount++;
			(isRefused ? bob : ana).Send(new InviteFightMsg
			{
				MessageId = question.MessageId,
				InviteFightGameState = new() { FightPhase = InviteFightPhase.InviterGiveUp },
			});
			// The request is now closed by either Bob or Ana, so the next one counts as new.
			server.Step();
		}

		Assert.InRange(requestCount, 1, 4);
	}

	[Fact]
	public void A_player_cannot_flood_the_club_chat_with_challenges()
	{
		var club = FoundClub();
		bob.Ask(new JoinClubMsg { ClubId = club.ClubId });
		bob.DiscardMessages();
		// Ana sends 10 × 25 = 250 challenges. Cancellations are messages of the same type, so they
		// count towards the 20 as well.
		for (var second = 0; second < 10; second++, server.Wait(1))
			for (var i = 0; i < 25; i++)
				ana.Send(new InviteFightMsg { RoundCount = 3, IsClubFight = true });

		Assert.InRange(bob.ReceiveMessages().OfType<InviteFightMsg>().Count(), 1, 20);
	}

	[Fact]
	public void Repeatedly_joining_and_leaving_a_club_does_not_flood_its_news()
	{
		var club = FoundClub();
		// This notice creates the piece of club news that must still exist at the end of the test.
		ana.Send(new ClubChangeBaseSetMsg { NoticeBoard = new() { NoticeBoard = "Hello" } });
		ana.DiscardMessages();
		// Bob joins and leaves 300 times within 30 seconds, but Ana may get no more than 30
		// messages about it.
		for (var i = 0; i < 300; i++, server.Wait(0.1))
		{
			bob.Send(new JoinClubMsg { ClubId = club.ClubId });
			bob.Send(new ExitClubMsg());
		}

		Assert.InRange(ana.ReceiveMessages().Count, 1, 30);
		// A player may join and leave a club once a minute. This must not displace older club news.
		for (var i = 0; i < 60; i++, server.Wait(60, step: 20))
		{
			bob.Send(new JoinClubMsg { ClubId = club.ClubId });
			bob.Send(new ExitClubMsg());
			// This loop lasts an hour, so Ana has to show regularly that she is still connected.
			ana.Send(new HeartBeat());
		}
		Assert.Contains(server.Host.World.Clubs.Find(club.ClubId)!.Notes, static n => n.Type == ClubBroadCastType.CctNoticeBoard);
	}

	[Fact]
	public void Club_names_that_look_alike_are_refused()
	{
		FoundClub();
		// Bob can pay, so the refusal must come from the name, in which a Cyrillic letter replaces
		// the Latin O.
		server.Change(bob, static player => player.Diamonds = 100);
		bob.Send(new CreateClubMsg
		{
			ClubName = "Night \u041Ewls",
			Flag1 = "clubicon_front01",
			Flag1Color = "E63946FF",
			Flag2 = "clubicon_back01",
			Flag2Color = "F9C74FFF",
		});

		Assert.False(bob.Has<MyClubDataMsg>());
		// A club may take a name that looks like its own.
		Assert.True(ana.Ask(new ClubChangeNameMsg { Name = "NIGHT OWLS" }).Succeeded);
	}

	/// <param name="isFriendInMatch">Whether Bob is a friend of Ana, but has paused a match against a robot</param>
	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void A_robot_accepts_a_challenge_if_no_player_does(bool isFriendInMatch)
	{
		var world = server.Host.World;
		if (isFriendInMatch)
		{
			// Two matches by choice are recorded directly in the world, which spares the test from
			// playing them.
			for (var time = 0; time < 2; time++)
				world.RunRequest("test", () => world.Matches.Acquaintances.RecordMatch(ana.Id, bob.Id, byChoice: true));
			// Bob searches for Ana, who doesn't come, and has a match after seven seconds. Without
			// it he would not count as busy.
			bob.Send(new ChallengeMsg { Room = "Ana", ChallengeType = ChallengeType.ChallengeNormal });
			server.Wait(7);
			Assert.NotNull(world.Matches.Of(bob.Id));
		}
		ana.Send(new InviteFightMsg { RoundCount = 3 });
		server.Step();
		ana.DiscardMessages();
		// The robot waits until Bob has had time to accept.
		for (var seconds = isFriendInMatch ? 150 : 60; seconds > 0; seconds -= 10)
		{
			bob.Send(new HeartBeat());
			server.Wait(10);
		}
		// Ana isn't in the hub, so the client couldn't show the question yet.
		Assert.False(ana.Has<InviteFightMsg>());
		// Entering the hub releases the question whether Ana wants to play against the robot.
		ana.Send(new LeagueGroupMsg());

		var question = ana.ReceiveMessages().OfType<InviteFightMsg>().Last();
		Assert.Equal(InviteFightPhase.WaitInviterConfirm, question.InviteFightGameState.FightPhase);
		ana.Send(new InviteFightMsg
		{
			MessageId = question.MessageId,
			InviteFightGameState = new() { FightPhase = InviteFightPhase.InviterConfirmed },
		});
		ana.Take<StartGameMsg>();
	}
}
