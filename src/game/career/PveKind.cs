using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Describes one kind of career task with its texts, images and rules. The objects that it adds to the pitch are managed by <see
/// cref="VC_PveBase"/>.
/// </summary>
public sealed record PveKind
{
	static readonly PveKind
		keeping = new()
		{
			Mode = PveMode.Keeping,
			ModeName = "keeping",
			TextId = "TXT_PVE_Defend_1",
			IconNodeName = "Keeping",
			MarkName = "icon_fuilfill_defense",
			HasRobot = true,
		},
		shooting = new()
		{
			Mode = PveMode.Shooting,
			ModeName = "shooting",
			TextId = "TXT_PVE_Shot_1",
			IconNodeName = "Shooting",
			MarkName = "icon_fuilfill_shots",
			HasRobot = true,
			AllowsOtherGoals = true,
		},
		target = new()
		{
			Mode = PveMode.Target,
			ModeName = "target",
			TextId = "TXT_PVE_Target_1",
			IconNodeName = "Target",
			MarkName = "icon_fuilfill_target",
			AimsAtGoal = false,
			NumericParameters = ["scale", "speed", "column"],
			AllowsTextParameters = true,
			Judge = static (career, _) => career.JudgeTarget(),
		},
		blocked = new()
		{
			Mode = PveMode.Blocked,
			ModeName = "blocked",
			TextId = "TXT_PVE_Barrier",
			IconNodeName = "Blocking",
			MarkName = "icon_fuilfill_obstacle",
			AllowsOtherGoals = true,
		},
		knockDown = new()
		{
			Mode = PveMode.KnockDown,
			ModeName = "knock_down",
			TextId = "TXT_PVE_Bowling",
			IconNodeName = "KnockDown",
			MarkName = "icon_fuilfill_down",
			HasGoal = false,
			AimsAtGoal = false,
			NumericParameters = ["scale"],
			AllowsTextParameters = true,
			Judge = static (career, _) => career.JudgeKnockDown(),
		};

	public static readonly PveKind[] All =
	[
		keeping with { Type = PveLevelType.Keeping_Normal, TypeName = "normal" },
		keeping with
		{
			Type = PveLevelType.Keeping_Series, TypeName = "series", TextId = "TXT_PVE_Defend_2", NumericParameters = ["time"],
			RequiredCountKey = "save",
		},
		keeping with { Type = PveLevelType.Keeping_Skill, TypeName = "skill", SkillTextId = "TXT_PVE_Goal_Save" },
		keeping with { Type = PveLevelType.Keeping_SightBlocked, TypeName = "sight_blocked", AllowsTextParameters = true },
		shooting with { Type = PveLevelType.Shooting_Normal, TypeName = "normal" },
		shooting with
		{
			Type = PveLevelType.Shooting_Series, TypeName = "series", TextId = "TXT_PVE_Shot_2", NumericParameters = ["time"],
			RequiredCountKey = "goal",
		},
		shooting with { Type = PveLevelType.Shooting_Skill, TypeName = "skill", SkillTextId = "TXT_PVE_Goal_Shot" },
		target with { Type = PveLevelType.Target_Fixed, TypeName = "fixed" },
		target with { Type = PveLevelType.Target_Moved, TypeName = "moved", TextId = "TXT_PVE_Target_2" },
		blocked with { Type = PveLevelType.Blocking_Fixed, TypeName = "fixed" },
		blocked with { Type = PveLevelType.Blocking_Moved, TypeName = "moved" },
		blocked with { Type = PveLevelType.Blocking_Combine, TypeName = "combine" },
		knockDown with { Type = PveLevelType.KnockDown_Chair, TypeName = "chair" },
		knockDown with { Type = PveLevelType.KnockDown_Ground, TypeName = "ground" },
	];

	public PveMode Mode { get; init; }

	public PveLevelType Type { get; init; }

	/// <summary>The text in the "Mode" column of PVE.csv for this kind of career task.</summary>
	public string ModeName { get; init; } = "";

	/// <summary>The text in the "Type" column of PVE.csv for this kind of career task.</summary>
	public string TypeName { get; init; } = "";

	/// <summary>The ID of the text that explains the career task. In timed tasks, {0} stands for the number of goals or saves.</summary>
	public string TextId { get; init; } = "";

	/// <summary>The ID of the text for tasks that lend the player a skill, with {0} for the skill's name.</summary>
	public string? SkillTextId { get; init; }

	/// <summary>The name of the node on the task board that contains this task's icon.</summary>
	public string IconNodeName { get; init; } = "";

	/// <summary>The name of the image that marks a task as completed or open, without its ending "01" or "02".</summary>
	public string MarkName { get; init; } = "";

	/// <summary>The names of the numeric parameters that this kind of career task accepts in PVE.csv.</summary>
	public string[] NumericParameters { get; init; } = [];

	/// <summary>Whether this kind of career task also accepts parameters with text values in PVE.csv.</summary>
	public bool AllowsTextParameters { get; init; }

	/// <summary>
	/// The name of the parameter for the required number of goals or saves, or null if a single ball decides the career task.
	/// </summary>
	public string? RequiredCountKey { get; init; }

	/// <summary>
	/// Whether a robot takes part as the shooter or the keeper. Tasks that replace the goal with another object never have a robot.
	/// </summary>
	public bool HasRobot { get; init; }

	public bool HasGoal { get; init; } = true;

	/// <summary>Whether the shooter aims at the goal. Otherwise, they have to hit an object.</summary>
	public bool AimsAtGoal { get; init; } = true;

	/// <summary>Whether the task can replace the goal with another object, such as a basket.</summary>
	public bool AllowsOtherGoals { get; init; }

	/// <summary>
	/// Decides whether the player has won the career task after a shot. The second argument is true if the player has scored a goal or, as the
	/// keeper, saved the ball. Not called in timed tasks, where <see cref="PVEServer"/> counts the goals or saves.
	/// </summary>
	public Action<PVEServer, bool> Judge { get; init; } = static (career, isSuccess) => career.Decide(isSuccess);

	public bool IsSeries => RequiredCountKey != null;

	/// <summary>
	/// Returns the kind of career task for the given values of the columns "Mode" and "Type" in PVE.csv. If there is none, logs a warning and
	/// returns the first kind.
	/// </summary>
	public static PveKind Find(string mode, string type)
	{
		var kindsOfMode = Array.FindAll(All, kind => kind.ModeName == mode);
		if (Array.Find(kindsOfMode, kind => kind.TypeName == type) is { } found)
			return found;
		MissingAssets.Report(kindsOfMode.Length == 0 ? $"no mode \"{mode}\"" : $"no type of {mode} \"{type}\"");
		return All[0];
	}

	public bool TryRead(PveData data, string key, string value)
	{
		if (NumericParameters.Contains(key))
			data.Set(key, float.Parse(value, CultureInfo.InvariantCulture));
		else if (key == RequiredCountKey || SkillTextId != null && key == "id")
			data.Set(key, int.Parse(value, CultureInfo.InvariantCulture));
		else if (AllowsTextParameters)
			data.Set(key, value);
		else
			return false;
		return true;
	}
}
