using Zt4Proto;
using ZT4.Client;

namespace Tests;

public class GoldenBallTests
{
	[Fact]
	public void A_finished_step_brings_golden_balls_and_one_task_a_day_is_changed_for_nothing()
	{
		using var game = new GameUnderTest("golden-balls");
		game.Register("Hao");
		var world = game.Server.World;
		var session = world.Online.Values.Single();
		world.Do("test", () =>
		{
			session.Player.Tasks.Slots[1].Progress = 1000;
			session.Send(world.Tasks.Own(session.Player));
		});
		ViewManager.Instance.SwitchView(ViewID.Daily_TaskView, 2);
		game.Picture("tasks");

		var before = DataCenter.Instance.userTaskInfo!.AllTask[0].TaskId;
		game.Tap("RefreshButton");
		game.Picture("change");
		game.Tap("EnsureButton");
		game.Until(() => DataCenter.Instance.userTaskInfo!.AllTask[0].TaskId != before, "another task");

		game.Tap("GetButton");
		game.Picture("flight", 1.4);
		game.Until(() => DataCenter.Instance.userTaskInfo!.TotalEXP == 100, "the experience");
		Assert.True(DataCenter.Instance.ballCount > 0);
		Assert.Empty(game.Errors);
	}
}
