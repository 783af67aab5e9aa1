/*
 * Plays on the practice range and checks its settings, recordings and goal rates.
 * OpenPracticeRange leads to the first shot; Shoot then takes one shot by swiping, while
 * SimulateShots runs an automatic series until its report appears. Results come from the current
 * ball, from game messages or from the report file. Constants.LocalTest is on while the range is
 * active, and its settings must not reach normal matches.
 */
using Engine;
using Zt4Proto;
using ZT4.Client;
using World = Engine.World;

namespace Tests;

public class ShootingRangeTests
{
	static GameUnderTest OpenPracticeRange(string name)
	{
		GameUnderTest game = new(name, debug: true);
		game.Register("Mara");
		game.Press("F1");
		game.Tap("Range");
		game.Until(() => FrameManager.Instance.InBattle, "the start of the first shot");
		return game;
	}

	static void Shoot(GameUnderTest game)
	{
		game.Until(() => FrameManager.Instance.FrameId > 20 && Player.GetMyPlayer()!.haveOperateChance, "the shooter's turn");
		game.Swipe(0.2, MatchUnderTest.OnScreen(Ball.GetBall()!.GetPosition()), MatchUnderTest.OnScreen(new(PlayerSteps.GoalLine, 200, 150)));
		// The result stays Unknow until the shot is decided. An old result would end this wait at
		// once, so tests press R between two shots of their own.
		game.Until(() => Ball.GetBall()!.BallResult != BallResult.Unknow, "the end of the shot", 15);
	}

	[Fact]
	public void The_practice_range_keeps_working_after_a_disconnect()
	{
		using var game = OpenPracticeRange("range");
		var settings = GameConfigurations.Instance;
		game.SaveScreenshot("shoot");
		Shoot(game);
		game.Press("R");
		game.Until(() => Ball.GetBall()!.BallState == BallState.Ready, "a new shot");
		Shoot(game);

		game.Press("S");
		game.Until(() => Game.Instance.GameMode == E_GAME_MODE.EGM_GOALKEEPING && Ball.GetBall()!.BallState != BallState.Ready,
			"the robot's shot", 20);
		game.SaveScreenshot("keep", 0);

		game.Network.Disconnect();
		// Both waits are needed: LocalTest is still true just after the disconnect, so waiting
		// only for true would succeed before anything had happened.
		game.Until(() => !Constants.LocalTest, "the disconnect");
		game.Until(() => Constants.LocalTest && FrameManager.Instance.InBattle, "the practice range after the disconnect");
		game.Tap("Start");
		game.Until(() => game.Find("Start")!.Get<Button>()!.Label!.Value.StartsWith("Stop (2 "), "two shots of a series");
		game.Network.Disconnect();
		// The message box may not exist yet, in which case the comparison with true is simply
		// false. The report must count the two shots taken before the interruption.
		game.Until(() => game.Find("message")?.Get<Text>()?.Value.Contains("total:2") == true, "the report of the interrupted series");
		game.Tap("alertBtn");
		Shoot(game);

		game.Tap("Hub");
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		game.Press("F1");
		Assert.False(Constants.LocalTest);
		// After leaving the range, the normal time limit must apply again, and a whole match must
		// still be playable.
		Assert.Equal(10, settings.GetMyBaseConfig<float>("ShooterOperateAllTime"));
		game.PlayUntil(game.MatchIsOver, "the end of the match");
		Nothing.In(game.UnexpectedErrors);
	}

	[Fact]
	public void The_settings_of_the_practice_range_change_how_a_swipe_becomes_a_shot()
	{
		using var game = OpenPracticeRange("range-power");
		Shoot(game);
		// The speed is read before R prepares the next ball. All shots use the same swipe, so
		// differences come from the settings.
		var normalSpeed = Ball.GetBall()!.GetLastShootPara().Direction[0];
		var powerSlider = game.Find("manualPower")!;
		game.Touch(GameUnderTest.CenterOf(powerSlider) + new System.Numerics.Vector2(50, 0));
		game.Press("R");
		Shoot(game);
		var powerfulSpeed = Ball.GetBall()!.GetLastShootPara().Direction[0];
		game.Write("MinBallTime", "300");
		game.Press("R");
		Shoot(game);

		// Each change must add more than 5 percent: from 100, the slider must lead above 105 and
		// the shorter time above 110.25.
		Assert.True(powerfulSpeed > normalSpeed * 1.05f && Ball.GetBall()!.GetLastShootPara().Direction[0] > powerfulSpeed * 1.05f);
		Assert.Equal(600, ReadOutsidePracticeRange(() => ShotTuning.Current.MinBallTime));
		Nothing.In(game.UnexpectedErrors);

		static T ReadOutsidePracticeRange<T>(Func<T> read)
		{
			// LocalTest is not switched back on, so this must stay the last step that depends on
			// the range.
			Constants.LocalTest = false;
			return read();
		}
	}

	[Theory]
	[InlineData(E_GAME_MODE.EGM_SHOOTING)]
	[InlineData(E_GAME_MODE.EGM_GOALKEEPING)]
	public void Repeating_a_round_with_the_same_input_gives_the_same_result(E_GAME_MODE role)
	{
		using var game = OpenPracticeRange("range-rounds");
		if (role == E_GAME_MODE.EGM_GOALKEEPING)
			game.Press("S");
		List<(uint, bool)> results = [];
		// Records the frame and the outcome of each shot. Comparing frames as well reveals a
		// replay that reaches the same outcome at a different moment.
		Game.Instance.HookMsg += message =>
		{
			if (message is ShootingResultMsg or KeepingResultMsg)
				results.Add((FrameManager.Instance.FrameId, Ball.GetBall()!.BallResult == BallResult.Goal));
		};
		SimulateShots(game, 12);
		if (role == E_GAME_MODE.EGM_SHOOTING)
		{
			var targetMark = World.Find("TargetMark(Clone)") ?? World.Find("TargetMark");
			Assert.True(targetMark != null && Goal.GetGoal()!.GoalBounds.Grown(1).Contains(targetMark.Position),
				$"{targetMark?.Position} {Goal.GetGoal()!.GoalBounds}");
		}
		game.Tap("alertBtn");
		// The copy is needed because the same list is cleared and filled again by the replays.
		var originalResults = results.ToArray();
		results.Clear();

		// Sorts by round number, because as text "round-10" would come before "round-2". The
		// number is what stands between the hyphen and "rep".
		var files = new DirectoryInfo(SimpleLog.Instance.LogRootDir).GetFiles("round-*.bin", SearchOption.AllDirectories)
			.OrderBy(static f => int.Parse(f.Name.Split('-')[1].Split("rep")[0])).ToArray();
		Assert.Equal(originalResults.Length, files.Length);
		foreach (var file in files)
		{
			var resultCount = results.Count;
			World.All<LocalShootTest>().Single().Reset(file.FullName);
			// Waits for one more result before the next file is loaded, which keeps the results in
			// the order of the files.
			game.Until(() => results.Count > resultCount, $"the end of {file.Name}");
		}

		// The robot may have taken one more shot before the test started the automatic shots.
		Assert.InRange(originalResults.Length, 12, 13);
		Assert.Equal(originalResults, results);
		Nothing.In(game.UnexpectedErrors);
	}

	[Fact]
	public void The_speed_of_a_simulated_match_does_not_affect_how_many_shots_are_goals()
	{
		using var game = OpenPracticeRange("range-rates");

		var slowRate = SimulateGoalRate(game, grade: 1, speed: 8);
		var fastRate = SimulateGoalRate(game, grade: 1, speed: 200);
		var rateAtGrade50 = SimulateGoalRate(game, grade: 50, speed: 200);

		// The tolerance leaves room for chance: 0.12 of 300 shots are 36 goals, while the higher
		// grade must cost more than 12.
		Assert.InRange(fastRate - slowRate, -0.12, 0.12);
		Assert.True(fastRate - rateAtGrade50 > 0.04, $"{fastRate:P0} at grade 1, {rateAtGrade50:P0} at grade 50");
	}

	static double SimulateGoalRate(GameUnderTest game, int grade, int speed)
	{
		const int Shots = 300;
		game.Write("RobotLevel", $"{grade}");
		SimulateShots(game, Shots, speed);
		game.Tap("alertBtn");
		// The report of this series is the last matching line. "win:120 " would give 120 / 300 =
		// 0.4; the cast prevents integer division.
		var report = File.ReadLines(Path.Combine(SavedSettings.Folder, "AutoKick.txt")).Last(static l => l.Contains("win:"));
		return int.Parse(report[(report.IndexOf("win:") + 4)..].Split(' ')[0]) / (double)Shots;
	}

	static void SimulateShots(GameUnderTest game, int shots, int speed = 100)
	{
		game.Write("LoopTime", $"{shots}");
		game.Tap("Start");
		game.Write("curSpeed", $"{speed}");
		// The alert stays open for the caller to close. If it were left open, the next series
		// would seem finished at once.
		game.Until(() => game.Shows("AlertBox"), "the report", 600);
	}
}
