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
	string[,]? skillData;
	Dictionary<string, int> columns = [];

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
		skillData = ReadExcel.GameReadExcelWithArray(skillPath);
		columns = Enumerable.Range(0, skillData.GetLength(1)).GroupBy(c => skillData[0, c]).ToDictionary(g => g.Key, g => g.Last());
		foreach (var missing in new[] { "SkillName", "MaxLevel", "TriggerType", "TurnType", "SkillIcon", "CNName", "Quality", "Description", "EffectInstID", "PassionCost" }.Except(columns.Keys))
			Log.Error($"{skillPath} has no column \"{missing}\"");

		FillAllMechisms();
		LoadSkillGrowthData();
		ReadExcel.EachRow(skillPath, skillData, row =>
		{
			if (Cell(row, "SkillID").Length > 0)
				allSkills.Add(ReadSkill(row));
		});
		foreach (var skill in allSkills)
			idToSkillDic.TryAdd(skill.SkillID, skill);
	}

	/// <summary>A skill that is in use keeps what it was made of.</summary>
	public void ReadTablesAnew()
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

	public Skill? this[int id] => GetSkillById(id);

	public SkillGrowthData? GetGrowthData(int skillId, int skillLevel)
	{
		CheckData();
		return growth.GetValueOrDefault((skillId, skillLevel));
	}

	/// <summary>A skill of its own, for when the catalogue's is at work already.</summary>
	public Skill? GetARawSkill(int skillId)
	{
		CheckData();
		for (var row = 1; row < skillData!.GetLength(0); row++)
			if (Cell(row, "SkillID") is { Length: > 0 } id && Whole(id) == skillId)
				return ReadSkill(row);
		return null;
	}

	/// <summary>The pattern from which each skill takes its copy.</summary>
	public MechanismBase? FindMechismByid(int id)
	{
		CheckData();
		return mechanisms.GetValueOrDefault(id);
	}

	public string getTurnTypeStr(SkillType type) => type switch
	{
		SkillType.CommonSkill => TextManager.Instance["TXT_00222"],
		SkillType.ShootSkill => TextManager.Instance["TXT_00220"],
		SkillType.KeepSkill => TextManager.Instance["TXT_00221"],
		_ => "",
	};

	string Cell(int row, string column) => columns.TryGetValue(column, out var c) ? skillData![row, c].Trim() : column == "SkillID" ? skillData![row, 0].Trim() : "";

	static int Whole(string text) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : 0;

	Skill ReadSkill(int row)
	{
		Skill skill = new()
		{
			SkillID = Whole(Cell(row, "SkillID")),
			_nameId = Cell(row, "SkillName"),
			MaxLevel = Whole(Cell(row, "MaxLevel")),
			TriggerType = Whole(Cell(row, "TriggerType")),
			TurnType = Whole(Cell(row, "TurnType")),
			SkillIcon = Cell(row, "SkillIcon"),
			CName = Cell(row, "CNName"),
			Quality = Whole(Cell(row, "Quality")),
			_descId = Cell(row, "Description"),
			PassionCost = Whole(Cell(row, "PassionCost")),
		};
		foreach (var segment in Cell(row, "EffectInstID").Split('>'))
			AddGroup(skill, segment);
		return skill;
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
			if (mechanisms.GetValueOrDefault(Whole(id)) is { } pattern)
			{
				pattern.belongedSkill = skill;
				group.AddMechanism(pattern.DeepCopy());
			}
			else
				Missing.Say($"{skill.SkillName}  cant find mechism:{id}");
		// A list keeps its place even when nothing of it is known; a single unknown one does not hold up the rest.
		if (group.First() != null || segment.Contains(','))
			skill.MechanismGroups.Add(group);
	}

	void FillAllMechisms()
	{
		const int Id = 0, Type = 3, Trigger = 5, Expression = 6;
		var rows = ReadExcel.GameReadExcelWithArray(skillEffectInstPath);
		ReadExcel.EachRow(skillEffectInstPath, rows, row =>
		{
			string id = rows[row, Id].Trim(), trigger = rows[row, Trigger].Trim();
			if (!int.TryParse(rows[row, Type].Trim(), NumberStyles.Integer, CultureInfo.InvariantCulture, out var type))
				Missing.Say($"skill_effectinst.xlsx  id:{id} format error");
			else if (MechanismBase.Create((MechanismType)type) is not { } mechanism)
				Missing.Say($"cant find mechanism: {type}");
			else
			{
				mechanism.Id = Whole(id);
				mechanism.MechiaismType = (MechanismType)type;
				mechanism.Expression = rows[row, Expression].Trim();
				if (trigger.Length > 0)
					if (Enum.TryParse<OPCODE_GAME>(trigger, out var code))
						mechanism.TriggerMsg = code;
					else
						Missing.Say($"no message \"{trigger}\"");
				CheckWords(mechanism.Expression);
				mechanisms[mechanism.Id] = mechanism;
			}
		});
	}

	void LoadSkillGrowthData()
	{
		const int Id = 0, Level = 2, First = 3;
		var rows = ReadExcel.GameReadExcelWithArray(skillEnhancementPath);
		for (var row = 1; row < rows.GetLength(0); row++)
		{
			if (Whole(rows[row, Id]) is not (not 0 and var id) || rows[row, Level].Length == 0)
				continue;
			string Param(int n) => rows[row, First + n - 1];
			var level = Whole(rows[row, Level]);
			growth[(id, level)] = new()
			{
				id = id,
				level = level,
				param1 = Param(1),
				param2 = Param(2),
				param3 = Param(3),
				param4 = Param(4),
				param5 = Param(5),
				param6 = Param(6),
				param7 = Param(7),
				param8 = Param(8),
				param9 = Param(9),
			};
		}
	}
}
