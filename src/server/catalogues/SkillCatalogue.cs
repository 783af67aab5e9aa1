using Zt4Proto;

namespace Server;

sealed class SkillCatalogue
{
	public Dictionary<uint, Skill> Skills { get; } = [];

	public SkillConfigMsg Message { get; }

	/// <summary>The stadium that opens each slot.</summary>
	public int[] SlotStadiums { get; }

	public SkillCatalogue(Tables tables, Settings settings)
	{
		foreach (var row in tables.Read("skills"))
		{
			var skill = row.Into<SkillData>();
			if (!Skills.TryAdd(skill.SkillId, new() { SkillId = skill.SkillId, SkillData = skill }))
				throw row.Fault($"skill {skill.SkillId} stands twice");
		}
		foreach (var row in tables.Read("skill-levels"))
		{
			var level = row.Into<SkillEnhancement>();
			if (!Skills.TryGetValue(level.SkillId, out var skill) || level.SkillLevel != skill.Enhancements.Count + 1)
				throw row.Fault($"level {level.SkillLevel} of skill {level.SkillId} is out of place");
			skill.Enhancements.Add(level);
		}

		SlotStadiums = [.. settings.Numbers("GrooveUnlockData", "stadium_lv").Select(n => (int)n)];
		Message = new()
		{
			Skills = { Skills.Values },
			GrooveUnlockData = { SlotStadiums.Select((stadium, slot) => new GrooveUnlockData { GroovePos = slot, StadiumLv = stadium }) },
		};
	}
}
