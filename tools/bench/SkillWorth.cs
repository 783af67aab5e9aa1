using Tests;
using Zt4Proto;
using ZT4.Client;

namespace Bench;

/// <summary>What each skill is worth against a robot: goals in 100 without it and with it, at its first and its last level.</summary>
static class SkillWorth
{
	const int Count = 1000, Talents = 45, Robot = 20, MostAtFirst = 20;

	public static IEnumerable<Row> Run()
	{
		using var kicks = new ShotSimulation();
		SkillManager.Instance.CheckData();
		foreach (var keeps in new[] { false, true })
		{
			var plain = Rate(null);
			foreach (var skill in SkillManager.Instance.allSkills.Where(s => s.SkillType == SkillType.CommonSkill || s.SkillType == SkillType.KeepSkill == keeps))
			{
				float first = Rate(((SkillName)skill.SkillID, 1)), last = Rate(((SkillName)skill.SkillID, skill.MaxLevel));
				yield return Row.AtMost($"{skill.CName}, {(keeps ? "keeper" : "shooter")}", keeps ? plain - first : first - plain, MostAtFirst, "0.0", $"{plain:0} → {first:0} → {last:0} goals in 100");
			}

			float Rate((SkillName, int)? skill)
			{
				kicks.Skill = skill;
				return keeps ? kicks.RobotGoalRate(Count, Talent.All(Talents), Robot) : kicks.PlayerGoalRate(Count, Talent.All(Talents), Robot);
			}
		}
	}
}
