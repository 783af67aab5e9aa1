using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A ranking of up to a hundred rows. The player's own row stands below it while the one in it is out of sight.</summary>
public sealed class RankingBoard : Component
{
	uint mine;
	int place;

	public IReadOnlyList<RankingEntry> Entries { get; private set; } = [];

	public bool IsMine(RankingEntry entry) => entry.Id == mine && mine != 0;

	/// <param name="own">absent for who has no place, as a player without a club</param>
	/// <param name="ownRank">counts when he is not in the list; 0 when nobody knows it</param>
	public void Fill(IReadOnlyList<RankingEntry> entries, RankingEntry? own, int ownRank)
	{
		(Entries, mine) = (entries, own?.Id ?? 0);
		place = own == null ? -1 : entries.ToList().FindIndex(IsMine);
		var row = Node.Get<RankingRow>("OwnRow")!;
		ExtendList(row.Node, own == null);
		if (own != null)
			row.Show(place >= 0 ? place + 1 : ownRank, own, mine: true);
		var list = Node.GetBelow<ScrollRectEx>()!;
		list.FillCells(entries.Count);
		list.Get<ScrollRect>()!.NormalizedPosition = new(0, 1);
	}

	protected override void OnLateUpdate()
	{
		if (place < 0 || Node.GetBelow<ScrollRectEx>() is not { } list || Node.FindChildRecursive("OwnRow") is not { Rect: { } own })
			return;
		// What counts is the part of the list that is always there, or the two would take turns.
		var always = list.Node.Rect!.Height - (own.Node.Active ? 0 : own.Height);
		ExtendList(own.Node, list.Shows(place, always));
	}

	/// <summary>Without a row of the player's own below it the list takes its place.</summary>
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
