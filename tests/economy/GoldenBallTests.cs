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
		ViewManager.Instance.SwitchView(ViewID.Daily_TaskView);
		game.Turn(2);
		game.Picture("tasks");

		var before = DataCenter.Instance.userTaskInfo!.AllTask[0].TaskId;
		game.Tap("RefreshButton");
		game.Picture("change");
		game.Tap("EnsureButton");
		game.Until(() => DataCenter.Instance.userTaskInfo!.AllTask[0].TaskId != before, "another task");

		game.Tap("GetButton");
		game.Picture("flight", 1.4);
		game.Until(() => DataCenter.Instance.userTaskInfo!.TotalEXP == 100, "the experience");

		// Two balls from the task, two for films, and one for diamonds.
		for (var shot = 1; shot <= 5; shot++)
		{
			game.Until(() => game.CanTap("Area"), $"shot {shot}");
			game.Picture("target", 0.3);
			game.Tap("Area");
			game.Wait(1);
		}
		Assert.Equal(15u, DataCenter.Instance.MyPlayerMsg!.BasicData.Diamond);
		game.Tap("LeaveButton");
		game.Picture("left", 1.5);
		game.Until(() => game.Shows("Win_RewardResult(Clone)"), "the result");
		game.Picture("result", 1.5);
		Assert.Equal(5, Engine.World.All<CartasGift>().Count(c => c.Node.ActiveInTree));
		game.Tap("BackButton");
		game.ToHub();
		Assert.Empty(game.Errors);
	}
}
