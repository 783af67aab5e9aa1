using System.Globalization;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>The editor for career levels, which shows the current level as a form.</summary>
public sealed partial class GW_PveDebugMode : WidgetBase
{
	const int ConditionCount = 5, CoinId = 10001, GemId = 10002;

	static readonly string[] items = ["beer_bottle", "bowling", "cola", "road_block", "rugby", "teddy_bear", "vase"];

	static readonly string[] blockers = ["player_wall", "desk", "road_block_2", "trash", "wall", "streaker", "car"];

	/// <summary>
	/// The text fields for a task's mode, type and difficulty, and the columns that they edit in the table of career levels.
	/// </summary>
	static readonly (string Field, string Header)[] formFields = [("ModelBox", "Mode"), ("TypeBox", "Type"), ("DiffBox", "Difficulty")];

	int lastSaveBaseNum = 1, lastSaveSubNum = 1;
	Dropdown? objectTypeDropdown, conditionDropdown;
	bool isBound;

	static PVEServer Career => PVEServer.Instance;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		if (!isBound)
			InitUI();
		isBound = true;
		Refresh();
	}

	void InitUI()
	{
		objectTypeDropdown = Node.Get<Dropdown>("createEntityDropDown");
		conditionDropdown = Node.Get<Dropdown>("AdParamBox");
		if (conditionDropdown != null)
			conditionDropdown.Changed += _ => ShowCondition();
		ShowCondition();
		foreach (var panel in Panels)
			panel.SetButton("AddButton", null, () => AddParam(panel));
		this.SetButton("ApplyBox", null, () => Apply(fromScene: false));
		this.SetButton("ApplyFromSceneBox", null, () => Apply(fromScene: true));
		this.SetButton("CreateEntityBox", null, CreateEntity);
		this.SetButton("SaveBox", null, Save);
		this.SetButton("RevertBox", null, RevertChange);
		this.SetButton("SwitchLevelBox", null, SwitchLevel);
		this.SetButton("AddLevelBox", null, AddLevel);
		this.SetButton("CloseButton", null, static () => DeveloperTools.Close(WidgetID.GW_PveDebugMode));
	}

	IEnumerable<Node> Panels => Enumerable.Range(0, ConditionCount + 1).Select(ParamPanel);

	/// <summary>Returns the panel in which developers edit the parameters of a career task.</summary>
	/// <param name="number">0 for the parameters of the task itself, 1 to 5 for those of additional conditions, such as wind</param>
	Node ParamPanel(int number) => Node.FindChildRecursive(number == 0 ? "ParamBox" : $"AdParamBox{number}")!;

	static string ParamHeader(int number) => number == 0 ? "Param" : $"Advanced_Param{number}";

	void ShowCondition()
	{
		for (var i = 1; i <= ConditionCount; i++)
			ParamPanel(i).Active = conditionDropdown?.Value == i - 1;
	}

	// Loading the form from the table

	public void Refresh()
	{
		if (Career.GetCurrRow() is not { } row || Career.CurrLevelInfo is not { } level)
			return;
		foreach (var (field, header) in formFields)
			Write(field, Career.GetContent(row, header));
		Write("CoinBox", Count(CoinId));
		Write("GemBox", Count(GemId));
		for (var i = 0; i <= ConditionCount; i++)
			RefreshParam(ParamPanel(i), Career.GetContent(row, ParamHeader(i)));
		for (var i = 1; i <= ConditionCount; i++)
			ConditionTypeField(i).Value = Career.GetContent(row, $"Advanced_Type{i}");
		Write("LevelInput", $"{level.baseNum}-{level.subNum}");
		if (Node.Get<Button>("SaveBox")?.Label is { } save)
			save.Value = Career.IsChanged ? "Save*" : "Save";
		if (objectTypeDropdown != null)
			objectTypeDropdown.Options = level.mode == PveMode.KnockDown ? [.. items, .. blockers] : blockers;

		string Count(int id) =>
			level.rewards.Find(r => r.id == id) is { count: > 0 } reward ? reward.count.ToString(CultureInfo.InvariantCulture) : "";
	}

	void Write(string field, string text) => Node.Get<InputField>(field)!.Value = text;

	string Read(string field) => Node.Get<InputField>(field)!.Value.Trim();

	InputField ConditionTypeField(int number) => ParamPanel(number).Get<InputField>("AdParamTypeBox")!;

	static List<InputField> Entries(Node panel) => [.. panel.FindChildRecursive("Param")!.Children.Select(static c => c.Get<InputField>()!)];

	static void RefreshParam(Node panel, string cell)
	{
		var values = cell.Split(';');
		while (Entries(panel).Count < values.Length)
			Entries(panel)[0].Node.Copy(panel.FindChildRecursive("Param")!);
		var entries = Entries(panel);
		for (var i = 0; i < entries.Count; i++)
			(entries[i].Node.Active, entries[i].Value) = (i < values.Length, values.ElementAtOrDefault(i) ?? "");
	}

	static void AddParam(Node panel)
	{
		var shown = Entries(panel).Where(static e => e.Node.Active).Select(static e => e.Value).ToList();
		RefreshParam(panel, string.Join(';', [.. shown, shown.LastOrDefault() ?? ""]));
	}

	// Writing the form to the table

	void WriteRow(string[] row, bool fromScene)
	{
		foreach (var (field, header) in formFields)
			Career.SetContent(row, header, Read(field));
		Career.SetContent(row, "Reward", FormatRewards());
		for (var i = 0; i <= ConditionCount; i++)
			Career.SetContent(row, ParamHeader(i), string.Join(';',
				Entries(ParamPanel(i)).Where(static e => e.Node.Active && e.Value.Trim().Length > 0).Select(static e => e.Value.Trim())));
		for (var i = 1; i <= ConditionCount; i++)
			Career.SetContent(row, $"Advanced_Type{i}", ConditionTypeField(i).Value.Trim());
		if (fromScene)
			WriteScene(row);
	}

	/// <summary>
	/// Returns the career task's rewards with the changes from the level editor. The editor only has fields for coins and diamonds, so all
	/// other rewards stay the same.
	/// </summary>
	string FormatRewards()
	{
		var before = Career.CurrLevelInfo?.rewards ?? [];
		return string.Join(',', before.Select(static r => r.id).Union([CoinId, GemId])
			.Select(id => (Id: id, Count: id switch
			{
				CoinId => Read("CoinBox"),
				GemId => Read("GemBox"),
				_ => before.Find(r => r.id == id)!.count.ToString(CultureInfo.InvariantCulture)
			}))
			.Where(static r => r.Count.Length > 0).Select(static r => $"{r.Id}:{r.Count}"));
	}

	/// <summary>
	/// Returns the column in the table of career levels that defines the task's obstacles. If the task has no obstacles yet, reserves an
	/// unused column for them. Returns null if all columns are in use.
	/// </summary>
	static string? FindOrReserveBlockersHeader(string[] row)
	{
		for (var i = 1; i <= ConditionCount; i++)
			if (Career.GetContent(row, $"Advanced_Type{i}") == "blocked")
				return ParamHeader(i);
		for (var i = 1; i <= ConditionCount; i++)
			if (Career.GetContent(row, ParamHeader(i)).Length == 0 && Career.GetContent(row, $"Advanced_Type{i}").Length == 0)
			{
				Career.SetContent(row, $"Advanced_Type{i}", "blocked");
				return ParamHeader(i);
			}
		return null;
	}

	// Buttons

	void Apply(bool fromScene)
	{
		if (Career.GetCurrRow() is not { } row)
			return;
		WriteRow(row, fromScene);
		PlayChanged();
	}

	void PlayChanged()
	{
		if (!ShowError(Career.ApplyChange()))
			SwitchLevel();
	}

	/// <summary>Shows an error message if there is one.</summary>
	static bool ShowError(string? fault)
	{
		if (fault != null)
			MessageBox.ShowAlertBox(fault);
		return fault != null;
	}

	void CreateEntity()
	{
		if (Career.GetCurrRow() is not { } row || Career.CurrLevelInfo is not { } level || objectTypeDropdown == null)
			return;
		WriteRow(row, fromScene: true);
		var kind = objectTypeDropdown.Options[objectTypeDropdown.Value];
		if (items.Contains(kind))
			Career.SetContent(row, "Param", $"item:{kind}"
				+ (Career.GetContent(row, "Param") is var cell && cell.IndexOf(',') is >= 0 and var rest ? cell[rest..] : ""));
		else if ((level.mode == PveMode.Blocked ? "Param" : FindOrReserveBlockersHeader(row)) is { } header)
		{
			var before = Career.GetContent(row, header);
			var depth = level.mode == PveMode.Blocked ? 0 : 30;
			var definition = kind is "car" or "streaker"
				? $"type:{kind},pos:-5/0/{(depth == 0 ? 25 : depth)},speed:1"
				: $"type:{kind},pos:0/0/{NewBlockerDistance}";
			Career.SetContent(row, header, before.Length > 0 ? $"{before};{definition}" : definition);
		}
		PlayChanged();
	}

	void Save()
	{
		if (Career.GetCurrRow() is not { } row || Career.CurrLevelInfo is not { } level)
			return;
		WriteRow(row, fromScene: false);
		if (ShowError(Career.SaveChange()))
			return;
		(lastSaveBaseNum, lastSaveSubNum) = (level.baseNum, level.subNum);
		Start(level.baseNum, level.subNum, false);
	}

	void RevertChange()
	{
		if (Career.CurrLevelInfo is not { } current)
			return;
		var (level, task) = (current.baseNum, current.subNum);
		// End the current career task first. If a developer has just added it in the level editor, discarding their changes deletes the task, and
		// a deleted task can't be ended properly.
		Career.ForceFinishLevel();
		Career.RevertChange();
		if (!Career.HasLevel(level, task))
		{
			Log.Info($"level {level}-{task} not exist, start last saved level {lastSaveBaseNum}-{lastSaveSubNum}");
			(level, task) = (lastSaveBaseNum, lastSaveSubNum);
		}
		Start(level, task, true);
	}

	(int Level, int Task)? ReadLevelInput()
	{
		if (Read("LevelInput").Split('-') is [var level, var task] && int.TryParse(level, CultureInfo.InvariantCulture, out var levelNumber)
			&& int.TryParse(task, CultureInfo.InvariantCulture, out var taskNumber))
			return (levelNumber, taskNumber);
		MessageBox.ShowAlertBox("Enter a level like this: 9-1");
		return null;
	}

	void SwitchLevel()
	{
		if (ReadLevelInput() is not var (level, task))
			return;
		if (Career.HasLevel(level, task))
			Start(level, task, false);
		else
			MessageBox.ShowAlertBox($"There is no level {level}-{task}.");
	}

	void AddLevel()
	{
		if (ReadLevelInput() is not var (level, task))
			return;
		const int MaxTasks = 9;
		var last = Career.MaxBaseNum();
		if (level < 1 || task is < 1 or > MaxTasks || level > last + 1 || level == last + 1 && task > 1)
		{
			MessageBox.ShowAlertBox($"level {last + 1}-1 not exist, cant add level {level}-{task}");
			return;
		}
		var row = Career.GetNewRow(level, task);
		Career.SetContent(row, "Base_Num", level.ToString(CultureInfo.InvariantCulture));
		Career.SetContent(row, "Sub_Num", task.ToString(CultureInfo.InvariantCulture));
		WriteRow(row, fromScene: false);
		if (!ShowError(Career.ApplyChange()))
			Start(level, task, true);
	}

	/// <summary>Starts a career level in its stadium, without the introduction.</summary>
	void Start(int level, int task, bool clear)
	{
		Career.ForceFinishLevel();
		Career.StartNewLevel(level, task, clear);
		MonoHelper.StartRoutine(Open());

		System.Collections.IEnumerator Open()
		{
			yield return GameSceneManager.Instance.SwitchArtScene(Career.GetSceneByCurrLevel());
			if (Game.Instance.GameType != GAME_TYPE.GAME_PVE)
				yield break;
			ViewManager.Instance.SwitchView(ViewID.PvePrepareView, false);
			if (this.Live() != null)
				Refresh();
		}
	}
}
