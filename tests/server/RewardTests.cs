/*
 * Checks rewards, bonuses, wheels and bets by talking to a server as a client would, and by
 * reading or changing the state of its world directly. xUnit creates a new instance for each test
 * case, so each starts with its own server and a newly registered player. Ask sends a request and
 * returns the answer, while Take fetches a message that the server has sent. Time only matters as
 * the server counts it, so tests move it on with PassTime, NextDay or Wait before they look at the
 * result.
 */
using Google.Protobuf;
using Microsoft.Data.Sqlite;
using Server;
using Zt4Proto;

namespace Tests;

/// <summary>Tests rewards, and that each one is only given once.</summary>
public sealed class RewardTests : IDisposable
{
	readonly ServerUnderTest server = new();
	readonly ServerClient client;

	public RewardTests()
	{
		// The messages from the registration are dropped, so that a later Take finds those which
		// the test has caused.
		client = server.Register("Ana");
		client.DiscardMessages();
	}

	public void Dispose() => server.Dispose();

	/// <summary>
	/// Reports the start and the end of a video, 10 seconds apart. Tests that aim at a time of day
	/// must allow for these seconds.
	/// </summary>
	void WatchVideo()
	{
		client.Send(new StartWatchVideo { PlayingVideo = true });
		server.Wait(10);
		client.Send(new StartWatchVideo { PlayingVideo = false });
	}

	void NextDay() => PassTime(24 * 3600);

	/// <summary>
	/// Waits in pieces of at most 300 seconds, with a heartbeat before each, so that the client
	/// isn't silent for longer. For example, 700 seconds become 300, 300 and 100. Messages that
	/// arrive meanwhile are lost to the test.
	/// </summary>
	void PassTime(long seconds)
	{
		for (; seconds > 0; seconds -= 300)
		{
			client.Send(new HeartBeat());
			server.Wait(Math.Min(seconds, 300), step: 300);
		}
		client.DiscardMessages();
	}

	[Fact]
	public void The_login_reward_is_given_once_a_day()
	{
		Assert.Equal(500u, Assert.Single(client.Ask(new GetReward()).RewardList).Count);
		Assert.Empty(client.Ask(new GetReward()).RewardList);

		NextDay();

		Assert.Equal(10002u, Assert.Single(client.Ask(new GetReward()).RewardList).GlobalId);
	}

	[Fact]
	public void Unused_ad_tickets_are_returned_after_a_disconnect()
	{
		// Three tickets are used up below, but only one reward is claimed, so two must come back.
		// The sum of both kinds is compared, because the test leaves open which ticket pays for
		// the reward.
		server.Change(client, static player => (player.AdTickets, player.SpecialTickets[(int)SpecialTicket.Streak]) = (2, 1));
		client.Send(new ConsumePlayerGoodsMsg { AdTicket = -1 });
		client.Send(new ConsumePlayerGoodsMsg { AdTicket = -1 });
		client.Send(new ConsumeSpecialAdTicketMsg { Type = (int)SpecialTicket.Streak });
		Assert.True(client.Ask(new GetDailyEnergy { Id = 1 }).Success);

		client.Pipe.Dispose();
		server.Step();

		var player = server.Host.World.Players[client.Id];
		Assert.Equal(2, player.AdTickets + player.SpecialTickets[(int)SpecialTicket.Streak]);
	}

	[Fact]
	public void Watching_a_video_gives_exactly_one_reward()
	{
		var request = new GetDailyEnergy { Id = 1 };
		Assert.False(client.Ask(request).Success);

		WatchVideo();
		Assert.True(client.Ask(request).Success);
		Assert.True(client.Take<DailyEnergyInit>().AllData.Count == 2);
		Assert.False(client.Ask(request).Success);
		// The video is used up for other kinds of rewards too, not just for the same request.
		Assert.False(client.Ask(new ChSShopChestMsg { ChestLvId = 30301 }).Succeeded);
	}

	/// <summary>The tests run at 12:15 local time in a time zone with UTC+5:30, and at 14:45 in one with UTC-5:30.</summary>
	[Theory]
	[InlineData(5, "06:45")]
	[InlineData(-5, "20:15")]
	public void Free_daily_energy_is_also_available_in_time_zones_with_a_half_hour_offset(int timeZone, string utc)
	{
		server.Change(client, player => player.TimeZone = timeZone);
		// Waits until the next time the clock shows this time in UTC. Adding a day before the
		// remainder avoids a negative result: from 12:00 to 06:45 it's 24300 - 43200 + 86400 =
		// 67500 seconds. With the whole hours in TimeZone alone, the player's clock would show
		// 11:45 or 15:15.
		PassTime(((long)TimeSpan.Parse(utc).TotalSeconds - server.Host.World.Now % 86400 + 86400) % 86400);
		WatchVideo();

		Assert.True(client.Ask(new GetDailyEnergy { Id = 1 }).Success);
	}

	[Theory]
	[InlineData(30, true)]
	[InlineData(90, false)]
	public void A_video_that_ends_shortly_after_the_time_limit_still_gives_free_energy(int secondsAfterLimit, bool isInTime)
	{
		server.Change(client, static player => player.TimeZone = 0);
		// The limit is 15:00. The 10 seconds of the video are subtracted, so that it ends 30 or 90
		// seconds after the limit, not just starts then.
		PassTime((15 * 3600 + secondsAfterLimit - 10 - server.Host.World.Now % 86400 + 86400) % 86400);
		WatchVideo();

		Assert.Equal(isInTime, client.Ask(new GetDailyEnergy { Id = 1 }).Success);
	}

	[Fact]
	public void Opening_another_fan_letter_requires_watching_a_video()
	{
		server.Change(client, player => player.Fans = 500);
		server.Change(client, player => server.Host.World.FanLetters.Deliver(server.Host.World.Online[client.Id]));
		Assert.Equal(1u, client.Take<PushPlayerDataMsg>().Data.CurrentCartaslevelId);

		// The first letter opens without a video, the second only after one.
		Assert.Equal(3, client.Ask(new GetAttachedGift()).AttachAwardDatas.Count);
		Assert.Empty(client.Ask(new GetAttachedGift()).AttachAwardDatas);
		WatchVideo();
		Assert.Equal(10002u, client.Ask(new GetAttachedGift()).AttachAwardDatas[0].AttachAwardid);
	}

	[Fact]
	public void An_active_bonus_is_still_shown_after_a_restart_of_the_client()
	{
		server.Change(client, player => player.Bonus.AttributesUntil = server.Host.World.Now + 1000);
		Assert.Equal(5, server.LoginAgain(client).Take<StartAdsAddition>().Id);
	}

	[Fact]
	public void Temporary_bonuses_expire_on_time_even_if_the_server_restarts()
	{
		// The two times are 60 seconds apart, so that each expiry can be observed alone. The waits
		// below reach 63 seconds, when only the attributes have expired, and then 123, when the
		// offer is due too.
		server.Change(client,
			player => (player.Bonus.AttributesUntil, player.Bonus.NextOfferAt) = (server.Host.World.Now + 60, server.Host.World.Now + 120));
		server.Wait(1);
		server.CrashAndRestart();
		var reconnected = server.LoginAgain(client);
		Assert.Equal(0, reconnected.Take<GetNextRandAds>().Id);
		// Removes the updates sent at login, as the next one must be the one that reports the
		// expiry.
		while (reconnected.Has<PushPlayerDataMsg>())
			reconnected.Take<PushPlayerDataMsg>();
		server.Wait(62);
		Assert.Equal(1u << (int)PLAYER_DATA.PpAttributes, reconnected.Take<PushPlayerDataMsg>().PushMask);
		server.Wait(60);
		Assert.NotEqual(0, reconnected.Take<GetNextRandAds>().Id);
	}

	[Fact]
	public void The_diamond_wheel_costs_diamonds_after_one_free_spin_and_two_videos()
	{
		var spin = new LoteryMsg { LoteryType = LoteryType.GemLotery };
		Assert.True(client.Ask(spin) is { Count: > 0, FreeTimes: 2, ShowID: >= 16 and <= 23 });

		var price = server.Host.World.Settings.Int("lottery", "diamonds");
		server.Change(client, player => player.Diamonds = 50);
		// A refused spin costs neither diamonds nor one of the two spins for videos.
		Assert.True(client.Ask(spin) is { Count: 0, FreeTimes: 2 });
		server.Change(client, player => Assert.Equal(50, player.Diamonds));
		for (var spinsLeft = 1; spinsLeft >= 0; spinsLeft--)
		{
			WatchVideo();
			Assert.True(client.Ask(spin) is { Count: > 0 } answer && answer.FreeTimes == spinsLeft);
		}

		// Checks both sides of the limit: one diamond too few is refused, the exact price is
		// enough.
		server.Change(client, player => player.Diamonds = price - 1);
		Assert.True(client.Ask(spin) is { Count: 0, ShowID: >= 16 and <= 23 });

		server.Change(client, player => player.Diamonds = price);
		Assert.True(client.Ask(spin) is { Count: > 0 });
	}

	[Fact]
	public void Three_spins_of_the_lucky_wheel_per_day_can_be_paid_for_with_videos_instead_of_chips()
	{
		// A spin costs 100 chips, so one is missing, and only videos can pay.
		server.Change(client, player => player.Chips = 99);
		Assert.False(client.Ask(new LoteryMsg()).Success);
		for (var spinsLeft = 2; spinsLeft >= 0; spinsLeft--)
		{
			WatchVideo();
			Assert.True(client.Ask(new LoteryMsg()) is { Success: true, ShowID: <= 8 } answer && answer.FreeTimes == spinsLeft);
		}
		// A fourth video doesn't help, as the three spins for videos are used up.
		WatchVideo();
		Assert.False(client.Ask(new LoteryMsg()).Success);
		Assert.Equal(99, server.Host.World.Players[client.Id].Chips);

		// Even after watching a video, the player can choose to pay for a spin with chips.
		server.Change(client, player => player.Chips = 10000);
		WatchVideo();
		LoteryMsg spin;
		var spinCount = 0;
		// Spins until a chest is won, as the prize is random. Each spin must cost 100 chips
		// despite the watched video, so 9700 are left after three.
		do
		{
			spin = client.Ask(new LoteryMsg { NotConsumeTimes = true });
			Assert.Equal(10000 - 100 * ++spinCount, server.Host.World.Players[client.Id].Chips);
		}
		while (server.Host.World.Catalogues.Items[(uint)spin.Id].Kind != ECSIndexes.Types.IndexType.ChestDrop);
		Assert.NotEmpty(spin.Chest.ToByteArray());
	}

	[Fact]
	public void A_bet_still_refers_to_the_same_match_after_matches_are_added_to_the_betting_table()
	{
		const string LastRow = "28,Iron Rhinos - Velvet Bears";
		using ServerUnderTest server = new(("bets.csv", LastRow, LastRow));
		// The local server hides the field, so the bet, the changed table and the restart all
		// belong to this one.
		var table = Path.Combine(server.Folder, "content", "server", "bets.csv");
		var ana = server.Register("Ana");
		var before = PlaceBet(server, ana);

		// Takes everything after the third comma of the second line, so the new rows get their own
		// number, title and day but valid remaining columns.
		var row = File.ReadLines(table).ElementAt(1).Split(',', 4)[^1];
		File.AppendAllLines(table, [$"29,New match,Monday,{row}", $"30,New day,Tuesday,{row}"]);
		server.Restart();

		var after = server.LoginAgain(ana).Take<GetGamblingsMsg>();
		Assert.Equal((before.RuleId, 1), (after.MyEventList[^1].RuleId, after.MyEventList[^1].MyBetOption));
		Assert.Equal((before.Title, "New day"), (after.EventList[1].Title, after.EventList[2].Title));
	}

	[Fact]
	public void Upgrading_an_older_database_keeps_the_players_bets()
	{
		var match = PlaceBet(server, client);
		// The server must release the database before it's changed. Pooling is off below, because
		// a pooled connection would keep the file open after its disposal.
		server.Host.Dispose();
		using (SqliteConnection store = new($"Data Source={Path.Combine(server.Folder, "server.db")};Pooling=False"))
		{
			store.Open();
			using var command = store.CreateCommand();
			// Older versions numbered the matches for bets differently. This is the old number of the first match of week 2930.
			command.CommandText = "UPDATE bet SET event = 8790; DROP TABLE bet_match; PRAGMA user_version = 2;";
			command.ExecuteNonQuery();
		}
		server.Restart();

		var bet = server.LoginAgain(client).Take<GetGamblingsMsg>().MyEventList[^1];
		Assert.Equal((match.RuleId, 1), (bet.RuleId, bet.MyBetOption));
	}

	/// <summary>Bets on a draw in the open match, and returns this match.</summary>
	static GamblingEventMsg PlaceBet(ServerUnderTest server, ServerClient player)
	{
		// The coins are exactly the stake, so any earlier balance doesn't matter.
		server.Change(player, static player => player.Coins = 5000);
		var match = server.Host.World.Bets.Message(server.Host.World.Players[player.Id]).EventList[1];
		Assert.Equal(0, player.Ask(new PlaceBetGamblingMsg { RuleId = match.RuleId, OptionId = 1, Chip = 5000 }).Error);
		return match;
	}

	[Fact]
	public void Only_players_who_win_a_bet_are_paid()
	{
		var world = server.Host.World;
		// One player for each outcome, so exactly one of them wins, whatever the result is.
		ServerClient[] players = [client, server.Register("Bob"), server.Register("Eva")];
		Assert.Equal(6, client.Ask(new PlaceBetGamblingMsg { RuleId = uint.MaxValue, Chip = 5000 }).Error);

		// It is Monday noon, and betting is open until the evening.
		var match = world.Bets.Message(world.Players[client.Id]).MyEventList[^1];
		for (var outcome = 0u; outcome < 3; outcome++)
		{
			server.Change(players[outcome], player => player.Coins = 15000);
			Assert.Equal(0, players[outcome].Ask(new PlaceBetGamblingMsg { RuleId = match.RuleId, OptionId = outcome, Chip = 5000 }).Error);
			// A second bet on the same match is refused although 10000 coins are left, and it must
			// not cost anything.
			Assert.Equal(3, players[outcome].Ask(new PlaceBetGamblingMsg { RuleId = match.RuleId, OptionId = 0, Chip = 5000 }).Error);
			Assert.Equal(10000, world.Players[players[outcome].Id].Coins);
		}

		NextDay();

		var odds = world.Bets.Message(world.Players[client.Id]).EventList[0].Odds;
		// The pattern always matches and only gives the finished match a name, so the default is
		// never used.
		var (winningOutcome, title) = world.Bets.Message(world.Players[client.Id]).EventList[0] is var last
			? (last.BetOption, last.Title) : default;
		for (var outcome = 0; outcome < 3; outcome++)
		{
			var player = world.Players[players[outcome].Id];
			var openBet = world.Bets.Message(player).MyEventList[0];
			Assert.Equal((match.RuleId, true, outcome), (openBet.RuleId, openBet.IsOver, openBet.MyBetOption));
			var winnings = player.Mails.Where(m => m.Title == "TXT_Mail_Bet_Title" && m.Content == $"{Texts.BetMail}|{title}")
				.Select(m => m.Attachment.Attach[0].Count);
			// The winner has exactly one mail with the stake times the odds, without fractions;
			// odds of 2.5 would give 12500. The others must have no such mail.
			Assert.Equal(outcome == winningOutcome ? [(int)(5000 * odds[winningOutcome])] : [], winnings.Select(static c => (int)c));
		}
	}
}
