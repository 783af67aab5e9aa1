using System.Globalization;
using Zt4Proto;

namespace Server;

/// <summary>
/// Contains all skills. Combines tables that the client also uses with server-only tables for prices and unlock conditions.
/// </summary>
sealed class SkillCatalogue
{
	static readonly Dictionary<string, string> skillColumns = new()
	{
		["skill_id"] = "SkillID",
		["name"] = "SkillName",
		["max_level"] = "MaxLevel",
		["trigger_type"] = "TriggerType",
		["turn_type"] = "TurnType",
		["icon"] = "SkillIcon",
		["quality"] = "Quality",
		["description"] = "Description",
		["passion_cost"] = "PassionCost",
	};

	static readonly Dictionary<string, string> levelColumns = new() { ["skill_level"] = "level", ["upgrade_value"] = "param1" };

	public Dictionary<uint, Skill> Skills { get; } = [];

	public SkillConfigMsg Message { get; }

	/// <summary>The scripts that apply a skill's effects in a match, by skill id.</summary>
	readonly Dictionary<uint, string> scripts = [];

	/// <summary>The stadium that unlocks each skill slot.</summary>
	public int[] SlotStadiums { get; }

	public SkillCatalogue(Tables tables, Settings settings)
	{
		var prices = tables.Read("skills").ToDictionary(static r => r.UInt("skill_id"));
		var effects = tables.ReadShared("Skill_EffectInst").ToDictionary(static r => r.Text("id"), static r => r.Text("expression"));
		foreach (var row in tables.ReadShared("Skill"))
		{
			var skill = row.ToMessage<SkillData>(skillColumns);
			if (!prices.Remove(skill.SkillId, out var price))
				throw row.Fault($"skill {skill.SkillId} appears twice or is missing in skills.csv");
			skill.MergeFrom(price.ToMessage<SkillData>());
			row.NeedsGlobalId(ECSIndexes.Types.IndexType.Skill, skill.SkillId);
			Skills.Add(skill.SkillId, new() { SkillId = skill.SkillId, SkillData = skill });
			scripts.Add(skill.SkillId, string.Join('\n', row.Text("EffectInstID").Split(',', '>').Select(effects.GetValueOrDefault)));
		}
		foreach (var (id, row) in prices)
			throw row.Fault($"skill {id} is missing in DataDesign/Skill.csv");

		var costs = tables.Read("skill-levels").ToDictionary(static r => (r.UInt("skill_id"), r.Int("skill_level")));
		foreach (var row in tables.ReadShared("Skill_Enhancement"))
		{
			var level = row.ToMessage<SkillEnhancement>(levelColumns);
			if (!Skills.TryGetValue(level.SkillId, out var skill) || level.SkillLevel != skill.Enhancements.Count + 1)
				throw row.Fault($"level {level.SkillLevel} of skill {level.SkillId} is out of order");
			if (!costs.Remove((level.SkillId, level.SkillLevel), out var cost))
				throw row.Fault($"level {level.SkillLevel} of skill {level.SkillId} is missing in skill-levels.csv");
			level.MergeFrom(cost.ToMessage<SkillEnhancement>());
			skill.Enhancements.Add(level);
		}
		foreach (var (_, row) in costs)
			throw row.Fault("this level is missing in DataDesign/Skill_Enhancement.csv");

		SlotStadiums = [.. settings.Numbers("GrooveUnlockData", "stadium_lv").Select(n => (int)n)];
		Message = new()
		{
			Skills = { Skills.Values },
			GrooveUnlockData = { SlotStadiums.Select((stadium, slot) => new GrooveUnlockData { GroovePos = slot, StadiumLv = stadium }) },
		};
	}

	/// <summary>Returns how much the skills used for a shot increase an attribute such as "Stat_Power".</summary>
	public double AttributeBonus(IEnumerable<UseSkillMsg> used, string attribute) => used.DistinctBy(static u => u.SkillId)
		.Where(u => scripts[(uint)u.SkillId].Contains($"p[\"{attribute}\"]=p[\"{attribute}\"]+Param1"))
		.Sum(u => double.TryParse(Skills[(uint)u.SkillId].Enhancements[u.SkillLevel - 1].UpgradeValue, CultureInfo.InvariantCulture, out var number)
			? number
			: 0);

	/// <summary>
	/// Returns how many skill upgrades the player can still buy. Tasks use this number so that they never ask for more upgrades.
	/// </summary>
	public int UpgradesLeft(Player player) => Skills.Values.Where(s => s.SkillData.StadiumLv <= player.Stadium)
		.Sum(s => s.Enhancements.Skip(player.Skills.GetValueOrDefault(s.SkillId)?.SkillLevel ?? 1)
			.TakeWhile(e => e.UnlockLevel <= player.Stadium).Count());
}
