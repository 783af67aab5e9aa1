/*
 * Draws one place of a ranking in two roles. As a list cell, it gets an index through
 * ScrollCellIndex and looks up its entry in the RankingBoard above it. As the board's separate own
 * row, it gets rank and entry directly from RankingBoard.Fill. Both paths end in Show, and a click
 * then requests the player's details or opens the club.
 */
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A row with a player or a club in a ranking.</summary>
public sealed class RankingRow : Component, IScrollRectExCallBack
{
	/// <summary>
	/// Stays -1 in the board's own row, which is filled through Show without an index.
	/// </summary>
	int index = -1;

	public Node transform => Node;

	public int GetCellIndex() => index;

	public void ScrollCellIndex(int idx)
	{
		index = idx;
		// Indices start at 0 and ranks at 1, so index 0 is shown as rank 1.
		if (Node.GetAbove<RankingBoard>() is { } board)
			Show(idx + 1, board.Entries[idx], board.IsMine(board.Entries[idx]));
	}

	public void OnPoolDispose()
	{
	}

	public void Show(int rank, RankingEntry entry, bool isOwnRow)
	{
		VC_LeaguePlayerItem.ShowPlace(Node, rank);
		var background = isOwnRow ? "UI/Leaderboard/star_block_OwnReward" : rank % 2 == 0 ? "UI/kit/row-alt" : "UI/kit/row-plain";
		Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(background);
		// Show the local player's current name and country, because the ranking may still contain old ones.
		var me = isOwnRow && !entry.IsClub ? DataCenter.Instance.MyPlayerMsg?.BasicData : null;
		this.ReplaceText("PlayerName", me?.Nickname ?? entry.Name);
		this.ReplaceText("InteGralNum", GetValueHelper.Instance.GetValue((int)entry.Score));
		CountryInfo.SetNationImage(Node.Get<Image>("Nation")!, me?.Nation ?? entry.Nation);

		// Show the club's emblem instead of a portrait if this is a ranking of clubs.
		var emblem = Node;
		// Rows without a portrait node draw the emblem on the row itself and skip the frame and
		// league icon.
		if (Node.TryFind("Portrait") is { } portrait)
		{
			emblem = Node.FindChildRecursive(entry.IsClub ? "Crest" : "Club")!;
			portrait.Active = !entry.IsClub;
			this.SetShown("Crest", entry.IsClub);
			this.SetShown("Club", !entry.IsClub);
			if (!entry.IsClub)
				HeadSculptureUtility.UpdateHeadSculpture(Node.Get<RawImage>("HeadSclpture")!, entry.HeadIcon, entry.Id, entry.Looks);
			GiftHelper.Show(Node, "Frame", isOwnRow ? "UI/kit/frame-gold" : "UI/kit/frame-blue");
			GiftHelper.Show(Node, "LeagueIcon", entry.League is { } league ? DataCenter.Instance.Login.GetLeagueIconPath(league) : null);
		}
		if (Node.TryFind("Bar")?.Get<Image>() is { } bar && Node.GetAbove<RankingBoard>() is { } board)
		{
			// The bar is relative to the highest score in the ranking: 50 points against a best of
			// 200 fill 0.25. The minimum of 1 prevents a division by zero when nobody has scored
			// yet.
			bar.FillAmount = (float)entry.Score / Math.Max(1, board.Entries.Max(static e => e.Score));
			bar.Sprite = ResourceManager.Instance.Load<Sprite>(isOwnRow ? "UI/kit/fill-gold-big" : "UI/kit/fill-blue-big");
		}
		ClubHelper.ShowEmblem(emblem, entry.Club?.Flag1, entry.Club?.Flag1Color, entry.Club?.Flag2, entry.Club?.Flag2Color);
		this.ReplaceText("ClubName", entry.IsClub
			? $"{entry.Club!.MemberCount}/{entry.Club.MemberMaxCount}"
			: entry.Club?.ClubName ?? TextManager.Instance[Texts.NoClub]);
		Get<Button>()?.SetClick(() => Open(entry));
	}

	static void Open(RankingEntry entry)
	{
		if (!entry.IsClub)
			Game.Instance.SendExternalMsg(new PlayerDetailedInfoMsg { UserId = entry.Id });
		else
			ClubHelper.Open(entry.Id);
	}
}
