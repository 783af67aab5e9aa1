/*
 * Checks how daily tasks advance, how their rewards are collected and how the reward bar is
 * divided. The tests count progress directly on the server, wait until the client's
 * DailyTaskManager or a notification reflects it, and then collect the reward on the task page.
 * The test of the bar only calculates and needs no game.
 */
using Engine;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public class DailyTaskTests
{
	[Fact]
	public void Collecting_a_daily_task_reward_does_not_change_the_order_of_the_tasks()
	{
		using var game = new GameUnderTest("tasks");
		game.Register("Dua");
		var session = game.Server.World.Online.Values.Single();
		// Changes only the client's copy of the fans; the server's player keeps the old number.
		DataCenter.Instance.MyPlayerMsg!.BasicData.Fans = 500;
		Archive.SetShowTask(1);

		for (var match = 0; match < 3; match++)
			game.Server.World.RunRequest("test", () => game.Server.World.DailyTasks.Count(session.Player, DailyTaskType.DailyTaskTour));
		game.Until(() => game.Shows("TaskChallenge(Clone)"), "the notification about the completed step");
		Assert.True(DailyTaskManager.Instance.ShowDailyTaskTip());

		ViewManager.Instance.SwitchView(ViewID.Daily_TaskView);
		game.SaveScreenshot("claim");
		// There is no task for the lucky wheel, because it isn't unlocked before the second stadium.
		DailyTaskType[] expectedOrder =
			[DailyTaskType.DailyTaskTour, DailyTaskType.DailyTaskPve, DailyTaskType.DailyTaskChest, DailyTaskType.DailyTaskAds];
		Assert.Equal(expectedOrder, DisplayedTasks());
		game.Tap("GetButton");
		game.TakeGifts();
		// The order of the tasks must not change immediately, otherwise the player could click the wrong button.
		Assert.Equal(expectedOrder, DisplayedTasks());
		game.SaveScreenshot("claimed");

		// The tip must disappear as soon as the only finished step has been collected.
		Assert.False(DailyTaskManager.Instance.ShowDailyTaskTip());
		Assert.False(game.Shows("GetButton"));
		game.Tap("BackButton");
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		Nothing.In(game.Errors);

		// Sorts by the position among the sibling nodes, because that is the order on the screen,
		// and skips inactive items. The query runs again on each call, so the second comparison
		// sees the current state.
		static IEnumerable<DailyTaskType> DisplayedTasks() =>
			World.All<VC_TaskItem>().Where(static i => i.Node.Active).OrderBy(static i => i.Node.Index).Select(static i => i.taskType);
	}

	[Fact]
	public void The_reward_for_an_early_spin_of_the_lucky_wheel_can_be_collected()
	{
		using var game = new GameUnderTest("early-spin");
		game.Register("Dua");
		// Counts a spin for a new player, for whom the page normally has no lucky wheel task yet.
		game.OnServer(static (world, me) => world.DailyTasks.Count(me.Player, DailyTaskType.DailyTaskLottery));
		game.Until(static () => DailyTaskManager.Instance.ShowDailyTaskTip(), "the completed step");

		ViewManager.Instance.SwitchView(ViewID.Daily_TaskView);
		game.SaveScreenshot("claim");
		game.Tap("GetButton");
		game.TakeGifts();
		game.SaveScreenshot("claimed");
		Assert.False(DailyTaskManager.Instance.ShowDailyTaskTip());
		Nothing.In(game.Errors);
	}

	/// <summary>
	/// The steps at 1, 3 and 5 each take a third of the bar. Progress 2 is halfway between 1 and 3,
	/// so the share is 1/3 + 1/6 = 0.5. Progress beyond the last step stays at 1.
	/// </summary>
	[Theory]
	[InlineData(0, 0)]
	[InlineData(1, 1 / 3f)]
	[InlineData(2, 0.5f)]
	[InlineData(5, 1)]
	[InlineData(9, 1)]
	public void All_steps_of_the_daily_reward_bar_have_the_same_width(int progress, float share) =>
		Assert.Equal(share, RewardBar.Share(progress, [1, 3, 5]), 0.001f);
}
