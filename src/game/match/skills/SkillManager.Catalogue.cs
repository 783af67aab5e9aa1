using System.Collections;
using System.Globalization;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// The catalogue: every skill there is, from the design tables. Wrong rows are told in the log and left out.
partial class SkillManager
{
	public static readonly string skillPath = "DataDesign/Skill", skillEffectInstPath = "DataDesign/Skill_EffectInst", skillEnhancementPath = "DataDesign/Skill_Enhancement";

	/// <summary>Mechanisms hang what they make below this.</summary>
	public static Node? SkillRootGo { get; private set; }

	public readonly List<Skill> allSkills = [];

	readonly Dictionary<int, Skill> idToSkillDic = [];
	readonly Dictionary<(int Skill, int Level), SkillGrowthData> growth = [];
	readonly Dictionary<int, MechanismBase> mechanisms = [];
	List<TableRow>? skillData;

	/// <summary>Reads the skills' tables while the game loads.</summary>
	public IEnumerator Initial()
	{
		SkillRootGo = SkillRootGo.Live() ?? Node.Create("Skill");
		CheckData();
		yield return null;
	}

	/// <summary>Reads them now if that has not been done yet.</summary>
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

	/// <summary>A skill that is in use keeps what it was made of.</summary>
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

	/// <summary>A skill of its own, for when the catalogue's is at work already.</summary>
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
			MaxLevel = Whole("MaxLevel"),
			TurnType = Whole("TurnType"),
			SkillIcon = row.Text("SkillIcon"),
			CName = row.Text("CNName"),
			Quality = Whole("Quality"),
		};
		foreach (var segment in row.Text("EffectInstID").Split('>'))
			AddGroup(skill, segment);
		return skill;

		int Whole(string column) => row.IntOrNone(column) ?? 0;
	}

	/// <summary>Groups run one after another; the mechanisms of one group, "101,102", together.</summary>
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
			if (int.TryParse(id, CultureInfo.InvariantCulture, out var number) && mechanisms.GetValueOrDefault(number) is { } pattern)
				group.AddMechanism(pattern.CopyFor(skill));
			else
				Missing.Report($"{skill.SkillName}  cant find mechism:{id}");
		// A list keeps its place even when nothing of it is known; a single unknown one does not hold up the rest.
		if (group.First() != null || segment.Contains(','))
			skill.MechanismGroups.Add(group);
	}

	void FillAllMechanisms()
	{
		foreach (var row in ReadExcel.Rows(skillEffectInstPath))
		{
			if (!int.TryParse(row.Text("type"), CultureInfo.InvariantCulture, out var type))
			{
				Missing.Report($"skill_effectinst.xlsx  id:{row.Text("id")} format error");
				continue;
			}
			if (MechanismBase.Create((MechanismType)type) is not { } mechanism)
			{
				Missing.Report($"cant find mechanism: {type}");
				continue;
			}
			OPCODE_GAME? trigger = null;
			if (row.Text("trigger") is { Length: > 0 } name)
				if (Enum.TryParse<OPCODE_GAME>(name, out var code))
					trigger = code;
				else
					Missing.Report($"no message \"{name}\"");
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
