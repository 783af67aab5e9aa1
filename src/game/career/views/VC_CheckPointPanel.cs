using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// The content of the career map: a zigzag road with an icon for each level. Parts of the map that are off screen are inactive.
/// </summary>
public sealed class VC_CheckPointPanel : ViewComponetBase
{
	const string Folder = "UIPrefab/Window/PVE/";

	/// <summary>The number of levels on the career map.</summary>
	static int LevelCount => PVEServer.Instance.MaxBaseNum();

	/// <summary>The free space after the last level on the career map, relative to the distance between two levels.</summary>
	const float SpaceAfterLast = 1.75f;

	/// <summary>The distance from the last level on the career map to the cup, relative to the distance between two levels.</summary>
	const float CupDistance = 1.1f;

	/// <summary>The position of the player's portrait on the career map after they have won all levels, relative to the cup.</summary>
	static readonly Vector2 portraitOffsetFromCup = new(210, -12);

	/// <summary>The distance between the left edge of a landscape on the career map and the first level in it, in canvas units.</summary>
	const float FirstLevelOffset = 167;

	/// <summary>How far the haze between two landscapes on the career map reaches into the left landscape, in canvas units.</summary>
	const float HazeWidth = 420;

	/// <summary>How long the player's portrait takes to move to the next level on the career map, in seconds.</summary>
	const float WalkTime = 0.8f;

	/// <summary>
	/// How far the upper row of levels on the career map is shifted to the right and up from the lower row, relative to the distance between
	/// two levels.
	/// </summary>
	static readonly Vector2 upperRowOffset = new(0.52532196f, 0.8509035f);

	static readonly string[] landscapes = ["MapStreet", "MapNight", "MapBeach"];

	readonly List<Vector2> levelItemPosList = [];
	readonly List<(Node Node, float From, float To)> mapParts = [];
	float levelDistance;

	public float Width { get; private set; }

	/// <summary>The selected level on the career map.</summary>
	VC_CheckPointItem? selectedItem;

	/// <summary>Raised when the player clicks on a level that they have reached.</summary>
	public event Action<int>? Tapped;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		var streetTemplate = ResourceManager.Instance.Load<Node>(Folder + "Street")!;
		levelDistance = streetTemplate.Rect!.Size.X;
		GetLevelItemPos();
		Width = levelItemPosList.Max(static at => at.X) + SpaceAfterLast * levelDistance;
		AddLandscapes();
		AddStreets(streetTemplate);
		AddLevelItems();
		PlaceCup();
		ShowPlayer();
	}

	/// <summary>
	/// Calculates the positions of the levels on the career map. The road alternates between two levels in the lower row and two in the upper
	/// row.
	/// </summary>
	void GetLevelItemPos()
	{
		var start = Node.FindChildRecursive("StartPos")!.Rect!.AnchoredPosition;
		Span<int> levelsPerRow = [0, 0];
		for (var (i, row) = (0, 0); i < LevelCount; i++)
		{
			row = i % 2 == 1 ? 1 - row : row;
			levelItemPosList.Add(start + levelDistance * ((row == 1 ? upperRowOffset : default) + new Vector2(levelsPerRow[row]++, 0)));
		}
	}

	void AddLandscapes()
	{
		var landscapeWidth = PVEServer.Instance.Interval_Level / 2 * levelDistance;
		var lands = Node.FindChildRecursive("Lands")!;
		for (var (i, x) = (0, levelItemPosList[0].X - FirstLevelOffset); x < Width; i++, x += landscapeWidth)
			if (Assets.Spawn(Folder + landscapes[i % landscapes.Length], lands) is { } landscape)
			{
				var rect = landscape.MakeRect();
				(rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (new(0, 0), new(0, 1), new(0, 0.5f));
				(rect.AnchoredPosition, rect.SizeDelta) = (new(x, 0), new(landscapeWidth, 0));
				landscape.SetShown("Dusk", i > 0);
				// Hide the football pitches in the background at the end of the career map, because the cup for winning the career is there.
				landscape.SetShown("FarPitches", x + landscapeWidth < Width);
				mapParts.Add((landscape, x - HazeWidth, x + landscapeWidth));
			}
	}

	void AddStreets(Node template)
	{
		var streets = Node.FindChildRecursive("Streets")!;
		for (var i = 1; i < LevelCount; i++)
		{
			Vector2 from = levelItemPosList[i - 1], offset = levelItemPosList[i] - from;
			var road = template.Copy(streets);
			road.Rect!.AnchoredPosition = from;
			road.LocalEuler = new(0, 0, MathF.Atan2(offset.Y, offset.X) * 180 / MathF.PI);
			mapParts.Add((road, Math.Min(from.X, from.X + offset.X) - levelDistance / 4,
				Math.Max(from.X, from.X + offset.X) + levelDistance / 4));
		}
	}

	void AddLevelItems()
	{
		var marks = Node.FindChildRecursive("Marks")!;
		for (var i = 0; i < LevelCount; i++)
		{
			var item = ResourceManager.Instance.Load<Node>(Folder + "VC_CheckPointItem")!.Copy(marks);
			item.Name = $"level_{i + 1}";
			item.Rect!.AnchoredPosition = levelItemPosList[i];
			item.Get<VC_CheckPointItem>()!.Show(i + 1, level => Tapped?.Invoke(level));
			mapParts.Add((item, levelItemPosList[i].X - levelDistance / 2, levelItemPosList[i].X + levelDistance / 2));
		}
	}

	/// <summary>Places the cup behind the last level on the career map.</summary>
	void PlaceCup()
	{
		var cup = Node.FindChildRecursive("Cup")!;
		var position = levelItemPosList[^1] + new Vector2(CupDistance * levelDistance, 0);
		cup.Rect!.AnchoredPosition = position;
		cup.SetShown("Won", PVEServer.Instance.AllLevelComplete());
		mapParts.Add((cup, position.X - 2 * levelDistance, position.X + 2 * levelDistance));
		levelItemPosList.Add(position + portraitOffsetFromCup);
	}

	/// <summary>Places the player's portrait on the career map: at their level, or at the cup if they have won all levels.</summary>
	void ShowPlayer()
	{
		var career = PVEServer.Instance;
		var portrait = Node.FindChildRecursive("Here")!;
		HeadSculptureUtility.UpdateHeadSculpture(portrait.Get<RawImage>("Face")!, "", DataCenter.Instance.MyId, null);
		var level = career.AllLevelComplete() ? levelItemPosList.Count : career.PlayerBaseLevel;
		var position = levelItemPosList[level - 1];
		portrait.Rect!.AnchoredPosition = position;
		if (career.MapLevel < level && level > 1 && career.MapLevel > 0)
		{
			portrait.Rect.AnchoredPosition = levelItemPosList[level - 2];
			Tween.MoveAnchored(portrait, position, WalkTime).With(Ease.InOut);
		}
		career.SetMapLevel(level);
	}

	public void Choose(int level)
	{
		selectedItem?.SetChosen(false);
		selectedItem = Node.FindChildRecursive($"level_{level}")!.Get<VC_CheckPointItem>()!;
		selectedItem.SetChosen(true);
	}

	public Vector2 PositionOf(int level) => levelItemPosList[level - 1];

	/// <summary>Activates only the parts of the map between two horizontal positions.</summary>
	public void ShowPartsBetween(float from, float to)
	{
		foreach (var part in mapParts)
			part.Node.Active = part.To > from && part.From < to;
	}
}
