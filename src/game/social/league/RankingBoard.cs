using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A ranking with up to 100 rows. If the player's own row isn't visible, a copy of it is shown below the list.</summary>
public sealed class RankingBoard : Component
{
	uint ownId;
	int ownIndex;

	public IReadOnlyList<RankingEntry> Entries { get; private set; } = [];

	public bool IsMine(RankingEntry entry) => entry.Id == ownId && ownId != 0;

	/// <summary>Fills the ranking.</summary>
	/// <param name="own">The player's own entry, or null if they can't be ranked, for example because they have no club</param>
	/// <param name="ownRank">The player's rank if it's too low for the list, or 0 if it's unknown</param>
	public void Fill(IReadOnlyList<RankingEntry> entries, RankingEntry? own, int ownRank)
	{
		(Entries, ownId) = (entries, own?.Id ?? 0);
		ownIndex = own == null ? -1 : entries.ToList().FindIndex(IsMine);
		var row = Node.Get<RankingRow>("OwnRow")!;
		ExtendList(row.Node, own == null);
		if (own != null)
			row.Show(ownIndex >= 0 ? ownIndex + 1 : ownRank, own, mine: true);
		var list = Node.GetBelow<ScrollRectEx>()!;
		list.FillCells(entries.Count);
		list.Get<ScrollRect>()!.NormalizedPosition = new(0, 1);
	}

	protected override void OnLateUpdate()
	{
		if (ownIndex < 0 || Node.GetBelow<ScrollRectEx>() is not { } list || Node.FindChildRecursive("OwnRow") is not { Rect: { } own })
			return;
		// Only check the area that the copy of the player's row never covers. Otherwise, the copy would flicker.
		var always = list.Node.Rect!.Height - (own.Node.Active ? 0 : own.Height);
		ExtendList(own.Node, list.Shows(ownIndex, always));
	}

	/// <summary>Shows or hides the copy of the player's row below the list, and adjusts the list's height.</summary>
	void ExtendList(Node ownRow, bool reaches)
	{
		if (ownRow.Active != reaches)
			return;
		ownRow.Active = !reaches;
		var (list, more) = (Node.FindChildRecursive("List")!.Rect!, reaches ? ownRow.Rect!.Height : -ownRow.Rect!.Height);
		list.SizeDelta += new Vector2(0, more);
		list.AnchoredPosition -= new Vector2(0, more / 2);
	}
}
