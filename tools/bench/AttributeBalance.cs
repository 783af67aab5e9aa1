using Tests;

namespace Bench;

/// <summary>
/// Measures how much each attribute is worth against robots: the difference in goals per 100 shots between a low and a high value.
/// </summary>
static class AttributeBalance
{
	/// <summary>
	/// The number of shots per measurement. Results with a budget need more shots, so that they vary by no more than two points.
	/// </summary>
	const int Count = 2000, CountWithBudget = 10000;

	const int Low = 10, High = 95, WeakRobot = 10, StrongRobot = 28;

	public static IEnumerable<Row> Run()
	{
		var average = PlayerAttributes.All(45);
		(string Name, Func<int, PlayerAttributes> With, bool Keeps, bool Curled)[] attributes =
		[
			("power, shooting", value => average with { Power = value }, false, false),
			("accuracy, shooting", value => average with { Accuracy = value }, false, false),
			("curl, shooting", value => average with { Curl = value }, false, true),
			("handling, keeping", value => average with { Handling = value }, true, false),
			("agility, keeping", value => average with { Agility = value }, true, false),
			("new and best equipment, shooting", value => value == Low ? PlayerAttributes.NewPlayer : PlayerAttributes.Best, false, false),
			("new and best equipment, keeping", value => value == Low ? PlayerAttributes.NewPlayer : PlayerAttributes.Best, true, false),
		];
		using var shots = new ShotSimulation();
		foreach (var grade in new[] { WeakRobot, StrongRobot })
			foreach (var (name, with, keeps, curled) in attributes)
			{
				float low = Rate(with(Low)), high = Rate(with(High));
				var (gain, note) = (keeps ? low - high : high - low, $"{low:0} → {high:0} goals in 100");
				// Weak robots misread most shots anyway, so there is no budget.
				yield return grade == StrongRobot
					? Row.AtLeast($"{name}, robot grade {grade}", gain, 5, "0.0", note)
					: new($"{name}, robot grade {grade}", $"{gain:0.0}", "", note);

				float Rate(PlayerAttributes me)
				{
					var count = grade == StrongRobot ? CountWithBudget : Count;
					return keeps ? shots.RobotGoalRate(count, me, grade) : shots.PlayerGoalRate(count, me, grade, curled);
				}
			}
	}
}
