using System.Globalization;

namespace ZT4.Client;

/// <summary>One level of the career.</summary>
public sealed class PveLevelSetting
{
	const string Blocks = "block_settings";

	/// <summary>The chapter, and the level's place in it.</summary>
	public int baseNum, subNum;

	/// <summary>The robot's strength.</summary>
	public int difficulty = 1;

	public PveMode mode;

	public PveLevelType levelType;

	public PveData data = new();

	public readonly List<PveAdvancedModeSetting> advancedSettings = [];

	public List<PveLevelReward> rewards = [];

	/// <summary>Chapters have nine levels at most, so the number orders them.</summary>
	public int Id => baseNum * 10 + subNum;

	/// <summary>Kept only where there are blockers.</summary>
	public List<PveBlockingSetting> BlockSettings => Blockers(data, mode == PveMode.Blocked);

	public static List<PveBlockingSetting> Blockers(PveData data, bool keep)
	{
		if (!keep)
			return [];
		if (!data.HasKey(Blocks))
			data.Set<List<PveBlockingSetting>>(Blocks, []);
		return data.Get<List<PveBlockingSetting>>(Blocks)!;
	}

	public bool IsSeries => levelType is PveLevelType.Keeping_Series or PveLevelType.Shooting_Series;

	/// <summary>Goals or saves that a series asks for; 1 of everything else.</summary>
	public int Wanted => levelType switch
	{
		PveLevelType.Keeping_Series => data.Get<int>("save"),
		PveLevelType.Shooting_Series => data.Get<int>("goal"),
		_ => 1,
	};

	/// <summary>What the player has to do.</summary>
	public string GetDesc()
	{
		if (levelType is PveLevelType.Keeping_Skill or PveLevelType.Shooting_Skill && SkillManager.Instance.GetSkillById(data.Get<int>("id")) is { } skill)
			return string.Format(CultureInfo.InvariantCulture, TextManager.Instance[mode == PveMode.Keeping ? "TXT_PVE_Goal_Save" : "TXT_PVE_Goal_Shot"], skill.SkillName);
		foreach (var special in advancedSettings)
			if (special.type == PveAdvancedModeType.Goal && gates.TryGetValue(special.data.Get<string>("model") ?? "", out var gate))
				return TextManager.Instance[gate];
		if (mode == PveMode.Shooting && advancedSettings.Find(static s => s.type == PveAdvancedModeType.Blocked) is { } blocked)
			return TextManager.Instance[blocked.BlockSettings.TrueForAll(static b => b.type is "player_wall" or "wall") ? "TXT_PVE_Goal_WallAndKeeper" : "TXT_PVE_Barrier"];
		return string.Format(CultureInfo.InvariantCulture, TextManager.Instance[KindOfGoal], Wanted);
	}

	static readonly Dictionary<string, string> gates = new()
	{
		["trash_gate_blue"] = "TXT_PVE_Goal_Bin", ["tyre"] = "TXT_PVE_Goal_Tyre", ["basket"] = "TXT_PVE_Goal_Basket",
	};

	string KindOfGoal => levelType switch
	{
		PveLevelType.Keeping_Series => "TXT_PVE_Defend_2",
		PveLevelType.Keeping_Normal or PveLevelType.Keeping_Skill or PveLevelType.Keeping_SightBlocked => "TXT_PVE_Defend_1",
		PveLevelType.Shooting_Series => "TXT_PVE_Shot_2",
		PveLevelType.Shooting_Normal or PveLevelType.Shooting_Skill => "TXT_PVE_Shot_1",
		PveLevelType.Target_Fixed or PveLevelType.Target_Moved when data.Get<string>("type") == "coin" => "TXT_PVE_Target_Coin",
		PveLevelType.Target_Fixed => "TXT_PVE_Target_1",
		PveLevelType.Target_Moved => "TXT_PVE_Target_2",
		PveLevelType.Blocking_Fixed or PveLevelType.Blocking_Moved or PveLevelType.Blocking_Combine => "TXT_PVE_Barrier",
		_ => "TXT_PVE_Bowling",
	};
}
