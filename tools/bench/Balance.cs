using Tests;

namespace Bench;

/// <summary>What each talent is worth against robots: goals in 100 with little and with much of it.</summary>
static class Balance
{
	/// <summary>Kicks for each rate. Where a budget judges, two runs have to agree within a point or two.</summary>
	const int Count = 2000, Judged = 10000;

	const int Little = 10, Much = 95, Weak = 10, Strong = 28;

	public static IEnumerable<Row> Run()
	{
		var middle = Talent.All(45);
		(string Name, Func<int, Talent> With, bool Keeps, bool Bent)[] talents =
		[
			("power, my shots", value => middle with { Power = value }, false, false),
			("accuracy, my shots", value => middle with { Accuracy = value }, false, false),
			("curl, my shots", value => middle with { Curl = value }, false, true),
			("handling, his shots", value => middle with { Handling = value }, true, false),
			("agility, his shots", value => middle with { Agility = value }, true, false),
			("first and best things, my shots", value => value == Little ? Talent.NewPlayer : Talent.Best, false, false),
			("first and best things, his shots", value => value == Little ? Talent.NewPlayer : Talent.Best, true, false),
		];
		using var kicks = new ShotSimulation();
		foreach (var grade in new[] { Weak, Strong })
			foreach (var (name, with, keeps, bent) in talents)
			{
				float little = Rate(with(Little)), much = Rate(with(Much));
				var (gain, note) = (keeps ? little - much : much - little, $"{little:0} → {much:0} goals in 100");
				// Weak robots misread most shots anyway.
				yield return grade == Strong ? Row.AtLeast($"{name}, robot {grade}", gain, 5, "0.0", note) : new($"{name}, robot {grade}", $"{gain:0.0}", "", note);

				float Rate(Talent me)
				{
					var count = grade == Strong ? Judged : Count;
					return keeps ? kicks.RobotGoalRate(count, me, grade) : kicks.PlayerGoalRate(count, me, grade, bent);
				}
			}
	}
}
