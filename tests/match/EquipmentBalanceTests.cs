/*
 * Plays both attribute sets against the same robot grade, first as shooters and then as keepers,
 * with a fixed seed.
 */
using Engine;

namespace Tests.Match;

public class EquipmentBalanceTests
{
	[Fact]
	public void Players_with_the_best_equipment_win_clearly_more_rounds_than_new_players()
	{
		const int Count = 1500, RobotGrade = 28;
		using var kicks = new ShotSimulation();
		Chance.Seed(1);

		Assert.InRange(kicks.PlayerGoalRate(Count, PlayerAttributes.Best, RobotGrade)
			- kicks.PlayerGoalRate(Count, PlayerAttributes.NewPlayer, RobotGrade), 10, 60);
		// The operands are swapped here, because better keepers concede fewer goals.
		Assert.InRange(kicks.RobotGoalRate(Count, PlayerAttributes.NewPlayer, RobotGrade)
			- kicks.RobotGoalRate(Count, PlayerAttributes.Best, RobotGrade), 10, 60);
	}
}
