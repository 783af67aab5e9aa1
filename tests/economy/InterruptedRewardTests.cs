/*
 * Runs each entry of a table of reward sources against an interruption, within one game per test
 * case. A source prepares the player on the server, opens a page and builds a request; the test
 * then sends the request and interrupts the game before or after the reply. What the player sees
 * goes into one shared list from two places: a drawing handler notes flying icons, and the loop
 * that returns to the hub notes reward windows as they close. The list must therefore be cleared
 * before each request. Ownership is read from the server's session, but the marks for new items
 * come from the client.
 */
using System.Security.Cryptography;
using System.Text;
using Google.Protobuf;
using Server;
using Zt4Proto;
using ZT4.Client;
using World = Server.World;

namespace Tests;

/// <summary>
/// Interrupts every way to get a reward. Afterwards, the player must see the reward exactly once, and its items must be marked as new.
/// </summary>
public sealed class InterruptedRewardTests : IDisposable
{
	/// <summary>
	/// DailyTask is both part of the counter names on the server and the type in the client's
	/// request, so the two must stay the same number.
	/// </summary>
	const uint EquipmentChest = 30101, GrassRunners = 1202, DailyTask = 1;

	/// <summary>Use long frames, so that the test finishes in time on slow computers.</summary>
	readonly GameUnderTest game = new("interrupted-rewards") { FrameTime = 0.1f };

	/// <summary>The rewards that the player has seen since the last interruption.</summary>
	readonly List<string> seenRewards = [];

	static ViewManager Views => ViewManager.Instance;

	/// <param name="Prepare">Gives the player what they need to get the reward</param>
	/// <param name="OpenPage">Opens the page or window that normally shows the reward</param>
	sealed record RewardSource(Action<World, Session> Prepare, Action<GameUnderTest> OpenPage, Func<IMessage> Request);

	/// <summary>
	/// The same key signs the receipts and is handed to the server as SimulatedKey, so the
	/// signatures match.
	/// </summary>
	static readonly RSA shopKey = RSA.Create();

	/// <summary>
	/// Each call creates a new order ID, so payments from repeated calls can be told apart.
	/// </summary>
	static GoogleBuyItem CreatePayment(string product)
	{
		var receipt = $$"""{"orderId":"{{Guid.NewGuid()}}","productId":"{{product}}","purchaseToken":"1"}""";
		// The signature covers the exact UTF-8 bytes of the receipt. The same string must be sent
		// along, because even a changed space would invalidate it.
		var signature = shopKey.SignData(Encoding.UTF8.GetBytes(receipt), HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
		return new() { Sku = product, SigntureData = receipt, Signture = Convert.ToBase64String(signature) };
	}

	/// <summary>
	/// Requests are passed as functions because some of them read store data. They are built when
	/// the source has its turn, not when the table is initialized.
	/// </summary>
	static RewardSource InStore(Func<IMessage> request) =>
		new(static (_, _) => { }, static _ => Views.SwitchView(ViewID.NewStoreView), request);

	/// <summary>
	/// Posts one mail for each reward, then claims whatever mails are unclaimed at the time of the
	/// request. Two rewards thus lead to two mails but a single request with both IDs.
	/// </summary>
	static RewardSource InMailbox(params Grant[] rewards) => new(
		(world, me) =>
		{
			foreach (var reward in rewards)
				world.Mailbox.Post(me.Player, MailKind.MatchReward, [reward]);
		},
		static game => game.Tap("Email"),
		static () =>
		{
			var mails = EmailManager.Instance.GetAllEmails().Where(EmailManager.HasUnclaimedRewards);
			return new GetAttachmentMsg { Id = { mails.Select(static m => m.Id) } };
		});

	static StoreManager Store => StoreManager.Instance;

	/// <summary>
	/// Skips chests that are free at the moment, so that the request really pays with diamonds.
	/// Throws if no such chest is on sale.
	/// </summary>
	static uint DiamondChest => Store.chestStoreData.ChestsData.First(static c => c.GemPrice > 0 && !Store.IsFree(c.ChestLvId)).ChestLvId;

	static string FreePack => IapPackManager.Instance.OnSale(daily: true).First(static p => p.Price == 0).GoogleId;

	/// <summary>
	/// All ways to get a reward that the server pays in response to a request. When you add one to the game, add it here, too.
	/// </summary>
	static readonly Dictionary<string, RewardSource> sources = new()
	{
		["chest"] = InStore(static () => new ChSShopChestMsg { ChestLvId = DiamondChest, Type = BuyType.Gem }),
		["coins"] = InStore(static () => new CoSShopCoinPackMsg { CoinPackId = 1 }),
		["equipment"] = InStore(static () => new BuyEquip { Id = Store.dailyStoreData.Equip.EpicEquipId }),
		["discounted equipment"] = new(
			static (world, me) =>
			{
				// The result isn't used here. The call comes first because the next lines
				// overwrite the first offer in the player's shop with five items, none of them
				// bought.
				world.DailyShop.Discounts(me.Player);
				var offer = me.Player.Shop.Discounts;
				(offer.Type1Id, offer.Type1Count, offer.Type1BoughtCount) = (GrassRunners, 5, 0);
			},
			static _ => Views.SwitchView(ViewID.NewStoreView),
			static () => new BuyDiscountItemMsg { Id = GrassRunners }),
		["skill"] = InStore(static () => new ISShopItemMsg { ItemId = 1 }),
		["free pack"] = InStore(static () => new BuyIapPackMsg { PackId = FreePack }),
		["pack for real money"] = new(
			static (world, _) => world.Signatures.SimulatedKey = static _ => shopKey,
			static _ => Views.SwitchView(ViewID.NewStoreView),
			static () => CreatePayment("package_1")),
		["weekly bag"] = new(
			static (_, _) => { },
			static _ => Views.SwitchView(ViewID.StoreView),
			static () => new ASShopGiftBagMsg { GiftBagId = Store.activityStoreData.GiftBags[0].Id }),
		["lucky wheel"] = new(
			static (_, me) => me.Player.ExtraTurns = 1,
			static _ => Win_ActivitiesGiftBag.Open(),
			static () => new LoteryMsg { LoteryType = LoteryType.GemLotery }),
		["mail"] = InMailbox(new Grant(EquipmentChest, 1)),
		["all mails"] = InMailbox(new(EquipmentChest, 1), new(Wallet.DiamondItem, 5)),
		["daily login"] = new(
			static (world, me) =>
			{
				world.DailyCounters(me.Player).Remove("login award");
				me.Player.Awards.LoginDay = 7;
				me.Send(new ShowLoginReward());
			},
			static _ => Win_DailyLogin.Open(static () => { }),
			static () => new GetReward()),
		["fan letter"] = new(
			static (_, me) => (me.Player.Awards.LastOpenedLetter, me.Player.Awards.DueLetter) = (2, 3),
			static _ => Views.OpenWindow(WindowID.Win_Cartas),
			static () => new GetAttachedGift()),
		["level chest"] = new(
			static (_, me) => me.Player.Awards.UnclaimedChestLevel = 2,
			static _ => Win_PlayerLevelUpgrade.Open(static () => { }),
			static () => new RequestPlayerLvUpReward()),
		["daily task"] = new(
			static (world, me) =>
			{
				var today = world.DailyCounters(me.Player);
				(today[$"daily {DailyTask}"], today[$"daily {DailyTask} taken"]) = (10, 6);
			},
			static _ => Views.SwitchView(ViewID.Daily_TaskView),
			static () => new CollectDailyTaskRewardMsg { Type = (DailyTaskType)DailyTask }),
		["winning streak"] = new(
			static (_, me) => me.Player.Streak = new() { Count = 50 },
			static _ => Views.OpenWindow(WindowID.Win_StreakReward),
			static () => new WinningStreakChallengeMsg()),
		["skills for a video"] = new(
			static (_, _) => { },
			static _ => Views.SwitchView(ViewID.SkillView),
			static () => new AdsReward { AdsId = AdOffers.SkillItems }),
	};

	/// <summary>The interruptions, and whether they happen before the server's response arrives.</summary>
	static readonly Dictionary<string, (bool BeforeResponse, Action<GameUnderTest> Interrupt)> interruptions = new()
	{
		["leaving the page"] = (true, static _ => Views.SwitchView(ViewID.SkillView)),
		["a disconnect before the response"] = (true, static game => game.Network.Disconnect()),
		["a match"] = (false, static _ => Views.SwitchView(ViewID.MatchView)),
		["a restart"] = (false, static game => game.Restart()),
	};

	/// <summary>
	/// A new entry in the table of interruptions becomes a test case without further changes.
	/// </summary>
	public static TheoryData<string> Interruptions => [.. interruptions.Keys];

	[Theory]
	[MemberData(nameof(Interruptions))]
	public void A_reward_is_shown_exactly_once_despite_an_interruption(string interruption)
	{
		var (beforeResponse, interrupt) = interruptions[interruption];
		game.RegisterWithEverything();
		game.Drawing += RecordFlyingIcons;
		List<string> faults = [];
		foreach (var (name, source) in sources)
		{
			// The same player goes through the whole table, so the diamonds are topped up before
			// each source. Otherwise, earlier purchases could leave too few for later ones.
			game.OnServer((world, me) =>
			{
				// With the highest VIP level, no purchase brings another reward.
				(me.Player.Diamonds, me.Player.VipLevel) = (5000, 100);
				me.Videos.AddTicket();
				source.Prepare(world, me);
			});
			game.Wait(0.2);
			source.OpenPage(game);
			game.Wait(0.5);
			// Taken after the preparation and before the request, so that only items from this
			// reward count as new below.
			var owned = OwnedItems();
			seenRewards.Clear();

			// Replies must be held back before the request is sent. Otherwise, the response could
			// arrive before the interruption.
			game.Network.HoldsReplies = beforeResponse;
			Game.Instance.SendExternalMsg(source.Request());
			game.Wait(beforeResponse ? 0.2 : 1);
			interrupt(game);
			game.Wait(0.2);
			// Let the held response through before looking for rewards, or there would be nothing
			// to see.
			game.Network.HoldsReplies = false;
			CloseAndRecordRewards();

			// Different kinds may appear together, but none may repeat: "list, chest" has two
			// distinct entries out of two and passes, while "chest, chest" has one out of two and
			// fails.
			if (seenRewards.Count == 0 || seenRewards.Distinct().Count() < seenRewards.Count)
				faults.Add($"{name}: seen {string.Join(", ", seenRewards.DefaultIfEmpty("nothing"))}");
			// Items that the player owned before are left out, so another copy of one needs no
			// mark.
			faults.AddRange(OwnedItems().Except(owned).Where(static id => !IsMarkedAsNew(id)).Select(id => $"{name}: {id} isn't marked as new"));
		}
		Nothing.In(faults);
	}

	/// <summary>The client must not mistake the second reward for the one that it has just shown.</summary>
	[Fact]
	public void A_reward_is_shown_even_if_the_player_leaves_the_page_right_after_another_reward()
	{
		game.RegisterWithEverything();
		sources["mail"].OpenPage(game);
		game.OnServer(static (world, me) =>
		{
			world.Mailbox.Post(me.Player, MailKind.MatchReward, [new(Wallet.CoinItem, 5)]);
			world.Mailbox.Post(me.Player, MailKind.MatchReward, [new(EquipmentChest, 1)]);
		});
		game.Wait(0.5);
		// Sorts by item ID to get the coins first and the chest second, whatever the order of
		// arrival. This needs a coin ID below that of the chest.
		uint[] mails = [.. EmailManager.Instance.GetAllEmails().Where(EmailManager.HasUnclaimedRewards)
			.OrderBy(static m => m.Attachment.Attach[0].GlobalId).Select(static m => m.Id)];
		Game.Instance.SendExternalMsg(new GetAttachmentMsg { Id = { mails[0] } });
		game.Wait(0.3);
		// No frame passes between this request and leaving the page, so the client can't show the
		// second reward on the page first.
		Game.Instance.SendExternalMsg(new GetAttachmentMsg { Id = { mails[1] } });
		Views.SwitchView(ViewID.SkillView);
		game.Wait(0.2);
		CloseAndRecordRewards();
		Assert.Contains("chest", seenRewards);
	}

	/// <summary>
	/// Needs a connected session. Looks and kits count as owned only if their number is negative;
	/// kits with zero or more fragments are left out.
	/// </summary>
	HashSet<uint> OwnedItems()
	{
		var wardrobe = game.ServerSession!.Player.Wardrobe;
		return [.. wardrobe.Equips.Values.Where(static e => e.Rank > 0).Select(static e => e.EquipId),
			.. wardrobe.Looks.Where(static l => l.Value < 0).Select(static l => l.Key),
			.. wardrobe.Kits.Values.Where(static k => k.FragCount < 0).Select(static k => k.JerseyId)];
	}

	/// <summary>
	/// The owned IDs mix equipment, looks and kits, so a mark in one of the three places is enough.
	/// </summary>
	static bool IsMarkedAsNew(uint id) => Tips.Instance.HaveNewEquip(id) || Tips.Instance.HaveNewBA(id) || Tips.Instance.IsNewJersey(id);

	/// <summary>
	/// Whether icons were flying when the last frame was drawn.
	/// </summary>
	bool isFlying;

	void RecordFlyingIcons()
	{
		// Adds an entry only when the icons appear. The last operand stores the new state and is
		// false when they vanish, so the frames no, yes, yes, no, yes give two entries.
		if (game.Shows("RewardWord(Clone)") is var areFlying && areFlying != isFlying && (isFlying = areFlying))
			seenRewards.Add("flying icons");
	}

	/// <summary>Returns to the hub, and looks at all rewards until no more appear.</summary>
	void CloseAndRecordRewards()
	{
		// A restart or disconnect ends the session. Wait for the new one, because OwnedItems reads
		// it afterwards.
		game.Until(() => game.ServerSession is { HasLoadedProfile: true } && Game.Instance.AleradyEnterGame
			&& Views.CurrentViewID is ViewID.MainView or ViewID.SkillView or ViewID.MatchView, "the game");
		// After the last reward window, 14 more frames must pass without another one. Closing
		// leftover windows at 8 leaves six frames for rewards that were waiting behind them.
		for (var idleFrames = 0; idleFrames < 15; idleFrames++)
		{
			game.Frame();
			// Compare the windows themselves, because the next one can open in the same frame in which the previous one closes.
			var (list, chest) = (Views.TryGetWindow<Win_RecieveGifts>(), Views.TryGetWindow<OpenChestShow>());
			if (list != null || chest != null)
			{
				idleFrames = 0;
				// A window is recorded when it's gone after the tap, not when it opens. One that
				// stays open for several frames thus counts once.
				game.TapContinueButton();
				if (list != null && list != Views.TryGetWindow<Win_RecieveGifts>())
					seenRewards.Add("list");
				if (chest != null && chest != Views.TryGetWindow<OpenChestShow>())
					seenRewards.Add("chest");
			}
			else if (Views.CurrentViewID != ViewID.MainView)
				Views.SwitchView(ViewID.MainView);
			else if (idleFrames == 8)
				Views.CloseAllWindow();
		}
	}

	/// <summary>
	/// xUnit creates an instance of this class for each test case, so each interruption starts with
	/// its own game and an empty list.
	/// </summary>
	public void Dispose() => game.Dispose();
}
