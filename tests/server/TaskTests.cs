/*
 * Tests how the server hands out task, target game, daily and winning streak rewards, each of
 * which must reach the player exactly once. Most tests put the player into the needed state with
 * `server.Change`, let the simulated client send requests, and then check the replies, the
 * player's stored data or the mailbox. `Ask` gives the reply to a request, while `Take` and `Has`
 * look for other messages, so old messages are often discarded first. Time passes only when a test
 * moves the server's clock. The last test needs no client, as it calculates the path of a shot
 * directly.
 */
using Server;
using Zt4Proto;

namespace Tests;

/// <summary>
/// xUnit creates a new instance for every test case, so each one starts with its own server and a
/// newly registered player.
/// </summary>
public sealed class TaskTests : IDisposable
{
	readonly ServerUnderTest server = new();
	/// <summary>
	/// Stands for one connection. After `LoginAgain`, tests must go on with the client it returns,
	/// but `client.Id` still finds the same player.
	/// </summary>
	readonly ServerClient client;

	public TaskTests()
	{
		client = server.Register("Ana");
		// Without this, a later `Take` could find a message from the registration instead of the
		// reaction to a request.
		client.DiscardMessages();
	}

	public void Dispose() => server.Dispose();

	[Fact]
	public void The_points_and_golden_balls_for_a_completed_task_are_given_only_once()
	{
		// `Slots` counts from 0, but `TaskIndex` in requests counts from 1, so both mean the first
		// slot here.
		server.Change(client, player => player.Tasks.Slots[0].Progress = 1000);
		var collect = new GetTaskReward { TaskIndex = 1 };

		var balls = client.Ask(collect).GoldCount;
		var task = client.Take<UserTaskInfo>();
		Assert.Equal((100u, 2), (task.TotalEXP, task.AllTask[0].TaskIndex));
		Assert.Equal(2, balls);

		// The two balls are used up one by one: the first hit leaves 1, the second leaves 0, and a
		// third attempt brings no reward.
		var hit = client.Ask(new GetGameReward());
		Assert.True(hit is { RewardCount: > 0, RemianGdCount: 1, ExtraGdCount: -1 });
		Assert.True(client.Ask(new GetGameReward()) is { RewardCount: > 0, RemianGdCount: 0, ExtraGdCount: 0 });
		Assert.Equal(0, client.Ask(new GetGameReward()).RewardCount);

		// If the server replied with a GetTaskReward, the client would open the target game without any balls.
		server.Change(client, static player => player.Tasks.Slots[0].Progress = 0);
		client.DiscardMessages();
		// Uses `Send` because no reply of the type `GetTaskReward` may come. Taking the
		// `UserTaskInfo` first proves that the request has been handled before its absence is
		// checked.
		client.Send(collect);
		client.Take<UserTaskInfo>();
		Assert.False(client.Has<GetTaskReward>());
	}

	[Fact]
	public void After_some_time_a_completed_task_is_replaced_by_a_new_one()
	{
		// The third step is the last one of a slot. Collecting its reward starts the countdown
		// instead of moving on to another step.
		server.Change(client, player => (player.Tasks.Slots[0].Progress, player.Tasks.Slots[0].Step) = (1000, 3));
		client.Send(new GetTaskReward { TaskIndex = 1 });
		Assert.Equal(server.Host.World.Settings.Int("UserTaskInfo", "seconds"), client.Take<UserTaskInfo>().AllTask[0].RemainTime);

		// Each round waits 301 s but counts only 300, so the total exceeds the countdown. With 600
		// s, for example, two rounds take 602 s. The heartbeats keep the client connected
		// meanwhile.
		for (var waited = 0; waited < server.Host.World.Settings.Int("UserTaskInfo", "seconds"); waited += 300)
		{
			client.Send(new HeartBeat());
			server.Wait(301, step: 301);
		}
		client.DiscardMessages();
		client.Send(new ReloadTaskMsg());
		Assert.True(client.Take<UserTaskInfo>().AllTask[0] is { TaskIndex: 1, RemainTime: 0 });
	}

	[Fact]
	public void Rewards_from_an_interrupted_target_game_arrive_in_the_mailbox()
	{
		server.Change(client, player => player.Tasks.Slots[0].Progress = 1000);
		Assert.Equal(2, client.Ask(new GetTaskReward { TaskIndex = 1 }).GoldCount);
		server.Change(client, static player => player.Diamonds = 1000);
		Assert.True(client.Ask(new DoubleGameRewardMsg()).Succeeded);
		// Read after paying for the doubling, so that any second payment would show up as a
		// difference at the end.
		var diamondsBefore = server.Host.World.Players[client.Id].Diamonds;
		var prize = client.Ask(new GetGameReward());

		// Logging in again interrupts the target game after one of its two balls has been used.
		var reconnected = server.LoginAgain(client);
		server.Change(reconnected, player => Assert.Equal(prize.RewardId, Assert.Single(player.Mails[^1].Attachment.Attach).GlobalId));
		// One ball is left from the interrupted game, and the next step adds three. Its reward is
		// available at once because the progress of 1000 is also enough for that step.
		Assert.Equal(1 + 3, reconnected.Ask(new GetTaskReward { TaskIndex = 1 }).GoldCount);

		// The player paid for doubling the rewards before the target game was interrupted.
		Assert.True(reconnected.Ask(new DoubleGameRewardMsg()).Succeeded);
		Assert.True(reconnected.Ask(new GetGameReward()).IsDouble);
		Assert.Equal(diamondsBefore, server.Host.World.Players[client.Id].Diamonds);
	}

	[Fact]
	public void Unused_golden_balls_are_kept_for_the_next_target_game()
	{
		server.Change(client, static player => (player.Tasks.Slots[0].Progress, player.Tasks.Game) = (1000, new() { Balls = 5 }));
		Assert.Equal(5 + 2, client.Ask(new GetTaskReward { TaskIndex = 1 }).GoldCount);
		// Six of the seven balls are used, so one must remain after the game has ended.
		for (var shot = 0; shot < 6; shot++)
			Assert.True(client.Ask(new GetGameReward()).RewardCount > 0);
		client.Send(new SendGameRewardMail());
		server.Step();
		Assert.Equal(1, server.Host.World.Players[client.Id].Tasks.Game.Balls);
	}

	[Fact]
	public void Replacing_a_task_by_watching_a_video_does_not_use_up_the_free_replacement()
	{
		// `IsFree` asks for a replacement paid by a video, so it fails before one has been
		// watched. The daily free replacement is requested without `IsFree`, and works once.
		Assert.False(client.Ask(new ChangeTask { ChangedIndex = 1, IsFree = true }).Success);
		client.Send(new StartWatchVideo { PlayingVideo = true });
		server.Wait(10);
		client.Send(new StartWatchVideo { PlayingVideo = false });
		Assert.True(client.Ask(new ChangeTask { ChangedIndex = 1, IsFree = true }).Success);
		Assert.True(client.Ask(new ChangeTask { ChangedIndex = 2 }).Success);
		Assert.False(client.Ask(new ChangeTask { ChangedIndex = 2 }).Success);
	}

	[Fact]
	public void Only_a_limited_number_of_tasks_per_day_can_be_replaced_by_watching_videos()
	{
		// Uses up the free replacement, so that only videos can pay for the following ones.
		client.Ask(new ChangeTask { ChangedIndex = 1 });
		var replacedTasks = CountPaidVideos(() => client.Ask(new ChangeTask { ChangedIndex = 1, IsFree = true }).Success);
		Assert.InRange(replacedTasks, 3, 10);
		Assert.Equal(0, client.ReceiveMessages().OfType<AdsResetTime>().Last().RemainCount);

		// In each target game, players can get two extra balls by watching videos. After the daily video limit, every extra ball costs
		// diamonds.
		server.Change(client, static player => player.Diamonds = 100);
		// Every round starts a new game with one ball, so the limit per game is never reached. The
		// first shot uses that ball and the second needs an extra one. The count ends when this
		// costs diamonds, which leaves 95 of 100.
		var extraBalls = CountPaidVideos(() =>
		{
			server.Change(client, static player => player.Tasks.Game = new() { Balls = 1 });
			client.Ask(new GetGameReward());
			return client.Ask(new GetGameReward()).RewardCount > 0 && server.Host.World.Players[client.Id].Diamonds == 100;
		});
		Assert.InRange(extraBalls, 6, 20);
		Assert.Equal(95, server.Host.World.Players[client.Id].Diamonds);

		// At midnight the allowance must be back to the number of replacements that were possible
		// before.
		server.Clock.Set(DateTimeOffset.FromUnixTimeSeconds(server.Host.World.NextMidnight));
		client.DiscardMessages();
		Assert.Equal(replacedTasks, client.Ask(new AdsResetTime { AdsId = AdOffers.OtherTask }).RemainCount);

		// Returns how many videos were accepted before the first refusal. The maximum of 50 is
		// above both expected ranges, so a missing limit fails the test instead of looping
		// forever.
		int CountPaidVideos(Func<bool> isPaid)
		{
			for (var videoCount = 0; videoCount < 50; videoCount++)
			{
				client.Send(new StartWatchVideo { PlayingVideo = true });
				server.Wait(10);
				client.Send(new StartWatchVideo { PlayingVideo = false });
				if (!isPaid())
					return videoCount;
			}
			return 50;
		}
	}

	[Theory]
	[InlineData(TaskType.ClubFriendMath, false)]
	[InlineData(TaskType.GetFansLetter, false)]
	[InlineData(TaskType.EquipUpgrade, false)]
	[InlineData(TaskType.EquipUpgrade, true)]
	[InlineData(TaskType.GetFansLetter, true)]
	public void Players_only_receive_tasks_that_they_can_complete(TaskType type, bool canComplete) => server.Change(client, player =>
	{
		if (canComplete)
			(player.Stadium, player.Awards.DueLetter) = (2, 1);
		var tasks = server.Host.World.Tasks;
		var name = type.ToString();
		HashSet<string> offeredTasks = [];
		// One set of tasks needn't contain the wanted type, so many are drawn. Clearing the slots
		// makes the server choose new tasks each time.
		for (var i = 0; i < 400; i++)
		{
			player.Tasks.Slots.Clear();
			// `TaskId` counts from 1. The title key without its prefix and underscores equals the
			// name of the enum value.
			offeredTasks.UnionWith(tasks.PlayerTasks(player).AllTask
				.Select(t => tasks.Message.TaskInfo[t.TaskId - 1].TextTitle["TXT_Task_".Length..].Replace("_", "")));
		}
		Assert.Equal(canComplete, offeredTasks.Contains(name));
	});

	[Fact]
	public void A_full_task_progress_bar_earns_one_free_spin_of_the_wheel()
	{
		// These points fill the bar once. The second spin must therefore report -1 instead of
		// another free one.
		server.Change(client, player => player.Tasks.Points = 350);

		client.Ask(new ZhuanPanReward(), out PlayerChipInfo first);
		client.Ask(new ZhuanPanReward(), out PlayerChipInfo second);

		Assert.Equal((1, -1), (first.OtherFreeTimes, second.OtherFreeTimes));
	}

	[Fact]
	public void Only_videos_that_really_started_count_for_daily_tasks()
	{
		var video = new CompleteDailyTaskMsg { Type = DailyTaskType.DailyTaskAds };
		server.Change(client, player => server.Host.World.DailyCounters(player)["daily 0"] = 0);
		Assert.Equal(0, client.Ask(video).Count);

		client.Send(new StartWatchVideo { PlayingVideo = true });
		Assert.Equal(1, client.Ask(video).Count);
		// Reporting the same video again must not raise the count.
		Assert.Equal(1, client.Ask(video).Count);

		Assert.Equal(1, client.Ask(new CollectDailyTaskRewardMsg { Type = DailyTaskType.DailyTaskAds }).CollectProgress);
		client.Take<GainRewardMsg>();
		client.Ask(new CollectDailyTaskRewardMsg { Type = DailyTaskType.DailyTaskAds });
		Assert.False(client.Has<GainRewardMsg>());
	}

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void Uncollected_daily_rewards_are_sent_to_the_mailbox_only_once(bool isOnline)
	{
		// The player has collected the reward for three matches, but not those for six matches, ten matches and an opened chest. If they
		// stay online, they have also collected the login reward.
		server.Change(client, player =>
		{
			// The counters belong to the current day, so they must be set before the clock moves
			// past midnight.
			var today = server.Host.World.DailyCounters(player);
			(today["daily 1"], today["daily 1 taken"], today["daily 4"]) = (10, 3, 2);
		});
		if (isOnline)
			client.Send(new GetReward());
		client.DiscardMessages();
		server.Clock.Set(DateTimeOffset.FromUnixTimeSeconds(server.Host.World.NextMidnight));

		// The client still shows the tasks of the previous day.
		var currentClient = client;
		// The request comes after midnight, so it must collect nothing from the previous day. A
		// player who is offline gets the leftovers at the next login instead.
		if (isOnline)
			Assert.Equal(0, client.Ask(new CollectDailyTaskRewardMsg { Type = DailyTaskType.DailyTaskTour }).CollectProgress);
		else
			currentClient = server.LoginAgain(client);
		Assert.False(currentClient.Has<GainRewardMsg>());
		Assert.All(currentClient.Take<DailyTaskRecordMsg>().Records, static r => Assert.Equal(0, r.CompleteProgress));

		var mail = isOnline
			? currentClient.Take<NewEmailMsg>().Email
			: Assert.Single(currentClient.Take<AllEmailDataMsg>().Emails, static m => m.Title == MailKind.Leftovers.Title);
		(uint, int)[] rewards = [(10002, 4), (30201, 1), (10005, 10), .. isOnline ? [] : new[] { (10001u, 500) }];
		// The order of the attachments matters, too. Only the offline player still has the login
		// reward to come.
		Assert.Equal(rewards, mail.Attachment.Attach.Select(static a => (a.GlobalId, a.Count)));

		// Another login must not create a second mail with the same leftovers.
		Assert.Single(server.LoginAgain(currentClient).Take<AllEmailDataMsg>().Emails, static m => m.Title == MailKind.Leftovers.Title);
	}

	[Fact]
	public void The_reward_for_a_winning_streak_can_be_collected_only_once()
	{
		server.Change(client, player =>
		{
			for (var i = 0; i < 4; i++)
				server.Host.World.Streaks.CountMatch(player, won: true);
		});
		var stop = new WinningStreakChallengeMsg();

		// Four wins exceed the reward at three wins but don't reach the next one, so the reward
		// for three is paid.
		Assert.True(client.Ask(stop) is { Complete: true, SelectProgress: 3 });
		Assert.Equal(10002u, Assert.Single(client.Take<GainRewardMsg>().Rewards).Id);
		client.Ask(stop);
		Assert.False(client.Has<GainRewardMsg>());
	}

	/// <summary>
	/// The player reached a reward with their winning streak, but accepted a friend's invitation to a match before collecting it.
	/// </summary>
	[Theory]
	[InlineData(3, 10002u)]
	[InlineData(5, 10002u)]
	[InlineData(6, 31101u)]
	public void An_uncollected_streak_reward_arrives_in_the_mailbox_after_a_defeat(int wins, uint rewardId)
	{
		server.Change(client, player =>
		{
			// Plays one match more than `wins`, and only the last is lost. With `wins` = 3,
			// matches 0 to 2 are won and match 3 ends the streak.
			for (var match = 0; match <= wins; match++)
				server.Host.World.Streaks.CountMatch(player, won: match < wins);
		});

		Assert.Equal(rewardId, Assert.Single(client.Take<NewEmailMsg>().Email.Attachment.Attach).GlobalId);
		Assert.True(client.Ask(new WinningStreakChallengeMsg()).Complete);
		Assert.False(client.Has<GainRewardMsg>());
	}

	[Fact]
	public void The_next_streak_challenge_starts_even_after_a_server_restart()
	{
		server.Change(client, player => (player.Streak.IsCompleted, player.Streak.NextAt) = (true, server.Host.World.Now + 60));
		server.Wait(1);
		server.CrashAndRestart();
		var reconnected = server.LoginAgain(client);
		Assert.True(reconnected.Take<WinningStreakRecordMsg>().Complete);
		// One second more than the remaining time. The client requests nothing, so the server must
		// announce the new challenge by itself.
		server.Wait(61);
		Assert.False(reconnected.Take<WinningStreakRecordMsg>().Complete);
	}

	[Fact]
	public void The_server_offers_only_one_repair_for_each_winning_streak()
	{
		server.Change(client, static player => player.Coins = 100000);
		Play(true, true, false);
		Assert.False(client.Ask(new WinningStreakFailContinueMsg { ContinueType = 1 }).Lose);

		// A defeat after the repair ends the streak for good: the count is 0 and no further repair
		// is offered.
		Play(false);
		Assert.Equal((0, false), (server.Host.World.Players[client.Id].Streak.Count, server.Host.World.Players[client.Id].Streak.IsBroken));
		Play(true, false);
		Assert.True(server.Host.World.Players[client.Id].Streak.IsBroken, "the next streak can be repaired, too");

		void Play(params bool[] wins) =>
			server.Change(client, player => Array.ForEach(wins, won => server.Host.World.Streaks.CountMatch(player, won)));
	}

	[Theory]
	[InlineData(3, 0f, 0.25f, 0f, "Straight", false, true)]
	[InlineData(3, 0.2f, 0.05f, 0f, "Straight", true, false)]
	[InlineData(1, -0.35f, 0.05f, 0f, "Straight", true, false)]
	[InlineData(3, 0f, 0.05f, 300f, "Curve", false, false)]
	public void The_server_recognises_the_type_and_target_of_a_shot_from_its_path(
		int spot, float side, float up, float curl, string expectedKind, bool isInCorner, bool isHigh)
	{
		// The same `side` means a different target from another spot, so the spot is needed as
		// well. In these cases, an `up` of 0.25 counts as high and 0.05 doesn't.
		var path = ShotPath.Of(new() { Speed = 2.5f, Direction = { 1, side, up }, RotSpeed = curl, Strength = 0.5f }, spot);

		Assert.Equal((expectedKind, isInCorner, isHigh, false), (path.Kind.ToString(), path.IsInCorner, path.IsHigh, path.IsFullSpeed));
	}
}
