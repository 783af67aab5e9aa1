using Tests;
using Zt4Proto;
using ZT4.Client;

namespace Bench;

/// <summary>
/// Measures how much each skill is worth against a robot: the goals per 100 shots without the skill, at its first level and at its highest.
/// </summary>
static class SkillBalance
{
	const int Count = 1000, Attributes = 45, RobotGrade = 20, MaxGainAtFirstLevel = 20;

	public static IEnumerable<Row> Run()
	{
		using var shots = new ShotSimulation();
		SkillManager.Instance.CheckData();
		foreach (var keeps in new[] { false, true })
		{
			var without = Rate(null);
			foreach (var skill in SkillManager.Instance.allSkills
				.Where(s => s.SkillType == SkillType.CommonSkill || s.SkillType == SkillType.KeepSkill == keeps))
			{
				float first = Rate(((SkillName)skill.SkillID, 1)), last = Rate(((SkillName)skill.SkillID, skill.MaxLevel));
				yield return Row.AtMost($"{skill.CName}, {(keeps ? "keeper" : "shooter")}", keeps ? without - first : first - without,
					MaxGainAtFirstLevel, "0.0", $"{without:0} → {first:0} → {last:0} goals in 100");
			}

			float Rate((SkillName, int)? skill)
			{
				shots.Skill = skill;
				return keeps
					? shots.RobotGoalRate(Count, PlayerAttributes.All(Attributes), RobotGrade)
					: shots.PlayerGoalRate(Count, PlayerAttributes.All(Attributes), RobotGrade);
			}
		}
	}
}
