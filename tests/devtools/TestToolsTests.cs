/*
 * Drives the developer tools of a running game as a user would: it taps controls by name, then
 * checks the world, the written file or the shown message. A single session passes through the
 * tools, so the steps depend on each other. The practice range must be running before gestures and
 * roles are tried, and the account is changed last, because the new id is checked after a restart.
 */
using Engine;
using ZT4.Client;
using World = Engine.World;

namespace Tests;

public class TestToolsTests
{
	[Fact]
	public void The_buttons_in_the_developer_tools_window_work()
	{
		using GameUnderTest game = new("objects", debug: true);
		game.Register("Mara");
		game.Press("F1");
		game.Tap("Objects");
		game.SaveScreenshot("window");

		game.Tap("Things");
		game.Wait(0.2);
		Assert.True(World.All<TestBall>().Single().BallRadius > 10);
		Assert.False(World.Find("Hidden")!.Children[0].Active);
		game.Tap("Things");
		// The second tap on the same button must remove what the first one created.
		Assert.Null(World.Find("TestObjects"));

		game.Tap("Messages");
		Assert.Contains("[MessageId(OPCODE_GAME.OpLogin)] partial class LoginMsg;",
			File.ReadAllText(Path.Combine(SavedSettings.Folder, "messages.txt")));
		game.Tap("alertBtn");

		game.Tap("Range");
		game.Until(() => FrameManager.Instance.InBattle, "the practice range");
		game.Tap("Objects");
		game.Tap("GestureLine");
		game.Swipe(0.3, new(600, 500), new(700, 600));
		Assert.True(World.All<GestureRenderer>().Single().Get<SwipeTrail>()!.Points.Count > 3);
		game.Tap("GestureLine");
		game.Press("S");
		game.Until(() => Player.GetMyPlayer()!.IsKeeper && FrameManager.Instance.InBattle, "the robot's shot");
		game.Tap("Objects");
		game.Tap("Robot");
		game.Until(() => Player.GetMyPlayer()!.IsShooter && Player.GetMyPlayer()!.haveOperateChance && FrameManager.Instance.InBattle,
			"the local player's turn to shoot");
		game.Tap("Objects");

		game.Tap("Account");
		game.Write("InputField", "-5");
		game.Tap("Button");
		Assert.Equal("Id invalid", game.Find("message")!.Get<Text>()!.Value);
		game.Tap("alertBtn");
		var playerId = DataCenter.Instance.MyId;
		// The leading zeros must not matter, since the id after the restart is compared with the
		// plain number.
		game.Write("InputField", $"000{playerId}");
		game.Tap("Button");
		game.Until(() => game.Find("message")?.Get<Text>()?.Value.Contains("after a restart") == true, "the server's answer");
		game.Tap("alertBtn");
		game.Restart();
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		Assert.Equal(playerId, DataCenter.Instance.MyId);
		// Checked last, so that errors from the steps above count too, including the restart.
		Nothing.In(game.UnexpectedErrors);
	}
}
