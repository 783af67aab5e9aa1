using Engine;

namespace Tests.Match;

public class EquipmentBalanceTests
{
	[Fact]
	public void Players_with_the_best_equipment_win_clearly_more_rounds_than_new_players()
	{
		const int Count = 1500, Robot = 28;
		using var kicks = new ShotSimulation();
		Chance.Seed(1);

		Assert.InRange(kicks.PlayerGoalRate(Count, PlayerAttributes.Best, Robot)
			- kicks.PlayerGoalRate(Count, PlayerAttributes.NewPlayer, Robot), 10, 60);
		Assert.InRange(kicks.RobotGoalRate(Count, PlayerAttributes.NewPlayer, Robot)
			- kicks.RobotGoalRate(Count, PlayerAttributes.Best, Robot), 10, 60);
	}
}
