namespace ZT4.Client;

/// <summary>The settings of one career task, as read from the table of career tasks.</summary>
public sealed class PveLevelSetting
{
	const string ObstaclesKey = "block_settings";

	/// <summary>The number of the career level that contains this task.</summary>
	public int baseNum { get; init; }

	/// <summary>The number of the task within its career level, counted from 1.</summary>
	public int subNum { get; init; }

	/// <summary>The strength of the robot.</summary>
	public int difficulty { get; init; } = 1;

	public PveKind Kind { get; init; } = PveKind.All[0];

	public PveMode mode => Kind.Mode;

	public PveLevelType levelType => Kind.Type;

	public PveData data { get; } = new();

	public readonly List<PveAdvancedModeSetting> advancedSettings = [];

	public List<PveLevelReward> rewards { get; init; } = [];

	/// <summary>
	/// The unique ID of the career task. For example, task 3 of level 12 has the ID 123. A level can't have more than nine tasks.
	/// </summary>
	public int Id => baseNum * 10 + subNum;

	/// <summary>
	/// The obstacles of a career task with the mode "blocked". The obstacles of other tasks are in <see cref="advancedSettings"/>.
	/// </summary>
	public List<PveBlockingSetting> BlockSettings => GetObstacles(data, mode == PveMode.Blocked);

	public static List<PveBlockingSetting> GetObstacles(PveData data, bool hasObstacles)
	{
		if (!hasObstacles)
			return [];
		if (!data.HasKey(ObstaclesKey))
			data.Set<List<PveBlockingSetting>>(ObstaclesKey, []);
		return data.Get<List<PveBlockingSetting>>(ObstaclesKey)!;
	}

	public bool IsSeries => Kind.IsSeries;

	/// <summary>How many goals or saves a timed career task requires. For all other tasks, the value is 1.</summary>
	public int RequiredCount => Kind.RequiredCountKey is { } name ? data.Get<int>(name) : 1;

	/// <summary>Returns a text that tells the player what to do in this task.</summary>
	public string GetDesc()
	{
		if (Kind.SkillTextId is { } skillTextId && SkillManager.Instance.GetSkillById(data.Get<int>("id")) is { } skill)
			return TextManager.Instance.Fill(skillTextId, skill.SkillName);
		foreach (var condition in advancedSettings)
			if (condition.type == PveAdvancedModeType.Goal
				&& goalTextIds.TryGetValue(condition.data.Get<string>("model") ?? "", out var textId))
				return RequiredCount > 1 ? $"{(string)TextManager.Instance[textId]} × {RequiredCount}" : TextManager.Instance[textId];
		if (mode == PveMode.Shooting && !IsSeries && advancedSettings.Find(static s => s.type == PveAdvancedModeType.Blocked) is { } blocked)
			return TextManager.Instance[blocked.BlockSettings.TrueForAll(static b => b.type is "player_wall" or "wall")
				? "TXT_PVE_Goal_WallAndKeeper"
				: "TXT_PVE_Barrier"];
		if (data.Get<object>("type") is "coin")
			return TextManager.Instance[levelType == PveLevelType.Target_Moved ? "TXT_PVE_Target_CoinMoved" : "TXT_PVE_Target_Coin"];
		return TextManager.Instance.Fill(Kind.TextId, RequiredCount);
	}

	static readonly Dictionary<string, string> goalTextIds = new()
	{
		["trash_gate_blue"] = "TXT_PVE_Goal_Bin",
		["tyre"] = "TXT_PVE_Goal_Tyre",
		["basket"] = "TXT_PVE_Goal_Basket",
	};
}
