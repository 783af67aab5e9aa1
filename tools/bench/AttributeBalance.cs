using Tests;

namespace Bench;

/// <summary>What each talent is worth against robots: goals in 100 with low and with high of it.</summary>
static class AttributeBalance
{
	/// <summary>Kicks for each rate. Where a budget judges, two runs have to agree within a point or two.</summary>
	const int Count = 2000, CountWithBudget = 10000;

	const int Low = 10, High = 95, WeakRobot = 10, StrongRobot = 28;

	public static IEnumerable<Row> Run()
	{
		var average = Talent.All(45);
		(string Name, Func<int, Talent> With, bool Keeps, bool Curled)[] attributes =
		[
			("power, my shots", value => average with { Power = value }, false, false),
			("accuracy, my shots", value => average with { Accuracy = value }, false, false),
			("curl, my shots", value => average with { Curl = value }, false, true),
			("handling, his shots", value => average with { Handling = value }, true, false),
			("agility, his shots", value => average with { Agility = value }, true, false),
			("first and best things, my shots", value => value == Low ? Talent.NewPlayer : Talent.Best, false, false),
			("first and best things, his shots", value => value == Low ? Talent.NewPlayer : Talent.Best, true, false),
		];
		using var shots = new ShotSimulation();
		foreach (var grade in new[] { WeakRobot, StrongRobot })
			foreach (var (name, with, keeps, curled) in attributes)
			{
				float low = Rate(with(Low)), high = Rate(with(High));
				var (gain, note) = (keeps ? low - high : high - low, $"{low:0} → {high:0} goals in 100");
				// WeakRobot robots misread most shots anyway.
				yield return grade == StrongRobot ? Row.AtLeast($"{name}, robot {grade}", gain, 5, "0.0", note) : new($"{name}, robot {grade}", $"{gain:0.0}", "", note);

				float Rate(Talent me)
				{
					var count = grade == StrongRobot ? CountWithBudget : Count;
					return keeps ? shots.RobotGoalRate(count, me, grade) : shots.PlayerGoalRate(count, me, grade, curled);
				}
			}
	}
}
