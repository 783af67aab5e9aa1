/*
 * Checks the mathematics behind calculated shots against known roots and against the simulated
 * ball. Start velocities from AITool are fired on a pitch without a keeper, and the point that the
 * ball hits is compared with the aim. The last test checks how attributes become speed limits in
 * the shared configuration.
 */
using System.Numerics;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public class SolverTests
{
	// The coefficients of each equation, starting with the constant, and its expected roots.
	[Theory]
	[InlineData(new double[] { 24, -50, 35, -10, 1 }, new double[] { 1, 2, 3, 4 })]
	[InlineData(new double[] { -6, 11, -6, 1, 0 }, new double[] { 1, 2, 3 })]
	[InlineData(new double[] { 2, -3, 1, 0, 0 }, new double[] { 1, 2 })]
	[InlineData(new double[] { -6, 2, 0, 0, 0 }, new double[] { 3 })]
	[InlineData(new double[] { 4, 0, 5, 0, 1 }, new double[0])]
	public void The_equation_solver_finds_all_real_roots(double[] polynomial, double[] roots)
	{
		// The solver takes pairs of numbers, so each coefficient is followed by 0, and its result
		// is read in triples. The first number is compared with the expected root, the second must
		// be almost 0 for a root to count as real, and the third may be at most 1e-8. For example,
		// 4 + 5x² + x⁴ has only imaginary roots, so the filter leaves nothing.
		var found = MathTool.SolveEquation([.. polynomial.SelectMany(c => new[] { c, 0 })])!.Chunk(3).ToArray();

		Assert.All(found, r => Assert.InRange(r[2], 0, 1e-8));
		Assert.Equal(roots, found.Where(r => Math.Abs(r[1]) < 1e-6).Select(r => Math.Round(r[0], 6)).Order());
		// A constant without any x term has no roots to list, and the result is null, not an empty
		// array.
		Assert.Null(MathTool.SolveEquation([5, 0, 0, 0, 0, 0, 0, 0, 0, 0]));
	}

	[Fact]
	public void A_ball_with_the_calculated_start_velocity_reaches_its_target()
	{
		using var pitch = new Pitch(hasKeeper: false);
		var aim = new Vector3(3000, 200, 150);
		// The solver works with the offset from the ball to the aim, not with positions on the
		// pitch.
		var (toTarget, gravity) = (aim - pitch.Ball.GetPosition(), Player.GetShooterConfig<float>("BallGravity"));
		foreach (var curl in new[] { 0f, 300, -300 })
		{
			var velocities = AITool.CalcSpeedDirection(toTarget, 1.5f, curl, gravity);
			Assert.Equal(2, velocities.Count);
			foreach (var velocity in velocities)
			{
				Assert.Equal(1.5f, velocity.Length(), 0.001f);
				var hit = pitch.Shoot(new SShootingParams { Speed = 1, Direction = { velocity.X, velocity.Y, velocity.Z }, RotSpeed = curl });
				Assert.InRange(Vector3.Distance(aim, hit!.Value), 0, 2);
			}
		}
		// The simulation may detect a bounce one frame late, so this case has a higher tolerance.
		foreach (var velocity in AITool.CalSpeedDirectionWithReboundOnce(toTarget, 0.85f, 0, gravity))
		{
			var hit = pitch.Shoot(new SShootingParams { Speed = 1, Direction = { velocity.X, velocity.Y, velocity.Z } });
			Assert.InRange(Vector3.Distance(aim, hit!.Value), 0, 20);
		}
	}

	[Fact]
	public void More_power_raises_the_maximum_speed_of_a_players_shots()
	{
		using var pitch = new Pitch(hasKeeper: false);
		var tuning = GameConfigurations.Instance;
		pitch.Me.ApplyAttributes(new() { Power = 100, LeftCurl = 0, InitialPassion = 100 }, tuning.SetMyBaseConfig, true);
		pitch.Opponent.ApplyAttributes(new() { Power = 0 }, tuning.SetOppBaseConfig, true);

		Assert.Equal((2.3f, 0.2f, 1.15f), (Player.GetMyConfig<float>("Att_BallSpeed_Max"), Player.GetMyConfig<float>("MaxHorLeftAcc"),
			Player.GetMyConfig<float>("Att_LeapingScale")));
		Assert.Equal(1.6f, Player.GetOppConfig<float>("Att_BallSpeed_Max"));

		// A skill changes the tuning values of a single round, but not the player's basic values.
		Player.SetMyConfig("Stat_Power", 0f);
		// The recalculation derives the speed from the overridden power: it falls to 1.6, as for
		// the opponent with power 0, while the base value stays 2.3.
		pitch.Me.RecalEnhancedAbiliteis();
		Assert.Equal((1.6f, 2.3f), (Player.GetMyConfig<float>("Att_BallSpeed_Max"), tuning.GetMyBaseConfig<float>("Att_BallSpeed_Max")));
	}
}
