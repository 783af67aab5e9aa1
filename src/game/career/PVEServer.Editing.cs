using Base;
using Zt4Proto;

namespace ZT4.Client;

// The part of the career that the level editor uses. Developers' changes only apply to the running game. To keep them, developers copy the
// changed rows from the log to PVE.csv.
partial class PVEServer
{
	const string BaseNum = "Base_Num", SubNum = "Sub_Num";

	/// <summary>The table of career tasks, which the level editor changes. Row 0 contains the column names.</summary>
	List<string[]> dataSet = [];

	/// <summary>A copy of the table of career tasks without unsaved changes, which "Revert" in the level editor restores.</summary>
	List<string[]> dataSetBackUp = [];

	/// <summary>Whether a developer has opened the level editor.</summary>
	bool editing;

	/// <summary>Whether developers can edit career levels, and play all of them regardless of their progress.</summary>
	public bool localTest
	{
		get => DeveloperTools.IsAvailable && (editing || GameConfigurations.Instance.GetMyBaseConfig<bool>("PVE_LocalTest"));
		set => editing = value;
	}

	/// <summary>Whether the level editor has unsaved changes.</summary>
	public bool IsChanged { get; private set; }

	public static bool DebugPanelIsOn() => DeveloperTools.IsShown(WidgetID.GW_PveDebugMode);

	void EnsureTableIsRead()
	{
		if (dataSet.Count > 0)
			return;
		var table = ReadExcel.GameReadExcelWithArray(Table);
		dataSet = [.. Enumerable.Range(0, table.GetLength(0))
			.Select(row => Enumerable.Range(0, table.GetLength(1)).Select(column => table[row, column]).ToArray())];
		dataSetBackUp = Copy(dataSet);
	}

	static List<string[]> Copy(List<string[]> table) => [.. table.Select(static row => (string[])row.Clone())];

	/// <summary>
	/// Discards the level editor's copy of the table of career tasks, so that the changed file is read again. Keeps the copy and returns false
	/// if it contains unsaved changes.
	/// </summary>
	bool TryDiscardTable()
	{
		if (IsChanged)
		{
			Log.Warn("The changes in PVE.csv were ignored because the level editor has unsaved changes. Press \"Revert\", then save the file again.");
			return false;
		}
		dataSet = [];
		return true;
	}

	int FindColumn(string header)
	{
		EnsureTableIsRead();
		var column = Array.IndexOf(dataSet[0], header);
		if (column < 0)
			Log.Error($"not contain header: {header}");
		return column;
	}

	public string GetContent(string[] row, string header) => FindColumn(header) is >= 0 and var column ? row[column].Trim() : "";

	public void SetContent(string[] row, string header, string value)
	{
		if (FindColumn(header) is >= 0 and var column)
			row[column] = value;
	}

	/// <summary>Returns the table row of the current career task.</summary>
	public string[]? GetCurrRow()
	{
		if (currLevel is not { } level)
			return null;
		EnsureTableIsRead();
		var row = dataSet.Find(r => IsLevel(r, level.baseNum, level.subNum));
		if (row == null)
			Log.Error($"cant find row with level {level.baseNum}-{level.subNum}");
		return row;
	}

	bool IsLevel(string[] row, int baseNum, int subNum) =>
		GetContent(row, BaseNum) == baseNum.ToString(invariant) && GetContent(row, SubNum) == subNum.ToString(invariant);

	/// <summary>Inserts an empty row for a career task and returns it. The numbers of the later tasks in the level increase by one.</summary>
	public string[] GetNewRow(int baseNum, int subNum)
	{
		EnsureTableIsRead();
		var newRow = Enumerable.Repeat("", dataSet[0].Length).ToArray();
		foreach (var row in dataSet.Skip(1))
			if (GetContent(row, BaseNum) == baseNum.ToString(invariant)
				&& int.TryParse(GetContent(row, SubNum), invariant, out var sub) && sub >= subNum)
				SetContent(row, SubNum, (sub + 1).ToString(invariant));
		var index = dataSet.FindIndex(1, row => int.TryParse(GetContent(row, BaseNum), invariant, out var level)
			&& int.TryParse(GetContent(row, SubNum), invariant, out var sub)
			&& level * 10 + sub > baseNum * 10 + subNum);
		dataSet.Insert(index < 0 ? dataSet.Count : index, newRow);
		return newRow;
	}

	/// <summary>
	/// Updates the career tasks in the running game with the changes from the level editor. If a task is invalid, returns an error message and
	/// keeps the previous tasks.
	/// </summary>
	public string? ApplyChange()
	{
		IsChanged = true;
		EnsureTableIsRead();
		Csv table = new(dataSet);
		try
		{
			SetLevels(table.Rows.Select(row => new TableRow($"Level {row[BaseNum]}-{row[SubNum]}, PVE.csv", table, row)));
			return null;
		}
		catch (InvalidDataException e)
		{
			return e.Message;
		}
	}

	/// <summary>
	/// Accepts the changes in the level editor, so that "Revert" no longer undoes them. Logs the changed rows, so that the developer can copy
	/// them to PVE.csv.
	/// </summary>
	public string? SaveChange()
	{
		if (ApplyChange() is { } error)
			return error;
		foreach (var row in dataSet)
			if (!dataSetBackUp.Exists(row.SequenceEqual))
				Log.Info("PVE.csv: " + string.Join(',', row.Select(QuoteCell)));
		dataSetBackUp = Copy(dataSet);
		IsChanged = false;
		return null;
	}

	static string QuoteCell(string cell) => cell.AsSpan().IndexOfAny(",\"\n") < 0 ? cell : $"\"{cell.Replace("\"", "\"\"")}\"";

	public void RevertChange()
	{
		EnsureTableIsRead();
		dataSet = Copy(dataSetBackUp);
		ApplyChange();
		IsChanged = false;
	}

	/// <summary>Selects the career task that a developer wants to play next, even if the player hasn't reached it yet.</summary>
	/// <param name="clear">True if a developer has added or removed career tasks, so that the list of playable tasks must be rebuilt</param>
	public void StartNewLevel(int baseNum, int subNum, bool clear)
	{
		LeaveLevel();
		if (clear)
		{
			levelRecords.Clear();
			foreach (var level in levels)
				levelRecords.Add(new(level.baseNum, level.subNum));
		}
		foreach (var record in levelRecords)
			record.SetCompleted(record.baseNum < baseNum || record.baseNum == baseNum && record.subNum < subNum);
		selectBaseLevel = baseNum;
		currLevel = GetLevelRecord(baseNum, subNum);
	}

	/// <summary>The obstacles that the current career task has placed in front of the goal.</summary>
	public static IReadOnlyList<PveObstacle> Obstacles => Instance.pveModelControls.OfType<VC_PveBlocking>().Single().Obstacles;

	/// <summary>The object that has to be knocked over in the current career task.</summary>
	public VC_PveKnockDown Target => pveModelControls.OfType<VC_PveKnockDown>().Single();
}
