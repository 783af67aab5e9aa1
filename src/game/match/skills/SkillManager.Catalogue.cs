using System.Collections;
using System.Globalization;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Loads all skills from the tables. Invalid rows are logged and skipped.
partial class SkillManager
{
	public static readonly string skillPath = "DataDesign/Skill", skillEffectInstPath = "DataDesign/Skill_EffectInst",
		skillEnhancementPath = "DataDesign/Skill_Enhancement";

	/// <summary>A scene node below which skills search for models by name. It's currently always empty.</summary>
	public static Node? SkillRootGo { get; private set; }

	public readonly List<Skill> allSkills = [];

	readonly Dictionary<int, Skill> idToSkillDic = [];
	readonly Dictionary<(int Skill, int Level), SkillGrowthData> growth = [];
	readonly Dictionary<int, MechanismBase> mechanisms = [];
	List<TableRow>? skillData;

	/// <summary>Loads the skill tables while the game starts.</summary>
	public IEnumerator Initial()
	{
		SkillRootGo = SkillRootGo.Live() ?? Node.Create("Skill");
		CheckData();
		yield return null;
	}

	/// <summary>Loads the skill tables if they haven't been loaded yet.</summary>
	public void CheckData()
	{
		if (skillData != null)
			return;
		skillData = [];
		FillAllMechanisms();
		LoadSkillGrowthData();
		foreach (var row in ReadExcel.Rows(skillPath))
			if (row.Has("SkillID"))
			{
				skillData.Add(row);
				allSkills.Add(ReadSkill(row));
			}
		foreach (var skill in allSkills)
			idToSkillDic.TryAdd(skill.SkillID, skill);
	}

	/// <summary>Reloads the skill tables. Skills that are currently active don't change.</summary>
	public void ReloadTables()
	{
		skillData = null;
		allSkills.Clear();
		idToSkillDic.Clear();
		growth.Clear();
		mechanisms.Clear();
		CheckData();
	}

	public Skill? GetSkillById(int id)
	{
		CheckData();
		return idToSkillDic.GetValueOrDefault(id);
	}

	public SkillGrowthData? GetGrowthData(int skillId, int skillLevel)
	{
		CheckData();
		return growth.GetValueOrDefault((skillId, skillLevel));
	}

	/// <summary>Creates a separate instance of a skill, because the shared one may already be active.</summary>
	public Skill? GetARawSkill(int skillId)
	{
		CheckData();
		return skillData!.Find(row => row.Int("SkillID") == skillId) is { } found ? ReadSkill(found) : null;
	}

	public string getTurnTypeStr(SkillType type) => type switch
	{
		SkillType.CommonSkill => TextManager.Instance[Texts.AllRoundSkill],
		SkillType.ShootSkill => TextManager.Instance[Texts.ShootingSkill],
		SkillType.KeepSkill => TextManager.Instance[Texts.KeepingSkill],
		_ => "",
	};

	Skill ReadSkill(TableRow row)
	{
		Skill skill = new()
		{
			SkillID = row.Int("SkillID"),
			_nameId = row.Text("SkillName"),
			MaxLevel = ReadNumber("MaxLevel"),
			TurnType = ReadNumber("TurnType"),
			SkillIcon = row.Text("SkillIcon"),
			CName = row.Text("CNName"),
			Quality = ReadNumber("Quality"),
		};
		foreach (var segment in row.Text("EffectInstID").Split('>'))
			AddGroup(skill, segment);
		return skill;

		int ReadNumber(string column) => row.IntOrNone(column) ?? 0;
	}

	/// <summary>
	/// Adds a group of effects to a skill. The effects of one group, such as "101,102", run at the same time; the groups run one after the
	/// other.
	/// </summary>
	void AddGroup(Skill skill, string segment)
	{
		var ids = segment.Replace("\"", "").Split(',', StringSplitOptions.RemoveEmptyEntries);
		if (ids.Length == 0)
		{
			Log.Error("mechanism is empty");
			return;
		}

		MechanismGroup group = new();
		foreach (var id in ids)
			if (int.TryParse(id, CultureInfo.InvariantCulture, out var number) && mechanisms.GetValueOrDefault(number) is { } template)
				group.AddMechanism(template.CopyFor(skill));
			else
				MissingAssets.Report($"{skill.SkillName}  cant find mechism:{id}");
		// Leave out a group whose only effect is unknown. An empty group never finishes, so the effects after it would never start. A group of
		// several unknown effects is kept, though, and blocks the rest of the skill.
		if (group.First() != null || segment.Contains(','))
			skill.MechanismGroups.Add(group);
	}

	void FillAllMechanisms()
	{
		foreach (var row in ReadExcel.Rows(skillEffectInstPath))
		{
			if (!int.TryParse(row.Text("type"), CultureInfo.InvariantCulture, out var type))
			{
				MissingAssets.Report($"skill_effectinst.xlsx  id:{row.Text("id")} format error");
				continue;
			}
			if (MechanismBase.Create((MechanismType)type) is not { } mechanism)
			{
				MissingAssets.Report($"cant find mechanism: {type}");
				continue;
			}
			OPCODE_GAME? trigger = null;
			if (row.Text("trigger") is { Length: > 0 } name)
				if (Enum.TryParse<OPCODE_GAME>(name, out var code))
					trigger = code;
				else
					MissingAssets.Report($"no message \"{name}\"");
			mechanism.SetTableValues(row.Int("id"), row.Text("expression"), trigger);
			CheckNames(mechanism.Expression);
			mechanisms[mechanism.Id] = mechanism;
		}
	}

	void LoadSkillGrowthData()
	{
		foreach (var row in ReadExcel.Rows(skillEnhancementPath))
		{
			if (row.IntOrNone("skill_id") is not (not 0 and { } id) || row.IntOrNone("level") is not { } level)
				continue;
			growth[(id, level)] = new()
			{
				param1 = row.Text("param1"),
				param2 = row.Text("param2"),
				param3 = row.Text("param3"),
				param4 = row.Text("param4"),
			};
		}
	}
}
