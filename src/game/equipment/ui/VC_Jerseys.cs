/*
 * Builds one scrolling list from a heading and a grid for jerseys, followed by the same for
 * shorts. Init has to run first, since it fills the blocks and starts listening to the scroll
 * view. After that, scrolling reports the current part through onPartChanged, and MoveToPart
 * scrolls to a part. Positions run from 1 at the top down to 0.
 */
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lists all jerseys and all shorts, including those that the player doesn't own.</summary>
public sealed class VC_Jerseys : Component
{
	const string
		HeadingTemplate = "UIPrefab/ViewComponet/Equipment/JerseyPartPrefab",
		CellTemplate = "UIPrefab/ViewComponet/Equipment/VC_Jersey";

	const float FullScrollTime = 1.6f;

	/// <summary>
	/// Order matters: index 0 is the jersey heading, 1 the jerseys, 2 the shorts heading and 3 the
	/// shorts. The shortsPos property reads index 2.
	/// </summary>
	readonly List<LayoutDesc> layoutDescList = [];
	Action<Part>? onPartChanged;
	Tween? scrollTween;

	/// <summary>The scroll position at which the wardrobe's list shows the shorts.</summary>
	public float shortsPos => layoutDescList.Count > 2 ? layoutDescList[2].pos : 0;

	ScrollRectEx1 List => Get<ScrollRectEx1>()!;

	ScrollRect Scroll => Get<ScrollRect>()!;

	public void Init()
	{
		var width = Node.Rect!.Width;
		var (title, cell) = (ResourceManager.Instance.Load<Node>(HeadingTemplate)!, ResourceManager.Instance.Load<Node>(CellTemplate)!);
		layoutDescList.Clear();
		foreach (var part in (ReadOnlySpan<Part>)[Part.Jersey, Part.Shorts])
		{
			layoutDescList.Add(new() { Prefab = title, Ids = [(uint)part], ConstraintCount = 1, CellSize = new(width, title.Rect!.Height) });
			layoutDescList.Add(new()
			{
				Prefab = cell,
				Ids = EquipManager.Instance.GetJerseyIdsWithPart(part),
				ConstraintCount = VC_Equips.Columns,
				CellSize = VC_Equips.CellSizeIn(width, cell),
				Spacing = VC_Equips.Gap,
			});
		}
		List.FillCells(layoutDescList);
		Scroll.Changed += OnScrollChanged;
	}

	public void SetUpdateLineAction(Action<Part> onPartChanged) => this.onPartChanged = onPartChanged;

	/// <summary>
	/// The margin makes a stop at the shorts heading, or just above it, count as shorts: with
	/// shortsPos at 0.4, 0.405 is still shorts and 0.42 is jerseys.
	/// </summary>
	void OnScrollChanged(Vector2 position) => onPartChanged?.Invoke(position.Y > shortsPos + 0.01f ? Part.Jersey : Part.Shorts);

	public void MoveToPart(Part part)
	{
		var (from, to) = (Scroll.NormalizedPosition.Y, part == Part.Jersey ? 1 : shortsPos);
		// Stops the previous movement, as two tweens would both write the scroll position.
		scrollTween?.Kill();
		// The time grows with the distance: from 1 to 0.25 takes 0.75 × 1.6 = 1.2 seconds.
		scrollTween = Tween.Value(from, to, FullScrollTime * MathF.Abs(to - from), y => Scroll.NormalizedPosition = new(0, y), Node);
	}

	public void RefreshCells() => List.RefreshCells();

	public void ReciveMessage(IMessage message)
	{
		if (layoutDescList.Count > 0 && message.OpCode() == OPCODE_GAME.MsgJerseyChanged)
			RefreshCells();
	}
}
