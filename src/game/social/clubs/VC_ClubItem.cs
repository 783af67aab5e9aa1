using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A club in the list of clubs that the player can join.</summary>
public sealed class VC_ClubItem : Component
{
	public uint ClubId { get; private set; }

	/// <summary>Shows a club that the player can join.</summary>
	/// <param name="highlighted">Whether to highlight the button that joins the club</param>
	public void SetClubInfo(ClubRecord club, bool highlighted)
	{
		ClubId = club.ClubId;
		ClubHelper.ShowEmblem(Node, club);
		Node.Get<Image>("Glow")!.Colour = ClubHelper.HexToColor(club.Flag2Color);
		CountryInfo.SetNationImage(Node.Get<Image>("Nation")!, club.Nation);
		this.SetText("ClubName", club.ClubName);
		this.SetText("Describe", $"“{ChatRow.EscapeMarkup(club.NoticeBoard)}”", club.NoticeBoard.Length > 0);
		this.SetText("MemberValue", string.Create(CultureInfo.InvariantCulture,
			$"{club.MemberCount} / {DataCenter.Instance.Login.clubConfigMsg?.MaxClubMemberCount ?? club.MemberMaxCount}"));
		this.SetText("FansNeedText", GetValueHelper.Instance.GetValue(club.JoinCondition));
		ShowFans();
		Node.GetBelow<JoinClubButtons>()!.Show(club, highlighted: highlighted);
		Get<Button>()!.SetClick(() => ClubHelper.Open(club.ClubId));
	}

	/// <summary>Shows how many fans the club has, or 0 until the server has sent the number.</summary>
	public void ShowFans() =>
		this.SetText("TotalFansValue", GetValueHelper.Instance.GetValue((int)(DataCenter.Instance.Login.GetClubSimpleInfo(ClubId)?.TotalFans ?? 0)));
}
