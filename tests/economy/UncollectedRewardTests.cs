/*
 * Opens each reward page, leaves it through every exit that applies, restarts the game and checks
 * that the player's inventory on the server is intact. The theory runs once per page, and one game
 * session serves all its exits, so AddAllRewards resets the rewards before each one. Pages and
 * exits are named entries in two dictionaries that hold the code to open or leave them. Faults are
 * collected across exits and reported together, so one failing exit does not hide the others.
 */
using Base;
using Server;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

/// <summary>
/// Tests that rewards survive when their page is closed unexpectedly, for example by an invitation, a disconnect or the end of the program.
/// </summary>
public class UncollectedRewardTests
{
	const string Friend = "Bob";

	/// <summary>Pages with rewards. <c>CanDecline</c> tells whether closing the page declines the reward.</summary>
	internal static readonly Dictionary<string, (Action<GameUnderTest> Open, bool CanDecline)> RewardPages = new()
	{
		["target game"] = (static _ => ViewManager.Instance.SwitchView(ViewID.GameRewardView), false),
		["first level chest"] = (static game => OpenLevelChest(game, isFirst: true), false),
		["level chest"] = (static game => OpenLevelChest(game, isFirst: false), true),
		["fan letter"] = (static _ => ViewManager.Instance.OpenWindow(WindowID.Win_Cartas), false),
		["mail"] = (static game => { game.Tap("Email"); game.Tap("VC_EmailInfo(Clone)"); }, false),
		["daily login"] = (static _ => Win_DailyLogin.Open(static () => { }), false),
		["tasks"] = (static _ => ViewManager.Instance.SwitchView(ViewID.Daily_TaskView), false),
		["winning streak"] = (static _ => ViewManager.Instance.OpenWindow(WindowID.Win_StreakReward), false),
		["league coins"] = (static _ => ViewManager.Instance.OpenWindow(WindowID.Win_LeagueReward, ["Ranking"]), false),
		["events"] = (static _ => Win_ActivitiesGiftBag.Open(), false),
	};

	/// <summary>
	/// The test method compares these keys as plain strings to prepare an invitation or challenge
	/// and to skip exits, so a renamed key must be changed there too.
	/// </summary>
	static readonly Dictionary<string, Action<GameUnderTest>> exits = new()
	{
		["close button"] = static game =>
		{
			// A page may offer none of these buttons. Then nothing is tapped, and the restart that
			// follows is the real exit.
			if (new[] { "CloseButton", "BackButton", "BackBtn" }.FirstOrDefault(game.CanTap) is { } arrow)
				game.Tap(arrow);
		},
		["Escape"] = static game => game.Press("Escape"),
		["invitation"] = static game => game.Tap("JoinButton"),
		["challenge"] = static game => game.Tap("StartMatch"),
		["disconnect"] = static game => game.Network.Disconnect(),
		// The game is restarted after every exit, so nothing else needs to happen here.
		["restart"] = static _ => { },
	};

	/// <summary>
	/// Only the names are passed to the theory; the test looks up the delegates itself.
	/// </summary>
	public static TheoryData<string> Pages => [.. RewardPages.Keys];

	[Theory]
	[MemberData(nameof(Pages))]
	public void Uncollected_rewards_are_kept_when_the_player_leaves_the_page(string page)
	{
		using GameUnderTest game = new("given");
		game.Register("Ana");
		List<string> faults = [];
		// Where closing declines the reward, a loss after the close button or Escape is the
		// player's choice, so "level chest" runs with the other four exits only.
		foreach (var exit in exits.Keys.Where(w => !RewardPages[page].CanDecline || w is not ("close button" or "Escape")))
		{
			// The challenge goes out before the page opens, so that the opponent turns up while
			// the page is showing.
			if (exit == "challenge")
				ChatManager.Challenge(ChatType.World, "", 1, false, false);
			game.OnServer(AddAllRewards);
			game.Wait(0.5);
			RewardPages[page].Open(game);
			game.Wait(1);
			if (exit == "invitation")
				InviteFromFriend(game);
			if (exit == "challenge")
				game.Until(() => game.CanTap("StartMatch"), "an opponent", 120);
			// Counted after the page has opened and the invitation or opponent has arrived, so
			// that only changes from leaving and restarting are compared.
			var before = CountItems(game);

			exits[exit](game);
			game.Wait(1);
			game.Restart();
			// CountItems needs a server session, so the game must be back in the hub before the
			// second count.
			game.ToHub();
			// Entries whose name starts with "item" must not change at all, so a reward paid twice
			// is a fault as well. Other entries may grow: 2 to 3 passes, 3 to 2 is reported.
			faults.AddRange(Inventory.Differences(before, CountItems(game))
				.Where(static d => d.Name.StartsWith("item") || d.After < d.Before).Select(d => $"{exit}: {d}"));
		}
		Nothing.In(faults);
	}

	static Dictionary<string, long> CountItems(GameUnderTest game) =>
		Inventory.Of(game.Server.World, game.Server.World.Players[game.ServerSession!.PlayerId]);

	/// <summary>
	/// Gives the player every possible type of uncollected reward. When you add a type of reward to the game, add it here, too.
	/// </summary>
	internal static void AddAllRewards(World world, Session me)
	{
		var player = me.Player;
		// Replacing the whole object, instead of changing single fields, also discards what an
		// earlier exit left behind, such as a "level chest" entry in FreeFirstUses.
		player.Awards = new()
		{
			LoginDay = 3,
			LastOpenedLetter = 1,
			DueLetter = 2,
			UnclaimedChestLevel = 2,
			FreeFirstUses = { "letter" },
			EnergyDays = { [1] = 1 },
		};
		player.Tasks.Game = new() { Balls = 4, Shots = 1, ExtraBalls = 1, Doubled = true, Prizes = { [Wallet.CoinItem] = 500 } };
		(player.Tasks.Slots[0].Progress, player.Tasks.Points, player.Tasks.CollectedSteps) = (1000, 1000, 5);
		player.Bonus = new()
		{
			Bag = 1,
			BagReadyAt = 1,
			OfferedBonus = 2,
			NextOfferAt = 1,
			NextWinBonus = 1,
			AttributesUntil = world.Now + 3000,
			Card = 1,
			CardDay = world.Day,
		};
		(player.Streak.Count, player.Streak.DecidedAtWins) = (5, 3);
		(player.Chips, player.ExtraTurns, player.AdTickets) = (50, 2, 3);
		player.League.BonusTakenAt = world.Now - 20000;
		world.DailyCounters(player).Remove("login award");
		world.Mailbox.Post(player, MailKind.MatchReward, [new(Wallet.CoinItem, 700), new(30101, 1)]);
		// Fails as soon as one of these messages has a field that was not set above, which forces
		// new reward fields to be added here.
		foreach (var message in new Google.Protobuf.IMessage[] { player.Awards, player.Tasks, player.Tasks.Game, player.Bonus })
			Nothing.In(Inventory.UnsetFields(message));
		// Must come last, so that the client receives the complete state.
		world.ClientSync.SendAll(me);
	}

	static void OpenLevelChest(GameUnderTest game, bool isFirst)
	{
		ViewManager.Instance.SwitchView(ViewID.StadiumsView);
		game.Wait(0.5);
		game.OnServer((_, me) =>
		{
			me.Player.Awards.UnclaimedChestLevel = 2;
			// The test has just replaced Awards, so without this entry the chest counts as the
			// first one.
			if (!isFirst)
				me.Player.Awards.FreeFirstUses.Add("level chest");
		});
		Win_PlayerLevelUpgrade.Open(static () => { });
	}

	/// <summary>Lets a recent opponent invite the player to another match.</summary>
	static void InviteFromFriend(GameUnderTest game)
	{
		var (world, me) = (game.Server.World, game.ServerSession!.PlayerId);
		var friend = game.Network.Connect("", game.Server.GamePort);
		friend.Write(Coder.Encode(new LoginMsg { Type = "Velmora", Nickname = Friend, Gender = "male", TimeZone = 1, Province = "beijing" }));
		friend.Write(Coder.Encode(new LoadProfileMsg()));
		game.Wait(0.2);
		// Single throws unless exactly one other player is online, so the friend's login must have
		// been processed during the wait above.
		world.RunRequest("test",
			() => world.Matches.Acquaintances.RecordMatch(me, world.Online.Keys.Single(id => id != me), byChoice: true));
		friend.Write(Coder.Encode(new ChallengeMsg { Room = world.Players[me].Nickname }));
		game.Until(() => game.CanTap("JoinButton"), "the invitation");
	}
}
