/*
 * Compares the best talent with the first against the same robot: my result must rise and the
 * robot's fall by 10 to 60.
 */
using Engine;

namespace Tests.Match;

public class TalentTests
{
	[Fact]
	public void The_best_things_win_clearly_more_kicks_than_the_first()
	{
		const int Count = 1500, Robot = 28;
		using var kicks = new Kicks();
		Chance.Seed(1);

		Assert.InRange(kicks.Mine(Count, Talent.Best, Robot) - kicks.Mine(Count, Talent.First, Robot), 10, 60);
		Assert.InRange(kicks.His(Count, Talent.First, Robot) - kicks.His(Count, Talent.Best, Robot), 10, 60);
	}
}
