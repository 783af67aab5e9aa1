using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>A kind of career task: all that tells it from the others. What it puts on the pitch is the work of a <see cref="VC_PveBase"/>.</summary>
public sealed record PveKind
{
	static readonly PveKind
		keeping = new() { Mode = PveMode.Keeping, ModeName = "keeping", Text = "TXT_PVE_Defend_1", Icon = "Keeping", Mark = "icon_fuilfill_defense", HasRobot = true },
		shooting = new() { Mode = PveMode.Shooting, ModeName = "shooting", Text = "TXT_PVE_Shot_1", Icon = "Shooting", Mark = "icon_fuilfill_shots", HasRobot = true, AllowsOtherGoals = true },
		target = new()
		{
			Mode = PveMode.Target,
			ModeName = "target",
			Text = "TXT_PVE_Target_1",
			Icon = "Target",
			Mark = "icon_fuilfill_target",
			AimsAtGoal = false,
			Numbers = ["scale", "speed", "column"],
			AllowsText = true,
			Judge = static (career, _) => career.JudgeTarget(),
		},
		blocked = new() { Mode = PveMode.Blocked, ModeName = "blocked", Text = "TXT_PVE_Barrier", Icon = "Blocking", Mark = "icon_fuilfill_obstacle", AllowsOtherGoals = true },
		knockDown = new()
		{
			Mode = PveMode.KnockDown,
			ModeName = "knock_down",
			Text = "TXT_PVE_Bowling",
			Icon = "KnockDown",
			Mark = "icon_fuilfill_down",
			HasGoal = false,
			AimsAtGoal = false,
			Numbers = ["scale"],
			AllowsText = true,
			Judge = static (career, _) => career.JudgeKnockDown(),
		};

	public static readonly PveKind[] All =
	[
		keeping with { Type = PveLevelType.Keeping_Normal, TypeName = "normal" },
		keeping with { Type = PveLevelType.Keeping_Series, TypeName = "series", Text = "TXT_PVE_Defend_2", Numbers = ["time"], Counted = "save" },
		keeping with { Type = PveLevelType.Keeping_Skill, TypeName = "skill", SkillText = "TXT_PVE_Goal_Save" },
		keeping with { Type = PveLevelType.Keeping_SightBlocked, TypeName = "sight_blocked", AllowsText = true },
		shooting with { Type = PveLevelType.Shooting_Normal, TypeName = "normal" },
		shooting with { Type = PveLevelType.Shooting_Series, TypeName = "series", Text = "TXT_PVE_Shot_2", Numbers = ["time"], Counted = "goal" },
		shooting with { Type = PveLevelType.Shooting_Skill, TypeName = "skill", SkillText = "TXT_PVE_Goal_Shot" },
		target with { Type = PveLevelType.Target_Fixed, TypeName = "fixed" },
		target with { Type = PveLevelType.Target_Moved, TypeName = "moved", Text = "TXT_PVE_Target_2" },
		blocked with { Type = PveLevelType.Blocking_Fixed, TypeName = "fixed" },
		blocked with { Type = PveLevelType.Blocking_Moved, TypeName = "moved" },
		blocked with { Type = PveLevelType.Blocking_Combine, TypeName = "combine" },
		knockDown with { Type = PveLevelType.KnockDown_Chair, TypeName = "chair" },
		knockDown with { Type = PveLevelType.KnockDown_Ground, TypeName = "ground" },
	];

	public PveMode Mode { get; init; }

	public PveLevelType Type { get; init; }

	/// <summary>How the columns "Mode" and "Type" call it.</summary>
	public string ModeName { get; init; } = "";

	public string TypeName { get; init; } = "";

	/// <summary>Says what to do; {0} is the number of goals or saves.</summary>
	public string Text { get; init; } = "";

	/// <summary>The same where the task lends a skill; {0} is its name.</summary>
	public string? SkillText { get; init; }

	/// <summary>The board's picture of it, and the start of the names of its two marks.</summary>
	public string Icon { get; init; } = "";

	public string Mark { get; init; } = "";

	/// <summary>What its cell "Param" may hold: numbers by these names, and anything else as a word.</summary>
	public string[] Numbers { get; init; } = [];

	public bool AllowsText { get; init; }

	/// <summary>In a series: the name of the number to reach before the time is up. Null where one ball decides.</summary>
	public string? Counted { get; init; }

	/// <summary>Somebody shoots at me or keeps the goal, as long as it is a usual goal.</summary>
	public bool HasRobot { get; init; }

	public bool HasGoal { get; init; } = true;

	/// <summary>A ball in the goal is what the task wants. Else it is something to hit, and who misses that reads so.</summary>
	public bool AimsAtGoal { get; init; } = true;

	/// <summary>The goal may be any thing, standing anywhere.</summary>
	public bool AllowsOtherGoals { get; init; }

	/// <summary>Decides after a ball, which was a goal of mine or none of the robot's when it is true.</summary>
	public Action<PVEServer, bool> Judge { get; init; } = static (career, good) => career.Decide(good);

	public bool IsSeries => Counted != null;

	/// <summary>A cell of the table, or what stands for one that it misspells.</summary>
	public static PveKind Read(string mode, string word)
	{
		var ofMode = Array.FindAll(All, kind => kind.ModeName == mode);
		if (Array.Find(ofMode, kind => kind.TypeName == word) is { } found)
			return found;
		Missing.Report(ofMode.Length == 0 ? $"no mode \"{mode}\"" : $"no type of {mode} \"{word}\"");
		return All[0];
	}

	/// <returns>false for a name that it does not take</returns>
	public bool TryRead(PveData data, string key, string value)
	{
		if (Numbers.Contains(key))
			data.Set(key, float.Parse(value, CultureInfo.InvariantCulture));
		else if (key == Counted || SkillText != null && key == "id")
			data.Set(key, int.Parse(value, CultureInfo.InvariantCulture));
		else if (AllowsText)
			data.Set(key, value);
		else
			return false;
		return true;
	}
}
