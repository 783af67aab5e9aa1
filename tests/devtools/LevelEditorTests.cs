/*
 * Drives the level editor through its form and the scene, then compares the objects in the world
 * with the career data in PVEServer. OpenLevelEditor registers a player, opens the editor and
 * waits for level 1-1, where each test starts. Applying, switching and reverting take several
 * frames, so tests wait for a condition before they read results or tap again. Two tests also
 * listen to the log to see which table rows are saved.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public class LevelEditorTests
{
	static PVEServer Career => PVEServer.Instance;

	/// <summary>
	/// Without a level this gives "-", which equals no level name, so waiting simply continues.
	/// </summary>
	static string CurrentLevel => $"{Career.CurrLevelInfo?.baseNum}-{Career.CurrLevelInfo?.subNum}";

	/// <summary>
	/// The level number alone is not enough: the battle, the view and the form must be ready as
	/// well before a test may use them.
	/// </summary>
	static void WaitForLevel(GameUnderTest game, string level) =>
		game.Until(() => CurrentLevel == level && FrameManager.Instance.InBattle && ViewManager.Instance.CurrentViewID == ViewID.GameView7
			&& game.Shows("ApplyBox"), $"level {level}");

	static GameUnderTest OpenLevelEditor()
	{
		GameUnderTest game = new("levels", debug: true);
		game.Register("Mara");
		game.Press("F1");
		game.Tap("Levels");
		WaitForLevel(game, "1-1");
		return game;
	}

	[Fact]
	public void An_obstacle_added_in_the_level_editor_can_be_moved_and_saved()
	{
		using var game = OpenLevelEditor();
		List<string> loggedRows = [];
		// The event is static, so the handler must be removed again or it would keep collecting
		// rows from later games.
		Base.Log.Written += RecordLog;
		game.SaveScreenshot("form");

		game.Choose("createEntityDropDown", "desk");
		game.Tap("CreateEntityBox");
		game.Until(() => PVEServer.Obstacles.Any() && FrameManager.Instance.InBattle, "the desk");
		game.Wait(1);
		var desk = PVEServer.Obstacles.Single();
		var startPosition = desk.Node.Position;
		var camera = CameraManager.Instance!.ShootCamera!;
		// Aims 0.6 above the desk's origin so that the swipe grabs its body. Dragging it must not
		// shoot the ball, which therefore has to stay Ready.
		var deskOnScreen = camera.WorldToScreen(startPosition + new System.Numerics.Vector3(0, 0.6f, 0));
		game.Swipe(0.5, new(deskOnScreen.X, deskOnScreen.Y), new(deskOnScreen.X - 90, deskOnScreen.Y));
		Assert.True(desk.Node.Position.X < startPosition.X - 0.5f);
		Assert.Equal(BallState.Ready, Ball.GetBall()!.BallState);

		game.Tap("ApplyFromSceneBox");
		// Applying builds the level again with a new desk object. Waiting for an obstacle other
		// than the old one avoids checking the scene too early.
		game.Until(() => PVEServer.Obstacles.Any(o => o != desk) && FrameManager.Instance.InBattle, "the desk in its new place");
		Assert.InRange(PVEServer.Obstacles.Single().Node.Position.X, desk.Node.Position.X - 0.1f, desk.Node.Position.X + 0.1f);
		Assert.True(Career.IsChanged);
		game.Wait(1);
		game.Tap("SaveBox");
		game.Until(() => !Career.IsChanged, "the saved table");
		Base.Log.Written -= RecordLog;
		// One edit must write one row, the one for level 1-1.
		Assert.Contains("type:desk", Assert.Single(loggedRows));
		Assert.StartsWith("info: PVE.csv: 1,1,shooting", loggedRows[0]);
		Nothing.In(game.UnexpectedErrors);

		void RecordLog(string kind, string text)
		{
			if (text.StartsWith("PVE.csv"))
				loggedRows.Add($"{kind}: {text}");
		}
	}

	/// <summary>The form only shows coins and diamonds, but the last task of this level also gives tickets and a chest.</summary>
	[Fact]
	public void Saving_an_unchanged_career_level_does_not_modify_its_files()
	{
		using var game = OpenLevelEditor();
		List<string> loggedRows = [];
		game.Write("LevelInput", "2-5");
		game.Tap("SwitchLevelBox");
		WaitForLevel(game, "2-5");
		// Listening starts only after the level has loaded, so any recorded row would come from
		// saving.
		Base.Log.Written += RecordLog;
		game.Tap("SaveBox");
		// Saving an unchanged level gives no state to wait for, so the test allows a fixed second
		// in which a wrong row could appear.
		game.Wait(1);
		Base.Log.Written -= RecordLog;
		Assert.Empty(loggedRows);
		// Proves that the level still has a reward the form does not show; otherwise the empty log
		// would say little.
		Assert.Contains(Career.CurrLevelInfo!.rewards, static r => r.id == 30601);
		Nothing.In(game.UnexpectedErrors);

		void RecordLog(string kind, string text)
		{
			if (text.StartsWith("PVE.csv"))
				loggedRows.Add(text);
		}
	}

	[Fact]
	public void The_level_editor_reports_invalid_table_cells_with_file_and_line()
	{
		using var game = OpenLevelEditor();
		var lastBaseNum = Career.MaxBaseNum();
		// New levels must follow without a gap. If the last base number were 10, 12-1 would raise
		// an alert and 11-1 would be added.
		game.Write("LevelInput", $"{lastBaseNum + 2}-1");
		game.Tap("AddLevelBox");
		game.Tap("alertBtn");
		game.Write("LevelInput", $"{lastBaseNum + 1}-1");
		game.Tap("AddLevelBox");
		WaitForLevel(game, $"{lastBaseNum + 1}-1");
		game.Tap("RevertBox");
		WaitForLevel(game, "1-1");
		Assert.False(Career.HasLevel(lastBaseNum + 1, 1));

		game.Write("DiffBox", "hard");
		game.Tap("ApplyBox");
		Assert.Contains("Level 1-1, PVE.csv:2: Difficulty is \"hard\"", game.Find("message")!.Get<Text>()!.Value);
		game.Tap("alertBtn");
		// Reverting drops the invalid difficulty, so that it cannot disturb the switch to the next
		// level.
		game.Tap("RevertBox");
		game.Wait(1);

		game.Write("LevelInput", "9-1");
		game.Tap("SwitchLevelBox");
		WaitForLevel(game, "9-1");
		Assert.Equal("PVE_SB", Constants.ArtSceneName);
		game.Tap("Hub");
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		Nothing.In(game.UnexpectedErrors);
	}

	[Theory]
	[InlineData("2-4")]
	[InlineData("1-4")]
	[InlineData("10-1")]
	public void Changing_the_task_of_a_career_level_removes_the_objects_of_the_old_task(string level)
	{
		using var game = OpenLevelEditor();
		game.Write("LevelInput", level);
		game.Tap("SwitchLevelBox");
		WaitForLevel(game, level);
		// Makes sure that there is something to remove; otherwise the empty list at the end would
		// prove nothing.
		Assert.NotEmpty(LevelObjects());
		game.Write("ModelBox", "shooting");
		game.Write("TypeBox", "normal");
		foreach (var field in (string[])["Input", "AdParamTypeBox"])
			game.Find(field)!.Get<InputField>()!.Value = "";
		game.Tap("ApplyBox");
		game.Until(() => Career.CurrLevelInfo!.mode == PveMode.Shooting && FrameManager.Instance.InBattle, "the other task");
		game.Wait(1);
		Assert.Empty(LevelObjects());
		// The goal must also lose any rotation from the old task.
		Assert.Equal(System.Numerics.Quaternion.Identity, Goal.GetGoal()!.Node.LocalRotation);
		Nothing.In(game.UnexpectedErrors);
	}

	[Fact]
	public void Discarding_a_new_career_level_removes_its_objects()
	{
		using var game = OpenLevelEditor();
		game.Write("LevelInput", "2-1");
		game.Tap("SwitchLevelBox");
		WaitForLevel(game, "2-1");
		var objectCount = LevelObjects().Length;
		game.Write("LevelInput", $"{Career.MaxBaseNum() + 1}-1");
		game.Tap("AddLevelBox");
		// MaxBaseNum is read again here and already includes the new level, hence no "+ 1" this
		// time.
		game.Until(() => CurrentLevel.StartsWith($"{Career.MaxBaseNum()}-") && FrameManager.Instance.InBattle, "the new level");
		game.Wait(1);
		// The new level must start with as many objects as 2-1, the level that was open before.
		Assert.Equal(objectCount, LevelObjects().Length);
		game.Tap("RevertBox");
		WaitForLevel(game, "1-1");
		Assert.Empty(LevelObjects());
		Nothing.In(game.UnexpectedErrors);
	}

	static string[] LevelObjects() =>
		[.. World.All<PveBazi>().Select(static b => b.Node.Name), .. World.All<PveObstacle>().Select(static o => o.Node.Name)];
}
