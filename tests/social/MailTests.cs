/*
 * Exercises the mailbox from both ends: some tests tap through the mail windows like a player,
 * others post mails on the running server or hand messages straight to the client's
 * `EmailManager`. Each test creates its own `GameUnderTest` and registers a player first, since
 * the mails belong to that player. Where a test replaces the mails on the server, it then restarts
 * the game and returns to the hub, so that the client shows the new list. Results are read from
 * displayed texts, from the client's `DataCenter` and `EmailManager`, or from the server's player
 * object.
 */
using Engine;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public class MailTests
{
	[Fact]
	public void A_collected_reward_is_no_longer_offered_in_its_mailbox_message()
	{
		using var game = new GameUnderTest("mail");
		game.Register("Mia");
		Assert.Equal("1", game.Find("EmailCountText")!.Get<Text>()!.Value);
		// Only the direction of the change is checked later, so the test doesn't depend on how
		// many coins the mail grants.
		var coinsBefore = DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount;

		game.Tap("Email");
		game.SaveScreenshot("box");
		game.Tap("VC_EmailInfo(Clone)");
		game.SaveScreenshot("letter");
		game.Tap("attachmentGiftBtn");
		game.SaveScreenshot("gifts", 0.4);
		game.OpenChest();
		game.SaveScreenshot("taken", 1.5);
		var coinsAfter = DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount;
		Assert.True(coinsAfter > coinsBefore);
		game.Tap("VC_EmailInfo(Clone)");
		game.SaveScreenshot("taken-letter");
		Assert.False(game.Shows("attachmentGiftBtn"));
		game.Tap("Back");
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		Assert.False(game.Shows("EmailTip"));

		game.Restart();
		game.ToHub();
		Assert.False(game.Shows("EmailTip"));
		// Comparing with `coinsAfter` shows that the restart neither loses the collected coins nor
		// grants them a second time.
		Assert.Equal(coinsAfter, DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount);
		game.Tap("Email");
		game.Tap("VC_EmailInfo(Clone)");
		Assert.False(game.Shows("attachmentGiftBtn"));
		Nothing.In(game.UnexpectedErrors);
	}

	/// <summary>When the player collects the rewards, the server's response can't list these types.</summary>
	[Fact]
	public void All_rewards_in_a_mailbox_message_are_shown()
	{
		using var game = new GameUnderTest("mail-things");
		game.Register("Mia");
		// These rewards are career energy, ad tickets, membership points, a permanent ad ticket for repairing winning streaks, and a higher
		// energy limit.
		(uint Id, int Count)[] rewards = [(10007, 2), (10008, 3), (10009, 40), (10010, -1), (10018, 1)];
		game.Server.World.RunRequest("test", () =>
		{
			var player = game.Server.World.Online.Values.Single().Player;
			// Removes the mail that a new player starts with. Its reward would otherwise add
			// entries to the list that is compared below.
			player.Mails.Clear();
			// A mail without a reward has nothing to collect, but collecting everything must still
			// mark it as read.
			game.Server.World.Mailbox.Post(player, Server.MailKind.ClubRemoved, []);
			game.Server.World.Mailbox.Post(player, Server.MailKind.Bet, [new(10007, 1)]);
			game.Server.World.Mailbox.Post(player, Server.MailKind.Bet, [.. rewards.Select(static t => new Server.Grant(t.Id, t.Count))]);
		});
		game.Restart();
		game.ToHub();
		game.Tap("Email");
		game.Tap("GetAllAttachmentBtn");
		game.SaveScreenshot("gifts", 1);
		// Item 10007 is in two mails and is shown once with the sum, 1 + 2 = 3. The count -1 of
		// item 10010 is displayed as ∞.
		Assert.Equal(["3", "3", "40", "∞", "1"],
			World.All<Text>().Where(static t => t.Node is { Name: "GiftName", ActiveInTree: true }).Select(static t => t.DisplayedText));
		// All mails in the list are now marked as read, including those without a reward.
		Assert.All(game.Server.World.Online.Values.Single().Player.Mails, static m => Assert.True(m.Readed));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Deleting_an_open_mailbox_message_closes_its_window()
	{
		using var game = new GameUnderTest("mail-gone");
		game.Register("Mia");
		game.Tap("Email");
		game.Tap("VC_EmailInfo(Clone)");
		game.Until(() => game.CanTap("attachmentGiftBtn"), "the mail");
		// Deletes the mail through the manager instead of a button, so the open window has to
		// notice by itself that its mail is gone.
		EmailManager.Instance.DeleteEmail(EmailManager.Instance.GetAllEmails()[0].Id);
		game.Until(() => !game.Shows("attachmentGiftBtn"), "the mail to close", 2);
		Nothing.In(game.Errors);
	}

	/// <summary>The server's response can only name one type of chest per mail.</summary>
	[Fact]
	public void Different_chests_in_a_mailbox_message_are_listed_separately()
	{
		using var game = new GameUnderTest("mail-kinds");
		game.Register("Mia");
		var world = game.Server.World;
		world.RunRequest("test", () =>
		{
			var player = world.Online.Values.Single().Player;
			player.Mails.Clear();
			world.Mailbox.Post(player, Server.MailKind.MatchReward, [new(Server.FreeChests.Small, 1), new(Server.FreeChests.Equipment, 2)]);
			world.Mailbox.Post(player, Server.MailKind.Bet, [new(10007, 3)]);
		});
		game.Restart();
		game.ToHub();
		game.Tap("Email");
		game.Tap("GetAllAttachmentBtn");
		game.SaveScreenshot("gifts", 1);
		// The 3 belongs to item 10007 from the second mail, the 1 and the 2 to the two chests from
		// the first. If the chests were merged under one type, there would be only two entries.
		Assert.Equal(["3", "1", "2"],
			World.All<Text>().Where(static t => t.Node is { Name: "GiftName", ActiveInTree: true }).Select(static t => t.DisplayedText));
		Nothing.In(game.Errors);
	}

	/// <summary>Servers can choose their own item IDs, so the client must not depend on them.</summary>
	[Fact]
	public void Chests_from_a_mailbox_message_are_opened_in_order()
	{
		using var game = new GameUnderTest("mail-chests");
		game.Register("Mia");
		const uint SmallSkillPack = 10033, IdOffset = 100000;
		var world = game.Server.World;
		// The reply is filled by the server code but passed to the client by hand, so that its IDs
		// and the order of its chests can be changed in between.
		var reply = new GetAttachmentMsg { Succeeded = true };
		world.RunRequest("test", () =>
		{
			var player = world.Online.Values.Single().Player;
			// The skill pack comes first in the mail, so it must also be opened first. `Post`
			// appends the mail, which is why `Mails[^1]` finds it within the same request.
			world.Mailbox.Post(player, Server.MailKind.Bet, [new(SmallSkillPack, 1), new(Server.FreeChests.Small, 1)]);
			reply.Id.Add(player.Mails[^1].Id);
			reply.Attachments.Add(world.Mailbox.Take(player, player.Mails[^1], []));
		});
		game.Tap("Email");
		// The IDs are changed in a clone, because the server keeps using its own catalogue. The
		// client's catalogue and the reply must be shifted by the same offset, for example from
		// 10033 to 110033, or the client couldn't look up the chests.
		var items = world.Catalogues.Items.Message.Clone();
		foreach (var item in items.Indexes)
			if (item.IndexType is ECSIndexes.Types.IndexType.ChestDrop or ECSIndexes.Types.IndexType.SkillPack)
				item.GlobalId += IdOffset;
		ECSIndexHelper.Instance.SetEcxIndex(items);
		var attachment = reply.Attachments[0];
		attachment.Chest.ChestId += IdOffset;
		// `Reverse` is evaluated lazily, so `ToArray` has to copy the chests before `Clear`
		// empties the list they come from. The reversed contents ensure that the client can't just
		// open them in the order of this list.
		var chests = attachment.ChestContent.Reverse().ToArray();
		attachment.ChestContent.Clear();
		foreach (var chest in chests)
			attachment.ChestContent.Add(new ChestContent(chest) { ChestLvId = chest.ChestLvId + (int)IdOffset });

		EmailManager.Instance.ReciveMessage(reply);
		game.SaveScreenshot("pack", 1);
		Assert.Equal("Skill pack", game.Find("ChestNameText")!.Get<Text>()!.DisplayedText);
		Assert.Same(ResourceManager.Instance.Load<Sprite>(GiftHelper.GetSkillPackIcon(3)), game.Find("ChestImage")!.Get<Image>()!.Sprite);
		game.Tap("Button");
		game.SaveScreenshot("chest", 1);
		Assert.Equal("Free chest", game.Find("ChestNameText")!.Get<Text>()!.DisplayedText);
	}

	[Fact]
	public void A_mailbox_message_about_a_bet_names_the_match()
	{
		using var game = new GameUnderTest("mail-bet");
		game.Register("Mia");
		// The player has bet only on match 8. It is in the middle of the list, so a client that
		// simply took the first or last match would fail.
		DataCenter.Instance.ReciveMessage(new GetGamblingsMsg
		{
			EventList =
			{
				new GamblingEventMsg { RuleId = 7, Title = "Owls - Gulls" },
				new GamblingEventMsg { RuleId = 8, Title = "Boats - Kites" },
				new GamblingEventMsg { RuleId = 9, Title = "Drums - Boots" },
			},
			MyEventList = { new PlayerGamblingEventMsg { RuleId = 8 } },
		});
		game.OnServer(static (world, me) => world.Mailbox.Post(me.Player, Server.MailKind.Bet, [new(10001, 700)]));
		game.Wait(0.5);
		game.Tap("Email");
		game.Tap("VC_EmailInfo(Clone)");
		game.SaveScreenshot("letter");
		Assert.Contains(World.All<Text>(), static t => t.Node.ActiveInTree && t.DisplayedText.Contains("Boats - Kites"));
		Nothing.In(game.Errors);
	}

	/// <summary>
	/// Times are in seconds, so a day is 86400. The deletion time is never reached, and the content
	/// is a format placeholder that must come out unchanged.
	/// </summary>
	static Email CreateMail(uint id, long day, bool isRead = false) =>
		new() { Id = id, RecTime = day * 86400, DelTime = long.MaxValue, Readed = isRead, Title = $"{id}", Content = "{0}" };

	[Fact]
	public void Unread_mailbox_messages_are_listed_before_read_ones_that_are_up_to_100_days_newer()
	{
		using var game = new GameUnderTest("mail-order");
		game.Register("Mia");
		var mails = EmailManager.Instance;
		mails.ReciveMessage(new AllEmailDataMsg
		{
			Emails =
			{
				CreateMail(1, 10), CreateMail(2, 12, isRead: true), CreateMail(3, 10), CreateMail(4, 111, isRead: true), CreateMail(5, 11),
			},
		});
		// An unread mail ranks as if it were 100 days newer. That gives 111 for mail 5, 111 for
		// mail 4, 110 for mails 3 and 1, and 12 for mail 2. Where two are equal, the higher ID
		// comes first.
		Assert.Equal([5u, 4, 3, 1, 2], MailIds());

		// A new mail stays at the end until the mailbox is opened, even though it ranks highest
		// with 112 + 100 = 212.
		mails.ReciveMessage(new NewEmailMsg { Email = CreateMail(6, 112) });
		Assert.Equal(6u, MailIds()[^1]);
		game.Tap("Email");
		Assert.Equal(6u, MailIds()[0]);
		// No mail has the ID 99, and the client must ignore it. Once mail 5 is read, it loses its
		// 100 days and drops from 111 to 11, behind mail 2 with 12.
		mails.ReciveMessage(new DeleteEmailMsg { Succeeded = true, Id = { 3, 99 } });
		mails.ReciveMessage(new ReadEmailMsg { Succeeded = true, Id = 5 });
		Assert.Equal([6u, 4, 1, 2, 5], MailIds());
		// Text from other players must not be treated as a format string.
		Assert.Equal("{0}", mails.GetEmailContent(mails.GetEmail(1)!));

		uint[] MailIds() => [.. mails.GetAllEmails().Select(m => m.Id)];
	}

	/// <summary>
	/// The content holds a text key and its arguments, separated by `|`. In the first case, 30 is
	/// inserted as it is, while 2 is turned into the name of the league.
	/// </summary>
	[Theory]
	[InlineData("league_reward", "TXT_Mail_League_Body|30|2", "You finished no. 30 in the Park League. Here's your reward!")]
	[InlineData("", Texts.BetMail + "|Amber Foxes - Blue Herons", "Amber Foxes - Blue Herons: your reward is ready!")]
	public void A_mailbox_message_about_a_reward_names_the_league_or_match_that_earned_it(
		string mailKind, string content, string expectedText)
	{
		using var game = new GameUnderTest("mail-late");
		game.Register("Mia");
		Assert.Equal(expectedText, EmailManager.Instance.GetEmailContent(new() { IsId = 1, Extra = mailKind, Content = content }));
	}

	[Fact]
	public void Deleting_mailbox_messages_with_uncollected_rewards_asks_for_confirmation()
	{
		using var game = new GameUnderTest("mail-delete");
		game.Register("Mia");
		var world = game.Server.World;
		var player = world.Online.Values.Single().Player;
		// `player` is the server's live object, so the coins have to be copied before any reward
		// is collected.
		var coins = player.Coins;
		world.RunRequest("test", () => world.Mailbox.Post(player, Server.MailKind.MatchReward, [new(10001, 700), new(10002, 5)]));
		game.Wait(0.5);
		game.Tap("Email");
		game.Tap("DeleteAllEmailBtn");
		game.SaveScreenshot("ask");
		game.Tap("getAttachmentBtnAll");
		// Either a button to confirm or the reward display may appear first, and both mean that
		// the rewards have arrived.
		game.Until(() => game.CanTap("OKButton") || game.Shows("RewardWord(Clone)"), "the rewards");
		// The coins are compared while the rewards are still on display, so the client must have
		// booked them by then.
		Assert.Equal((uint)coins + 850, DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount);
		game.TakeGifts();
		game.OpenChest();
		// Nothing is left to collect now, so the same button deletes the mails without asking
		// again.
		game.Tap("DeleteAllEmailBtn");
		game.Until(() => game.Shows("NoEmailText"), "the empty mailbox");
		game.SaveScreenshot("empty");
		Assert.Empty(player.Mails);
	}
}
