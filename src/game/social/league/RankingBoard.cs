using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A ranking of players or clubs, which always shows the player's own place.</summary>
public sealed class RankingBoard : Component
{
	uint ownId;
	int ownIndex;

	public IReadOnlyList<RankingEntry> Entries { get; private set; } = [];

	public bool IsMine(RankingEntry entry) => entry.Id == ownId && ownId != 0;

	/// <summary>Fills the ranking of players or clubs.</summary>
	/// <param name="ownEntry">The entry of the player or their club, or null if they can't be ranked</param>
	/// <param name="ownRank">The rank to show if the ranking doesn't contain this entry, or 0 if the rank is unknown</param>
	public void Fill(IReadOnlyList<RankingEntry> entries, RankingEntry? ownEntry, int ownRank)
	{
		(Entries, ownId) = (entries, ownEntry?.Id ?? 0);
		ownIndex = ownEntry == null ? -1 : entries.ToList().FindIndex(IsMine);
		var row = Node.Get<RankingRow>("OwnRow")!;
		SetOwnRowHidden(row.Node, ownEntry == null);
		if (ownEntry != null)
			row.Show(ownIndex >= 0 ? ownIndex + 1 : ownRank, ownEntry, isOwnRow: true);
		var list = Node.GetBelow<ScrollRectEx>()!;
		list.FillCells(entries.Count);
		list.Get<ScrollRect>()!.NormalizedPosition = new(0, 1);
	}

	protected override void OnLateUpdate()
	{
		if (ownIndex < 0 || Node.GetBelow<ScrollRectEx>() is not { } list || Node.FindChildRecursive("OwnRow") is not { Rect: { } ownRow })
			return;
		// While the player's own row isn't visible, a copy of it appears below the ranking, which makes the ranking shorter. Always check
		// whether the row would be visible in the shorter ranking, so that the result doesn't depend on the copy.
		var heightWithOwnRow = list.Node.Rect!.Height - (ownRow.Node.Active ? 0 : ownRow.Height);
		SetOwnRowHidden(ownRow.Node, list.IsFullyVisible(ownIndex, heightWithOwnRow));
	}

	/// <summary>Shows a copy of the player's row below the ranking while the original isn't visible.</summary>
	void SetOwnRowHidden(Node ownRow, bool hidden)
	{
		if (ownRow.Active != hidden)
			return;
		ownRow.Active = !hidden;
		var (list, heightChange) = (Node.FindChildRecursive("List")!.Rect!, hidden ? ownRow.Rect!.Height : -ownRow.Rect!.Height);
		list.SizeDelta += new Vector2(0, heightChange);
		list.AnchoredPosition -= new Vector2(0, heightChange / 2);
	}
}
