using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lists all balls, gloves and boots, with a heading for each type.</summary>
public sealed class VC_Equips : Component
{
	const string
		HeadingTemplate = "UIPrefab/ViewComponet/Equipment/EquipPartTitle",
		CellTemplate = "UIPrefab/ViewComponet/Equipment/VC_Equip";

	const float HeadingThreshold = 0.1f;

	const float FullScrollTime = 1.1f;

	static readonly Part[] parts = [Part.Ball, Part.Gloves, Part.Boots];

	/// <summary>The space between the items in the wardrobe's lists, in canvas units.</summary>
	internal static readonly Vector2 Gap = new(24, 38);

	/// <summary>The space between two rows of equipment, in canvas units. Small enough for three rows to fit on the screen.</summary>
	const float BetweenRows = 18;

	readonly List<LayoutDesc> blocks = [];
	Action<Part>? onPartChanged;
	Tween? scrollTween;

	/// <summary>The number of columns in the wardrobe's lists of equipment and jerseys.</summary>
	internal static int Columns => EquipPartHelper.needShrink ? 2 : 3;

	internal static Vector2 CellSizeIn(float width, Node template) => new(width / Columns - Gap.X, template.Rect!.Height);

	ScrollRectEx1 List => Get<ScrollRectEx1>()!;

	ScrollRect Scroll => Get<ScrollRect>()!;

	public void Init()
	{
		var width = Node.Rect!.Width;
		var (title, cell) = (ResourceManager.Instance.Load<Node>(HeadingTemplate)!, ResourceManager.Instance.Load<Node>(CellTemplate)!);
		blocks.Clear();
		foreach (var part in parts)
		{
			blocks.Add(new() { Prefab = title, Ids = [(uint)part], ConstraintCount = 1, CellSize = new(width, title.Rect!.Height) });
			blocks.Add(new()
			{
				Prefab = cell,
				Ids = EquipManager.Instance.GetEquipIdsWithPart(part),
				ConstraintCount = Columns,
				CellSize = CellSizeIn(width, cell),
				Spacing = Gap with { Y = BetweenRows },
			});
		}
		List.FillCells(blocks);
		Scroll.Changed += OnScrollChanged;
	}

	/// <summary>Returns the scroll position at which the wardrobe's list shows a type of equipment.</summary>
	float StartPosition(Part part) => part == Part.Ball ? 1 : blocks[Array.IndexOf(parts, part) * 2].pos;

	public void SetUpdateLineAction(Action<Part> onPartChanged) => this.onPartChanged = onPartChanged;

	public void OnScrollChanged(Vector2 position) =>
		onPartChanged?.Invoke(position.Y > StartPosition(Part.Gloves) + HeadingThreshold ? Part.Ball
			: position.Y > StartPosition(Part.Boots) + HeadingThreshold ? Part.Gloves
			: Part.Boots);

	public void MoveToPart(Part part)
	{
		if (!parts.Contains(part))
			return;
		var (from, to) = (Scroll.NormalizedPosition.Y, StartPosition(part));
		scrollTween?.Kill();
		scrollTween = Tween.Value(
			from, to, FullScrollTime * Math.Min(1, MathF.Abs(to - from)), y => Scroll.NormalizedPosition = new(0, y), Node);
	}

	public void RefreshEquipCells() => List.RefreshCells();

	public void ReciveMessage(IMessage message)
	{
		if (blocks.Count == 0)
			return;
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgEquipReplace:
				List.GetCell(((ClientInnerMsg)message).Get<int>(nameof(EquipInnerMsg.SourceId)))?.ReceiveMsg(message);
				RefreshEquipCells();
				break;
			case OPCODE_GAME.MsgEquipUpgrade or OPCODE_GAME.OpAdsReward or OPCODE_GAME.OpCheckAdsReset: RefreshEquipCells(); break;
		}
	}
}
