/*
 * Turns table rows into the sorted task list that the rest of the class searches and builds its
 * progress records from, so it has to be filled before a record is loaded. Each row passes through
 * ReadLevel, which creates one task and hands the text of its cells to the parsers. Unknown names
 * are reported and reading goes on, but a malformed number or a pair without a colon makes the
 * parser throw.
 */
using System.Globalization;
using System.Numerics;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Reads the table of career tasks. Some of its cells contain groups of named values, such as "a:1,b:2;c:3".
partial class PVEServer
{
	const string Table = "DataDesign/PVE";

	/// <summary>
	/// Makes "1.5" parse the same on computers whose regional settings use a decimal comma.
	/// </summary>
	static readonly CultureInfo invariant = CultureInfo.InvariantCulture;

	/// <summary>All career tasks, in the order in which they are played.</summary>
	readonly List<PveLevelSetting> levels = [];

	public void LoadLevelSettings()
	{
		// If this returns false, the tasks that are already loaded stay in use.
		if (!TryDiscardTable())
			return;
		SetLevels(ReadExcel.Rows(Table));
	}

	/// <summary>Replaces all career tasks.</summary>
	void SetLevels(IEnumerable<TableRow> rows)
	{
		// Read all rows before deleting the old career tasks, so that the old tasks remain if a row is invalid.
		var newLevels = rows.Select(ReadLevel).ToList();
		levels.Clear();
		// UpdateProgress picks the first unfinished task and MaxBaseNum reads the last one, so
		// both depend on this order.
		levels.AddRange(newLevels.OrderBy(static l => l.Id));
	}

	static PveLevelSetting ReadLevel(TableRow row)
	{
		const int MaxConditions = 5;
		PveLevelSetting level = new()
		{
			baseNum = row.Int("Base_Num"),
			subNum = row.Int("Sub_Num"),
			Kind = PveKind.Find(row.Text("Mode"), row.Text("Type")),
			difficulty = row.Int("Difficulty"),
			rewards = row.Read("Reward", ParseLevelRewards),
		};
		// The parser looks up parameters through level.Kind, so this must come after the
		// initializer.
		row.Read("Param", cell => ParseLevelParam(level, cell));
		// Stops at the first empty type: if only columns 1 and 3 are filled, column 3 is ignored.
		for (var i = 1; i <= MaxConditions && row.Text($"Advanced_Type{i}") is { Length: > 0 } type; i++)
		{
			PveAdvancedModeSetting condition = new() { type = ParsePveAdvancedType(type) };
			row.Read($"Advanced_Param{i}", cell => ParsePveAdvancedParam(condition, cell));
			level.advancedSettings.Add(condition);
		}
		// Only reports the problem; the task still joins the list.
		if (level.IsSeries && (level.RequiredCount < 1 || level.data.Get<float>("time") <= 0))
			MissingAssets.Report($"{level.levelType} needs a time limit and a number of goals or saves");
		return level;
	}

	public static PveAdvancedModeType ParsePveAdvancedType(string text) => text switch
	{
		"wind" => PveAdvancedModeType.Wind,
		"goal" => PveAdvancedModeType.Goal,
		"goal_rotate" => PveAdvancedModeType.GoalRotate,
		"blocked" => PveAdvancedModeType.Blocked,
		_ => ReportUnknownCondition(text),
	};

	static PveAdvancedModeType ReportUnknownCondition(string text)
	{
		MissingAssets.Report($"no condition \"{text}\"");
		// With this fallback, the condition's parameter cell is parsed as a list of obstacles.
		return PveAdvancedModeType.Blocked;
	}

	/// <summary>
	/// "a:1,b:2" gives (a, 1) and (b, 2), and empty text gives nothing. Callers must split groups
	/// at semicolons first.
	/// </summary>
	static IEnumerable<(string Key, string Value)> ParsePairs(string text) =>
		text.Length == 0 ? [] : text.Split(',').Select(static item => item.Split(':')).Select(static parts => (parts[0], parts[1]));

	static float ParseNumber(string text) => float.Parse(text, invariant);

	public static void ParseLevelParam(PveLevelSetting level, string text)
	{
		if (text.Length == 0)
			return;
		// For obstacles, each group describes a separate one. For other modes the groups are
		// merged, so a semicolon works like a comma.
		if (level.mode == PveMode.Blocked)
			foreach (var group in text.Split(';'))
				level.BlockSettings.AddRange(ParseBlockSettings(group));
		else
			foreach (var (key, value) in text.Split(';').SelectMany(ParsePairs))
				if (!level.Kind.TryRead(level.data, key, value))
					MissingAssets.Report($"{level.levelType} has no parameter \"{key}\"");
	}

	/// <summary>Parses an obstacle of a career task. If the text contains a "count", returns that many copies of the obstacle.</summary>
	public static List<PveBlockingSetting> ParseBlockSettings(string text)
	{
		var (type, pos, speed, count) = ((string?)null, Vector3.Zero, 0f, 1);
		foreach (var (key, value) in ParsePairs(text))
			switch (key)
			{
				case "type": type = value; break;
				case "pos": pos = ParsePos(value); break;
				case "speed": speed = ParseNumber(value); break;
				case "count": count = int.Parse(value, invariant); break;
				default: MissingAssets.Report($"obstacles have no parameter \"{key}\""); break;
			}
		if (type != null && !Assets.Exists(PveModels.GetPath(type)))
			MissingAssets.Report($"no obstacle \"{type}\"");
		// A count below 1 still gives one obstacle. Each copy is its own object, so changing one
		// leaves the others alone.
		return [.. Enumerable.Range(0, Math.Max(1, count)).Select(_ => new PveBlockingSetting { type = type, pos = pos, speed = speed })];
	}

	public static Vector3 ParsePos(string text)
	{
		// Needs exactly three parts, such as "1/0/2.5"; any other number of parts is logged and
		// gives the origin.
		if (text.Split('/') is [var x, var y, var z])
			return new(ParseNumber(x), ParseNumber(y), ParseNumber(z));
		Log.Error($"pos: {text} input error!");
		return Vector3.Zero;
	}

	public static void ParsePveAdvancedParam(PveAdvancedModeSetting condition, string text)
	{
		if (condition.type == PveAdvancedModeType.Blocked)
		{
			foreach (var group in text.Split(';'))
				condition.BlockSettings.AddRange(ParseBlockSettings(group));
			return;
		}
		// Wind speed and goal rotation angle are stored as numbers. Other wind values and the goal
		// model stay text, and BeforeLevelPrepare reads the model as a string.
		foreach (var (key, value) in ParsePairs(text))
			if ((condition.type, key) is (PveAdvancedModeType.Wind, "speed") or (PveAdvancedModeType.GoalRotate, "angle"))
				condition.data.Set(key, ParseNumber(value));
			else if (condition.type == PveAdvancedModeType.Wind || (condition.type, key) is (PveAdvancedModeType.Goal, "model"))
				condition.data.Set(key, value);
			else
				MissingAssets.Report($"{condition.type} has no parameter \"{key}\"");
	}

	public static List<PveLevelReward> ParseLevelRewards(string text) =>
		[.. ParsePairs(text).Select(static i => new PveLevelReward(int.Parse(i.Key, invariant), int.Parse(i.Value, invariant)))];

	/// <summary>
	/// Returns null for a missing task, which NextLevelInfo uses to move from a level's last task
	/// to the next level.
	/// </summary>
	public PveLevelSetting? GetLevelSetting(int baseNum, int subNum) => levels.Find(l => l.baseNum == baseNum && l.subNum == subNum);

	public bool HasLevel(int baseNum, int subNum) => GetLevelSetting(baseNum, subNum) != null;

	public bool HasLevel() => levels.Count > 0;

	/// <summary>
	/// Throws if no tasks are loaded, so check HasLevel() first, as HasNextBaseLevel does.
	/// </summary>
	public int MaxBaseNum() => levels[^1].baseNum;

	/// <summary>Returns the name of a career level, such as "Moving day".</summary>
	public static string GetLevelName(int baseNum) => TextManager.Instance[string.Create(invariant, $"TXT_PVE_Name_{baseNum}")];
}
