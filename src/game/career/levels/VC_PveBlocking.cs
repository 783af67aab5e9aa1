using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Places the obstacles of a career task. Obstacles without a fixed position get random free cells of a grid in front of the goal.
/// </summary>
public sealed class VC_PveBlocking : VC_PveBase
{
	const int FirstRow = 2, LastRow = 9, FirstCarRow = 4;

	/// <summary>The 3D models of the dummy, the most common obstacle: one each for the street, the town at night and the beach.</summary>
	static readonly string[] dummyModels = ["player_wall", "player_wall_night", "player_wall_beach"];

	/// <summary>
	/// The free columns in each row of the obstacle grid. A row's number is its distance from the keeper in metres, and column 0 is in the
	/// middle.
	/// </summary>
	public readonly SortedDictionary<int, List<int>> availableCells = [];

	/// <summary>The columns of the obstacle grid that already contain an obstacle.</summary>
	readonly HashSet<int> takenColumns = [];

	readonly List<PveObstacle> entities = [];

	/// <summary>All obstacles, in the order in which they were added.</summary>
	public IReadOnlyList<PveObstacle> Obstacles => entities;

	public override void LevelInit()
	{
		FillCells();
		foreach (var setting in Level.BlockSettings.Concat(Level.advancedSettings.SelectMany(static a => a.BlockSettings)))
			GenerateNew(setting);
	}

	public void FillCells()
	{
		availableCells.Clear();
		takenColumns.Clear();
		for (var row = FirstRow; row <= LastRow; row++)
			availableCells[row] = [.. Enumerable.Range(-(GetColCount(row) / 2), GetColCount(row))];
	}

	/// <summary>
	/// Returns how many columns a row of the obstacle grid has. Near the shooter, there are fewer, because the camera shows less of the pitch.
	/// </summary>
	static int GetColCount(int row) => row switch { <= 3 => 7, <= 6 => 5, _ => 3 };

	/// <summary>Returns how many columns and rows of the obstacle grid an obstacle covers, or null if the obstacle moves.</summary>
	static (int Columns, int Rows)? GetFixedSize(string type, float speed) => type switch
	{
		"player_wall" or "trash" or "wall" => (1, 1),
		"desk" => (3, 2),
		"road_block_2" => (2, 1),
		_ => speed == 0 ? (1, 1) : null,
	};

	static int GetMovedSize(string type) => type == "car" ? 2 : 1;

	void GenerateNew(PveBlockingSetting setting)
	{
		var type = setting.type ?? "";
		var keeperPosition = Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGK)?.Position ?? Vector3.Zero;
		var size = GetFixedSize(type, setting.speed);
		Vector3 start = setting.pos, end = setting.pos with { X = -setting.pos.X };
		if (setting.randomPos)
		{
			if (GetRandomPos(type, setting.speed) is not var (row, column))
				return;
			if (size is var (columns, rows))
				start = keeperPosition + new Vector3(column + (columns - 1) / 2f, 0, -(row + (rows - 1) / 2f));
			else
			{
				var pathDistance = row + (GetMovedSize(type) - 1) / 2f;
				var halfPathLength = type == "car" ? 11 : 4 - (pathDistance - 2) / 7;
				start = keeperPosition + new Vector3(-halfPathLength, 0, -pathDistance);
				end = start with { X = keeperPosition.X + halfPathLength };
			}
		}

		var model = type == "player_wall" ? dummyModels[PVEServer.Instance.GetSceneIndex(Level.baseNum)] : null;
		if (PveObstacle.Spawn(type, model) is not { } obstacle)
			return;
		entities.Add(obstacle);
		if (size != null)
			obstacle.StandAt(start);
		else
			obstacle.Initail(start, end, setting.speed, type == "car" || Chance.Game.Next(2) == 0);
	}

	/// <summary>
	/// Reserves a random free place for an obstacle, and returns its first row and column. Returns null if there isn't enough space.
	/// </summary>
	public (int Row, int Column)? GetRandomPos(string type, float speed = 0)
	{
		List<(int Row, int Column)> freeCells = [];
		var size = GetFixedSize(type, speed);
		foreach (var (row, columns) in availableCells)
			if (size is { } fixedSize)
				freeCells.AddRange(columns.Where(c => GetCoveredCells(row, c, fixedSize).All(IsFree)).Select(c => (row, c)));
			else if ((type != "car" || row >= FirstCarRow)
				&& Enumerable.Range(row, GetMovedSize(type)).All(r => availableCells.GetValueOrDefault(r)?.Count == GetColCount(r)))
				freeCells.Add((row, 0));
		if (freeCells.Count == 0)
			return null;
		// Prefer empty columns, because an obstacle behind another one wouldn't block any additional shots.
		if (size is { Columns: var width }
			&& freeCells.FindAll(cell => !Enumerable.Range(cell.Column, width).Any(takenColumns.Contains)) is { Count: > 0 } preferredCells)
			freeCells = preferredCells;

		var choice = freeCells[Chance.Game.Next(freeCells.Count)];
		if (size is { } chosenSize)
			foreach (var (row, column) in GetCoveredCells(choice.Row, choice.Column, chosenSize))
			{
				availableCells[row].Remove(column);
				takenColumns.Add(column);
			}
		else
			for (var i = 0; i < GetMovedSize(type); i++)
				availableCells.Remove(choice.Row + i);
		return choice;
	}

	static IEnumerable<(int Row, int Column)> GetCoveredCells(int row, int column, (int Columns, int Rows) size) =>
		from r in Enumerable.Range(row, size.Rows) from c in Enumerable.Range(column, size.Columns) select (r, c);

	bool IsFree((int Row, int Column) cell) => availableCells.GetValueOrDefault(cell.Row)?.Contains(cell.Column) == true;

	public override void OnFixedUpdate()
	{
		foreach (var obstacle in entities)
			obstacle.OnFixedUpdate();
	}

	public override void LevelExit()
	{
		foreach (var obstacle in entities)
			obstacle.Remove();
		entities.Clear();
	}
}
