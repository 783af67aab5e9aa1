/*
 * Covers the player tasks and the target shooting game that they lead to. The tests write task
 * slots, ball counts and daily counters into the server's player, send them to the client where it
 * needs them, and then play through the task page, the targets and the result window. Slots are
 * counted from 0 on the server, while the task items on the page are counted from 1, so Slots[1]
 * belongs to the item with index 2.
 */
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public class GoldenBallTests
{
	[Fact]
	public void Completing_a_task_earns_golden_balls()
	{
		using var game = new GameUnderTest("golden-balls");
		game.Register("Hao");
		var world = game.Server.World;
		var session = world.Online.Values.Single();
		world.RunRequest("test", () =>
		{
			// Sets the progress to exactly the value that the first step requires, so one reward
			// is ready and the other steps stay closed.
			session.Player.Tasks.Slots[1].Progress = FirstStepProgress(world.Tasks.Message, session.Player.Tasks.Slots[1].Task);
			session.Send(world.Tasks.PlayerTasks(session.Player));
		});
		ViewManager.Instance.SwitchView(ViewID.Daily_TaskView);
		game.OpenTab(2);
		game.SaveScreenshot("tasks");

		// The replaced task is the one in the first slot. The finished task is in the second, so
		// its colours must be the same afterwards.
		var taskBefore = DataCenter.Instance.Login.userTaskInfo!.AllTask[0].TaskId;
		game.Tap("RefreshButton");
		game.SaveScreenshot("change");
		game.Tap("EnsureButton");
		game.Until(() => DataCenter.Instance.Login.userTaskInfo!.AllTask[0].TaskId != taskBefore, "another task");

		Assert.Equal(["gold", "off", "off"], StepColours());
		game.Tap("GetButton");
		game.SaveScreenshot("flight", 1.4);
		game.Until(() => game.Shows("BonusTime"), "the announcement of the target game", 2);
		game.SaveScreenshot("bonus-time", 0.3);
		game.Until(() => DataCenter.Instance.Login.userTaskInfo!.TotalEXP == 100, "the experience");

		// The player has two golden balls for the target game. They get two more by watching videos, and pay diamonds for the last one.
		List<bool> showedVideo = [];
		// Read before the first shot, because the price of the last ball is checked as a
		// difference.
		var diamonds = DataCenter.Instance.MyPlayerMsg!.BasicData.Diamond;
		for (var shot = 1; shot <= 5; shot++)
		{
			game.Until(() => game.CanTap("Area"), $"shot {shot}");
			game.SaveScreenshot("target", 0.3);
			// One shot is made with a swipe instead of a tap, so that both ways of aiming are
			// covered.
			if (shot == 2)
				game.Swipe(0.2, new(580, 72), GameUnderTest.CenterOf(game.Find("Area")!));
			else
				game.Tap("Area");
			game.Wait(1);
			// Shots 1 and 2 use the player's own balls, 3 and 4 start a video, and 5 costs five
			// diamonds without a video. The wait at the top of the loop lasts until a video is
			// over and the next target can be hit.
			showedVideo.Add(game.Shows("Win_Video(Clone)"));
		}
		Assert.Equal([false, false, true, true, false], showedVideo);
		Assert.Equal(diamonds - 5, DataCenter.Instance.MyPlayerMsg!.BasicData.Diamond);
		game.Until(() => game.CanTap("BackButton"), "the close button");
		// The Escape key must do the same as the close button, which has just become available.
		game.Press("Escape");
		game.SaveScreenshot("left", 1.5);
		game.Until(() => game.Shows("Win_RewardResult(Clone)"), "the result");
		game.SaveScreenshot("result", 1.5);
		string[] cards = [.. Engine.World.All<CartasGift>().Where(c => c.Node.ActiveInTree).Select(c => c.Node.Get<Engine.Text>("NameText")!.Value)];
		Assert.NotEmpty(cards);
		// A card that was won more than once may only appear once in the result, so removing
		// duplicates must change nothing.
		Assert.Equal(cards.Distinct(), cards);
		game.Tap("BackButton");
		game.ToHub();
		ViewManager.Instance.SwitchView(ViewID.Daily_TaskView);
		game.OpenTab(2);
		// The step has turned from gold to green, because its reward was collected before the
		// game.
		Assert.Equal(["green", "off", "off"], StepColours());
		Nothing.In(game.Errors);
	}

	/// <summary>
	/// Task numbers start at 1, but the list starts at 0, so task 3 is found at index 2.
	/// </summary>
	static int FirstStepProgress(AllTaskInfo tasks, int task) => tasks.TaskInfo[task - 1].Tasks[0].Value;

	/// <summary>
	/// Returns the colours of the second task's steps. Green means that the reward was collected, and gold that it can be collected.
	/// </summary>
	static IEnumerable<string> StepColours() => Engine.World.All<VC_Task>().Single(t => t.index == 2).Node.AllBelow<RewardStep>()
		.Where(s => s.Node.ActiveInTree).Select(s => s.Ground!.Sprite!.Name.Split('-')[^1]);

	[Fact]
	public void A_friendly_match_can_be_started_from_the_result_screen_of_the_target_shooting_game()
	{
		using var game = new GameUnderTest("result-called");
		game.Register("Hao");
		// The challenge is sent before the shooting game, so that the opponent can accept while
		// the result is on the screen.
		ChatManager.Challenge(ChatType.World, "", 1, false, false);
		game.Server.World.RunRequest("test", () => game.Server.World.Online.Values.Single().Player.Tasks.Game.Balls = 1);
		// The test sends no message about the balls, so the client's count has to be set
		// separately to match the server's.
		DataCenter.Instance.SetBallCount(1);
		ViewManager.Instance.SwitchView(ViewID.GameRewardView);
		game.Until(() => game.CanTap("Area"), "a target");
		game.Tap("Area");
		game.Until(() => game.CanTap("BackButton"), "the close button");
		game.Tap("BackButton");
		game.Until(() => game.Shows("Win_RewardResult(Clone)"), "the result");
		game.Until(() => game.CanTap("StartMatch"), "an opponent", 120);
		game.Wait(1);
		game.Tap("StartMatch");
		game.Until(() => FrameManager.Instance.InBattle, "the match", 30);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_prize_that_the_server_sends_late_still_appears_on_the_target_that_was_hit()
	{
		using var game = new GameUnderTest("late-prize");
		game.Register("Hao");
		game.OnServer(static (_, me) => me.Player.Tasks.Game.Balls = 2);
		DataCenter.Instance.SetBallCount(2);
		ViewManager.Instance.SwitchView(ViewID.GameRewardView);
		game.Until(() => game.CanTap("Area"), "a target");
		// Holds back the server's answer to the shot, so that the client has to wait for the
		// prize.
		game.Network.HoldsReplies = true;
		game.Tap("Area");
		game.Wait(15);
		// No second shot is possible before the first one is answered, even though one ball is
		// left.
		Assert.False(game.CanTap("Area"));
		game.Network.HoldsReplies = false;
		game.Until(() => game.CanTap("Area"), "the next shot");
		Assert.Equal(1, DataCenter.Instance.ballCount);
		// Exactly one disc may be marked as hit. The late prize must neither open another disc nor
		// lose the chosen one.
		Assert.Single(Engine.World.All<CubeEventItemBind>(), static disc => disc.isOnclick);
	}

	[Fact]
	public void Replacing_a_task_by_watching_a_video_has_a_daily_limit()
	{
		using var game = new GameUnderTest("task-films");
		game.Register("Hao");
		var world = game.Server.World;
		((ServerClock)Engine.Clock.Provider).Set(DateTimeOffset.FromUnixTimeSeconds(world.NextMidnight - 20));
		game.Wait(1);
		var session = world.Online.Values.Single();
		// Uses up today's changes and videos and empties the first slot. Its next task is due in
		// 3000 seconds, much later than the end of the test, so the slot is still empty when the
		// new day begins.
		world.RunRequest("test", () =>
		{
			(world.DailyCounters(session.Player)["task changed"], world.DailyCounters(session.Player)[$"ad {AdsManager.TaskAdsId}"]) =
				(1, 5);
			(session.Player.Tasks.Slots[0].Task, session.Player.Tasks.Slots[0].NextAt) = (0, world.Now + 3000);
			session.Send(world.AdOffers.Message(session.Player));
			session.Send(world.Tasks.PlayerTasks(session.Player));
		});
		ViewManager.Instance.SwitchView(ViewID.Daily_TaskView);
		game.OpenTab(2);
		game.SaveScreenshot("used-up");
		Assert.False(IsReady("AdsUpdateButton"));
		game.Tap("RefreshButton");
		game.SaveScreenshot("question");
		Assert.Equal((false, "0 left today"), (IsReady("EnsureButton"), game.Find("DiamondText")!.Get<Engine.Text>()!.Value));

		// The clock was set 20 seconds before midnight. The question stays open meanwhile, so its
		// button must react to the new day without being reopened.
		game.Until(() => IsReady("EnsureButton"), "the new day", 60);
		game.Tap("CloseButton");
		game.SaveScreenshot("new-day");
		// The page behind the question must have been updated as well, not just the window in
		// front.
		Assert.True(IsReady("AdsUpdateButton"));

		bool IsReady(string button) => game.Find(button)!.Get<Engine.Button>()!.Interactable;
	}

	[Fact]
	public void A_new_task_appears_in_an_empty_task_slot_while_the_page_is_open()
	{
		using var game = new GameUnderTest("resting-task");
		game.Register("Hao");
		var world = game.Server.World;
		var session = world.Online.Values.Single();
		world.RunRequest("test", () =>
		{
			(session.Player.Tasks.Slots[0].Task, session.Player.Tasks.Slots[0].NextAt) = (0, world.Now + 5);
			session.Send(world.Tasks.PlayerTasks(session.Player));
		});
		ViewManager.Instance.SwitchView(ViewID.Daily_TaskView);
		game.OpenTab(2);
		// The empty slot shows a countdown instead of a task.
		Assert.True(game.Shows("RemainTimeText"));

		game.Until(() => !game.Shows("RemainTimeText"), "the next task", 12);
		// The number 0 stands for an empty slot, so any other value proves that a task has
		// arrived.
		Assert.NotEqual(0, DataCenter.Instance.Login.userTaskInfo!.AllTask[0].TaskId);
	}
}
