using Engine;

namespace ZT4.Client;

/// <summary>Fills a list with the members of a club.</summary>
static class MemberList
{
	const string RowFolder = "UIPrefab/ViewComponet/Club/";

	/// <summary>Fills the list of club members.</summary>
	/// <param name="club">A MyClubDataMsg for the player's own club, or an OtherClubDataMsg for another club</param>
	/// <param name="showsAdvertButton">Whether to add a button that advertises the club to new members</param>
	public static void Fill(ScrollRectEx1 list, object club, int memberCount, bool showsAdvertButton)
	{
		List<LayoutDesc> blocks = [Block("VC_ClubSecondItem1", memberCount)];
		if (showsAdvertButton)
			blocks.Add(Block("VC_ClubThirdItem1", 1));
		list.FillCells(blocks);

		LayoutDesc Block(string name, int count)
		{
			var template = ResourceManager.Instance.Load<Node>(RowFolder + name)!;
			return new()
			{
				Prefab = template,
				Ids = [.. Enumerable.Range(0, count).Select(static i => (uint)i)],
				ConstraintCount = 1,
				CellSize = new(list.Node.Rect!.Width, template.Rect!.Height),
				Spacing = new(0, 6),
				paras = [club],
			};
		}
	}
}
