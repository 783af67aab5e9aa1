using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The card of a club that takes members; a press on it opens the club's page.</summary>
public sealed class VC_ClubItem : Component
{
	public uint ClubId { get; private set; }

	/// <param name="golden">its key is the main one of the page</param>
	public void SetClubInfo(ClubRecord club, bool golden)
	{
		ClubId = club.ClubId;
		ClubHelper.ShowEmblem(Node, club);
		Node.Get<Image>("Glow")!.Colour = ClubHelper.HexToColor(club.Flag2Color);
		CountryInfo.SetNationImage(Node.Get<Image>("Nation")!, club.Nation);
		this.SetText("ClubName", club.ClubName);
		this.SetText("Describe", $"“{ChatRow.EscapeMarkup(club.NoticeBoard)}”", club.NoticeBoard.Length > 0);
		this.SetText("MemberValue", string.Create(CultureInfo.InvariantCulture, $"{club.MemberCount} / {DataCenter.Instance.Login.clubConfigMsg?.MaxClubMemberCount ?? club.MemberMaxCount}"));
		this.SetText("FansNeedText", GetValueHelper.Instance.GetValue(club.JoinCondition));
		ShowFans();
		Node.GetBelow<JoinKeys>()!.Show(club, golden: golden);
		Get<Button>()!.SetClick(() => ClubHelper.Open(club.ClubId));
	}

	/// <summary>The server is asked once; until it has answered there are none.</summary>
	public void ShowFans() => this.SetText("TotalFansValue", GetValueHelper.Instance.GetValue((int)(DataCenter.Instance.Login.GetClubSimpleInfo(ClubId)?.TotalFans ?? 0)));
}
