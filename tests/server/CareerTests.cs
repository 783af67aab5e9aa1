/*
 * Plays career levels on a test server with one registered client, and checks the coins and the
 * energy. A level starts with PveConsumeEnergyMsg, and CompleteTask lets time pass on the server
 * before it reports a task. In the expected amounts, the first four tasks of a level pay the same
 * and the fifth pays six times as much. Tests that restart the server replace the client with the
 * one from LoginAgain.
 */
using Zt4Proto;

namespace Tests;

/// <summary>Tests the energy, progress and rewards of the career, including interrupted games.</summary>
public sealed class CareerTests : IDisposable
{
	readonly ServerUnderTest server = new();
	ServerClient client;

	public CareerTests()
	{
		client = server.Register("Ana");
		// Take and Has would otherwise find messages that are left from the registration.
		client.DiscardMessages();
	}

	public void Dispose() => server.Dispose();

	/// <summary>
	/// Read from the server's settings, so the tests hold for any daily maximum that is large
	/// enough.
	/// </summary>
	int MaxEnergy => server.Host.World.Settings.Int("PveLevelRecordMsg", "daily_energy_max");

	/// <summary>
	/// Twelve seconds are more than the 9 that the slowest task gets in the test of impossibly fast
	/// tasks, so a reward isn't refused for lack of time.
	/// </summary>
	void CompleteTasks(int level, params int[] tasks)
	{
		foreach (var task in tasks)
			CompleteTask(level, task, seconds: 12);
	}

	void CompleteTask(int level, int task, double seconds)
	{
		server.Wait(seconds);
		client.Send(new PveLevelFinishMsg { BaseNum = level, SubNum = task });
		server.Step();
	}

	/// <summary>
	/// Without a completed task, the energy is back after the crash. With two, it stays spent and 2
	/// × 77 = 154 coins are kept. The last request checks that no further refund follows.
	/// </summary>
	[Theory]
	[InlineData(0, 0, 0)]
	[InlineData(2, 1, 154)]
	public void Career_rewards_are_kept_after_a_server_crash(int completedTasks, int spentEnergy, int coins)
	{
		var before = server.Host.World.Players[client.Id].Coins;
		Assert.Equal(MaxEnergy - 1, client.Ask(new PveConsumeEnergyMsg()).Enery);
		CompleteTasks(1, [.. Enumerable.Range(1, completedTasks)]);

		server.CrashAndRestart();
		client = server.LoginAgain(client);

		Assert.Equal(MaxEnergy - spentEnergy, client.Take<PveLevelRecordMsg>().Energy);
		Assert.Equal(before + coins, server.Host.World.Players[client.Id].Coins);
		client.Ask(new LeagueGroupMsg());
		Assert.False(client.Has<PveGainEnergyMsg>());
	}

	/// <summary>
	/// The first run pays 2 × 77 and the second adds only task 3, which makes 231. Tasks 4 and 5
	/// add 77 + 462, and the first task of level 2 adds 99, so the total is 869.
	/// </summary>
	[Fact]
	public void Repeating_a_career_level_only_rewards_tasks_that_were_not_completed_before()
	{
		var before = server.Host.World.Players[client.Id].Coins;
		client.Ask(new PveConsumeEnergyMsg());
		CompleteTasks(1, 1, 2);
		client.Ask(new PveConsumeEnergyMsg());
		CompleteTasks(1, 1, 2, 3);
		Assert.Equal(before + 3 * 77, server.Host.World.Players[client.Id].Coins);
		CompleteTasks(1, 4, 5);
		client.Ask(new PveConsumeEnergyMsg());
		CompleteTasks(2, 1);
		Assert.Equal(before + 4 * 77 + 462 + 99, server.Host.World.Players[client.Id].Coins);
	}

	/// <summary>The client shows the reward of each level, so the server must pay it.</summary>
	[Fact]
	public void Career_level_rewards_have_no_daily_limit()
	{
		for (var level = 1; level <= 12; level++)
		{
			client.Ask(new PveConsumeEnergyMsg());
			// Read again for each level, so that a single unpaid level fails the test.
			var before = server.Host.World.Players[client.Id].Coins;
			CompleteTasks(level, 1, 2, 3, 4, 5);
			Assert.True(server.Host.World.Players[client.Id].Coins > before, $"Level {level} pays nothing.");
		}
	}

	/// <summary>Earlier versions paid only a limited number of levels per day.</summary>
	[Fact]
	public void Career_rewards_withheld_by_an_earlier_game_version_arrive_in_the_mailbox()
	{
		client.Ask(new GetReward());
		// With two completed levels and one owed, the mail has to pay for level 2: 4 × 99 + 594 =
		// 990 coins. Moving the clock by a day turns the counter into one of a past day before the
		// login.
		server.Change(client, player => (player.Career.CompletedLevels, server.Host.World.DailyCounters(player)["career owed"]) = (2, 1));
		server.Clock.Advance(86400);
		var mail = server.LoginAgain(client).Take<AllEmailDataMsg>().Emails.Last(static m => m.Title == "TXT_Mail_Leftovers_Title");
		Assert.Equal(4 * 99 + 594, mail.Attachment.Attach.Single(static a => a.GlobalId == 10001).Count);
	}

	/// <summary>Level 5 requires one goal, one hit, three saves, one hit and four goals.</summary>
	[Theory]
	[InlineData(new[] { 3.0, 3, 9, 3, 7.5 }, 5)]
	[InlineData(new[] { 3.0, 3, 3, 3, 3 }, 2)]
	public void Career_tasks_completed_impossibly_fast_give_no_reward(double[] seconds, int rewardedTasks)
	{
		server.Change(client, static player => player.Career.CompletedLevels = 4);
		var before = server.Host.World.Players[client.Id].Coins;
		client.Ask(new PveConsumeEnergyMsg());
		for (var task = 1; task <= seconds.Length; task++)
			CompleteTask(5, task, seconds[task - 1]);
		// Five tasks pay 4 × 150 + 900 = 1500. In the second row, task 3 takes 3 seconds instead
		// of 9 and is refused. Task 4 then pays nothing, although it takes as long as in the first
		// row, so 2 × 150 = 300 remain.
		Assert.Equal(before + Math.Min(rewardedTasks, 4) * 150 + (rewardedTasks == 5 ? 900 : 0),
			server.Host.World.Players[client.Id].Coins);
	}

	/// <summary>
	/// Messages can arrive late, or the player may have skipped a task for a video. Tasks after a refused one wouldn't pay anything.
	/// </summary>
	[Theory]
	[InlineData(60, 3)]
	[InlineData(0, 1)]
	public void Career_tasks_reported_together_only_give_rewards_if_there_was_enough_time_to_complete_them(int seconds, int rewardedTasks)
	{
		var before = server.Host.World.Players[client.Id].Coins;
		client.Ask(new PveConsumeEnergyMsg());
		server.Wait(seconds);
		for (var task = 1; task <= 3; task++)
			client.Send(new PveLevelFinishMsg { BaseNum = 1, SubNum = task });
		// A single step handles all three messages, so no time passes between them. Even without a
		// wait, the first task pays its 77 coins.
		server.Step();
		Assert.Equal(before + rewardedTasks * 77, server.Host.World.Players[client.Id].Coins);
	}

	/// <summary>
	/// A request from outside the career is the sign that the player left the level. Count is the
	/// new total and not the refunded amount, and the second request checks that the refund comes
	/// only once.
	/// </summary>
	[Fact]
	public void Leaving_a_career_level_before_completing_its_first_task_refunds_the_energy()
	{
		client.Ask(new PveConsumeEnergyMsg());
		client.Ask(new LeagueGroupMsg());
		Assert.Equal(MaxEnergy, client.Take<PveGainEnergyMsg>().Count);
		client.Ask(new LeagueGroupMsg());
		Assert.False(client.Has<PveGainEnergyMsg>());
	}

	/// <summary>
	/// The last row moves the clock by a whole day, so the date changes twice. The energy must not
	/// be refilled on the way back: two started levels leave MaxEnergy - 2.
	/// </summary>
	[Theory]
	[InlineData(5, false)]
	[InlineData(5, true)]
	[InlineData(24 * 60, false)]
	public void Career_tasks_still_give_rewards_after_the_servers_clock_is_set_back(int minutesAhead, bool serverRestarts)
	{
		void MoveClock(int minutes)
		{
			server.Clock.Set(server.Clock.GetUtcNow() + TimeSpan.FromMinutes(minutes));
			server.Wait(1);
		}
		MoveClock(minutesAhead);
		client.Ask(new PveConsumeEnergyMsg());
		CompleteTasks(1, 1);
		MoveClock(-minutesAhead);
		if (serverRestarts)
		{
			server.Restart();
			client = server.LoginAgain(client);
		}
		var before = server.Host.World.Players[client.Id].Coins;
		CompleteTasks(1, 2);
		var answer = client.Ask(new PveConsumeEnergyMsg());

		Assert.True(server.Host.World.Players[client.Id].Coins > before);
		Assert.Equal((0, MaxEnergy - 2), (answer.ErrCode, answer.Enery));
	}

	/// <summary>
	/// The pairs hold the error code and the number of retries left for videos today, out of 10.
	/// Owning a ticket isn't enough, as the first retry shows: it is only used after
	/// ConsumePlayerGoodsMsg, but then works even with 0 videos left. It pays for one retry, so the
	/// next is refused.
	/// </summary>
	[Fact]
	public void Retrying_a_failed_career_task_requires_an_ad_ticket_or_watching_a_video()
	{
		server.Change(client, static player => player.AdTickets = 1);
		Assert.Equal((1, 10), RetryTask());
		WatchVideo();
		Assert.Equal((0, 9), RetryTask());
		server.Change(client, static player => player.Today.Counts["career continues"] = 10);
		WatchVideo();
		Assert.Equal((1, 0), RetryTask());
		client.Send(new ConsumePlayerGoodsMsg());
		Assert.Equal((0, 0), RetryTask());
		Assert.Equal((1, 0), RetryTask());
		Assert.Equal(0, server.Host.World.Players[client.Id].AdTickets);

		void WatchVideo()
		{
			client.Send(new StartWatchVideo { PlayingVideo = true });
			// A video takes six seconds, but the message about its start may arrive late.
			server.Wait(4);
		}

		(int, int) RetryTask() => client.Ask(new PveRestartLevelMsg()) is var answer ? (answer.ErrCode, answer.RemainAdsCount) : default;
	}
}
