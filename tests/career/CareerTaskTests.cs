/*
 * Plays career tasks on a simulated pitch and checks which shots win, what a loss tells the
 * player, and what a task leaves behind. Typically a test creates a CareerPitch, chooses a task
 * with CareerPitch.Enter, shoots through TakeShot and then inspects the ball, the goal or the
 * career state. The loops over all tasks run until Enter returns false. Task, ball and goal are
 * reached through static members, so a test must enter its task before it measures a target or
 * builds a shot.
 */
using System.Numerics;
using Engine;
using ZT4.Client;

namespace Tests;

public class CareerTaskTests
{
	[Fact]
	public void Every_career_task_without_a_robot_opponent_can_be_won()
	{
		// Some tasks have obstacles at random positions, so one of several attempts has to succeed.
		const int Attempts = 4;
		Chance.Seed(1);
		using CareerPitch pitch = new();
		List<string> lost = [];
		// The outer condition enters task 1 only to find out whether the level exists; the inner
		// loop enters it again. Each attempt also enters the task anew and stops at the first
		// winning shot, so a task is listed only after all 4 attempts fail.
		for (var level = 1; CareerPitch.Enter(level, 1); level++)
			for (var task = 1; CareerPitch.Enter(level, task); task++)
				if (!CareerPitch.Career.NeedRobot()
					&& !Enumerable.Range(0, Attempts).Any(_ => CareerPitch.Enter(level, task) && Shots().Any(pitch.TakeShot)))
					lost.Add($"{level}-{task}");
		Nothing.In(lost);
		Nothing.In(pitch.Errors);
	}

	/// <summary>
	/// Yields 6 shots for a target board, all at its center, and 6 * 5 * 3 = 90 for other tasks,
	/// spread over the target. The query is lazy and reads the current task, so enumerate it only
	/// after entering that task.
	/// </summary>
	static IEnumerable<Func<Zt4Proto.SShootingParams>> Shots() =>
		from flight in new (float Time, float Curve, float Rise)[]
		{
			(700, 0, 0), (1100, 0, 0), (900, -0.9f, 0), (900, 0.9f, 0), (0, 0, 3), (0, 0, 4),
		}
		from right in CareerPitch.Task.mode == PveMode.Target ? [0.5f] : new[] { 0.5f, 0.1f, 0.9f, 0.3f, 0.7f }
		from up in CareerPitch.Task.mode == PveMode.Target ? [0.5f] : new[] { 0.2f, 0.5f, 0.8f }
		/// <summary>
		/// The position is computed when the delegate runs, so the shot aims at where the target is
		/// then, not where it was when the query was enumerated.
		/// </summary>
		select (Func<Zt4Proto.SShootingParams>)(() =>
			CareerPitch.ShotAt(PointInTarget(new(right, up, 0.5f)), flight.Time, flight.Curve, flight.Rise));

	/// <summary>
	/// Returns a position inside the target of the current task. (0, 0, 0) is its lower left corner and (1, 1, 1) its upper right corner.
	/// </summary>
	public static Vector3 PointInTarget(Vector3 fraction)
	{
		var bounds = CareerPitch.Task.mode switch
		{
			PveMode.Target => Board,
			PveMode.KnockDown => World.All<Collider>().Single(static c => c.Node.Name == "Body").WorldBounds,
			_ => Goal.GetGoal()!.GoalBounds,
		};
		// Scales each axis separately: with bounds from x = 2 to x = 4, a fraction of 0.25 gives 2
		// + 2 * 0.25 = 2.5.
		return bounds.Min + bounds.Size * fraction;
	}

	[Fact]
	public void After_every_career_task_the_goalposts_return_to_their_normal_position_and_size()
	{
		using CareerPitch pitch = new();
		List<string> differences = [];
		// Measured once, before the first task, so a lasting change caused by one task is reported
		// for the following tasks too. The first entry in the list is the one to examine.
		var before = MeasureGoal();
		for (var level = 1; CareerPitch.Enter(level, 1); level++)
			for (var task = 1; CareerPitch.Enter(level, task); task++)
			{
				pitch.TakeShot(static () => CareerPitch.ShotAt(Goal.GetGoal()!.GoalBounds.Center));
				// Reading the goal's colliders caches them. Outdated ones must not remain after the task.
				MeasureGoal();
				CareerPitch.Leave();
				if (MeasureGoal() != before)
					differences.Add($"{level}-{task}: {MeasureGoal()}");
			}
		Nothing.In(differences);

		static (Vector3, Vector3, int) MeasureGoal() => (Dummys.Instance.GetDummyTransform(Dummys.DummyType.GoalLine)!.Position,
			Goal.GetGoal()!.GoalBounds.Size, Goal.GetGoal()!.GetAllPolygonColliders().Count);
	}

	/// <param name="time">The flight time of the shot, in milliseconds</param>
	[Theory]
	[InlineData(3, 4, 5f, 3f, 700, "TXT_PVE_Lost_Missed", "TXT_PVE_Help_Lead")]
	[InlineData(7, 3, 5f, 3f, 700, "TXT_PVE_Lost_Missed", "TXT_PVE_Help_Aim")]
	[InlineData(2, 1, 2.9f, 2.2f, 700, "TXT_PVE_Lost_player_wall", "TXT_PVE_Help_Over")]
	[InlineData(2, 1, 2.9f, 0.5f, 1300, "TXT_PVE_Lost_player_wall", "TXT_PVE_Help_Higher")]
	[InlineData(2, 1, 2.9f, 0.2f, 700, "TXT_PVE_Lost_player_wall", "TXT_PVE_Help_HigherSlower")]
	[InlineData(2, 1, 0f, 4f, 700, "TXT_Word_High", "TXT_PVE_Help_Aim")]
	[InlineData(2, 1, 5f, 1f, 700, "TXT_Word_Wide", "TXT_PVE_Help_Aim")]
	public void Losing_a_career_task_shows_the_reason_and_suitable_advice(int level, int task, float x, float y, float time,
		string reason, string advice)
	{
		using CareerPitch pitch = new();
		// A time of 1300 means a slower shot than 700. The three cases that hit the wall share one
		// reason, but their height and time lead to different advice.
		CareerPitch.Enter(level, task);
		Assert.False(pitch.TakeShot(() => CareerPitch.ShotAt(new(x, y, 30), time)));
		Assert.Equal(((string)TextManager.Instance[reason], (string)TextManager.Instance[advice]),
			(CareerPitch.Career.DefeatReason, CareerPitch.Career.DefeatAdvice));
	}

	[Fact]
	public void Leaving_a_career_task_does_not_shatter_the_target_board()
	{
		using CareerPitch pitch = new();
		CareerPitch.Enter(8, 1);
		CareerPitch.Career.CurrLevel!.SetCompleted(true);
		CareerPitch.Career.BeforeLevelPrepare();
		CareerPitch.Career.PrepareLevel();
		CareerPitch.Career.ForceFinishLevel();
		Assert.DoesNotContain(World.All<PveBazi>().Single().Node.Children, static part => part.Active && part.Name.StartsWith("Splinter"));
	}

	/// <summary>Players with low attributes shoot less accurately in matches in a difficult stadium, such as stadium 8.</summary>
	[Fact]
	public void The_stadium_of_the_last_online_match_does_not_affect_shots_in_career_mode()
	{
		using var pitch = new CareerPitch();
		// The stadium has to be selected before the task is entered, so that its demands would
		// have a chance to change the swing speed.
		DataCenter.Instance.AllStadiumsData.Stadiums.Add(new Zt4Proto.StadiumItem { Id = 8, ReactionNeeded = 76 });
		DataCenter.Instance.SetMatchStadium(8);
		Assert.True(CareerPitch.Enter(1, 1));
		CareerPitch.Career.BeforeLevelPrepare();
		Assert.Equal(Player.GetMyConfig<float>("Global_BasicSwingSpeed"), Player.GetMyConfig<float>("ArrowSwingSpeed"));
	}

	[Fact]
	public void In_career_tasks_a_ball_that_hits_the_chair_instead_of_the_object_on_it_bounces_back()
	{
		using CareerPitch pitch = new();
		CareerPitch.Enter(4, 2);
		Assert.False(pitch.TakeShot(static () =>
			CareerPitch.ShotAt(World.All<PveObstacle>().Single().Node.Position + new Vector3(0, 0.2f, 0))));
		// Speed.X is the component along the shot, although node positions measure that distance
		// by Z. A negative value means that the ball is coming back.
		Assert.True(Ball.GetBall()!.Speed.X < 0);
	}

	[Fact]
	public void Random_obstacles_in_career_mode_are_placed_in_different_columns()
	{
		VC_PveBlocking grid = new();
		for (var seed = 0; seed < 20; seed++)
		{
			grid.FillCells();
			// ToList forces all eight draws, so the eighth must also yield a position, but only
			// the first seven have to lie in different columns.
			var columns = Enumerable.Range(0, 8).Select(_ => grid.GetRandomPos("player_wall")!.Value.Column).ToList();
			Assert.Equal(7, columns.Take(7).Distinct().Count());
		}
	}

	[Theory]
	[InlineData("Pve")]
	[InlineData("PVE_SB")]
	[InlineData("PVE_ST")]
	public void A_ball_over_the_crossbar_bounces_off_the_fence_or_net_behind_the_goal(string obstacle)
	{
		using CareerPitch pitch = new();
		CareerPitch.Enter(1, 1);
		Assert.NotNull(GameSceneManager.LoadArt(obstacle));
		World.Frame(0);
		pitch.TakeShot(() => CareerPitch.ShotAt(new(1, 3.6f, 30), 600));
		var furthest = 0f;
		// Steps the ball by hand until it turns back or 90 steps have passed. The step in which it
		// turns is still recorded. If it had turned before the loop, furthest would stay 0 and
		// fail the range check.
		for (var i = 0; i < 90 && Ball.GetBall()!.Speed.X >= 0; i++)
		{
			Ball.GetBall()!.OnFixedUpdate();
			furthest = Ball.GetBall()!.Node.Position.Z;
		}
		Assert.InRange(furthest, 34, 42.5f);
		Assert.True(Ball.GetBall()!.Speed.X < 0, $"The ball is still flying away at {Ball.GetBall()!.Node.Position}");
		Nothing.In(pitch.Errors);
	}

	/// <summary>The next ball must stay on the kick spot, otherwise the player couldn't shoot any more.</summary>
	[Fact]
	public void The_keeper_catches_the_flying_ball_even_if_the_next_ball_is_already_on_the_penalty_spot()
	{
		using Pitch pitch = new();
		Ball.PveInit();
		Game.Instance.Enter(GAME_TYPE.GAME_PVE);
		CareerPitch.Career.LoadRecord(new());
		CareerPitch.Enter(2, 5);
		pitch.Ball.BallState = BallState.Flying;
		// From here on, GetBall returns the next ball, while pitch.Ball is still the flying one.
		// The assertion needs both to tell them apart.
		Ball.UseBall();
		Player.GetKeeper()!.SetAnimationClip(AnimationId.GkShortJumpWB);
		Assert.Equal((BallState.BeHold, BallState.Ready), (pitch.Ball.BallState, Ball.GetBall()!.BallState));
		Ball.PveClean();
	}

	static Bounds Board => World.All<PveBazi>().Single().Node.GetBelow<Collider>()!.WorldBounds;

	/// <summary>The target appears at a random position in the goal, so the test repeats each task several times.</summary>
	[Theory]
	[InlineData(21, 1)]
	[InlineData(21, 2)]
	[InlineData(32, 4)]
	public void Hitting_a_target_in_a_rotated_goal_wins_the_career_task(int level, int task)
	{
		using CareerPitch pitch = new();
		for (var i = 0; i < 12; i++)
		{
			CareerPitch.Enter(level, task);
			for (var attempt = 0; attempt < 2; attempt++)
			{
				Assert.True(pitch.TakeShot(static () => CareerPitch.ShotAt(Board.Center)), $"attempt {attempt + 1} at {Board}");
				var localTarget = Goal.GetGoal()!.Node.ToLocal(Board.Center);
				// In the goal's own coordinates the board's center must have depth 0, however the
				// goal is rotated. Rounding to two decimals accepts 0.004 but not 0.006.
				Assert.Equal(0, localTarget.Z, 2);
			}
		}
	}
}
