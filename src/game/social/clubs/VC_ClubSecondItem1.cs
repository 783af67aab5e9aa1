/*
 * Fills one row of a club's member list. ScrollCellIndex gets the row's index and the club object
 * that MemberList put into paras, and the type of that object decides whether the row belongs to
 * the player's own club. SetClubMemberInfo then writes the member's details and leaves the online
 * state to ShowLastSeen, which reveals it only for the player's own club.
 */
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A row with a member of a club.</summary>
public sealed class VC_ClubSecondItem1 : Component, IScrollRectExCallBack1
{
	const int Hour = 3600, Day = 86400, LongAbsence = 14 * Day;

	public Node transform => Node;

	[NoCopy]
	public Node? prefab { get; set; }

	public int GetCellIndex() => 0;

	public void ScrollCellIndex(int idx, object?[] paras)
	{
		// The index counts from 0 and the place shown from 1, so index 0 shows Members[0] as place
		// 1. An object of another type leaves the row unchanged.
		switch (paras[0])
		{
			case MyClubDataMsg own: SetClubMemberInfo(own.Members[idx], idx + 1, isOwnClub: true); break;
			case OtherClubDataMsg other: SetClubMemberInfo(other.Members[idx], idx + 1, isOwnClub: false); break;
		}
	}

	void SetClubMemberInfo(ClubMemberRecord member, int place, bool isOwnClub)
	{
		var isOwnRow = member.UserId == DataCenter.Instance.MyId;
		// The player's own row is marked whatever its place. Other rows alternate: place 1 is
		// plain, place 2 uses the other background.
		var background = isOwnRow ? "UI/kit/row-own" : place % 2 == 0 ? "UI/kit/row-alt" : "UI/kit/row-plain";
		Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(background);
		HeadSculptureUtility.UpdateHeadSculpture(Node.Get<RawImage>("PlayerIcon")!, member.HeadIcon, member.UserId, member.Appearances);
		if (!isOwnClub)
			HeadSculpture.Instance?.AddCachePlayer(member.UserId);
		CountryInfo.SetNationImage(Node.Get<Image>("Nation")!, member.Nation);
		this.SetText("Rank", place.ToString(CultureInfo.InvariantCulture));
		this.SetText("PlayerNickName", member.UserName);
		this.SetText("PlayerPosition", TextManager.Instance[member.JobPos switch
		{
			ClubJobPos.Cdr => Texts.President,
			ClubJobPos.ViceCdr => Texts.VicePresident,
			_ => Texts.OrdinaryMember,
		}]);
		this.SetSprite("PositionImage", member.JobPos switch
		{
			ClubJobPos.Cdr => "UI/Club/icon_goldcrown",
			ClubJobPos.ViceCdr => "UI/Club/icon_silvercrown",
			_ => "",
		});
		this.SetText("Score", GetValueHelper.Instance.GetValue(member.ClubLeagueFans));
		this.SetText("FansCount", GetValueHelper.Instance.GetValue(member.CurrentFans));
		ShowLastSeen(member, isOwnClub);
		// The click only requests the details. The page around the list opens the member's window
		// when the PlayerDetailedInfoMsg comes back.
		Get<Button>()!.SetClick(() => Game.Instance.SendExternalMsg(new PlayerDetailedInfoMsg { UserId = member.UserId }));
	}

	/// <summary>Shows when a club member was last online. Only members of the player's own club show it.</summary>
	void ShowLastSeen(ClubMemberRecord member, bool isOwnClub)
	{
		var secondsAway = TimeHelper.utcNow - member.LogoutTime;
		var text = Node.Get<Text>("LoginTimeInfoText")!;
		// The order of the tests matters, because each limit relies on the earlier ones having
		// failed. 3,599 seconds is within an hour, 3,600 is 1 hour ago, 86,400 is 1 day ago, and
		// 1,209,600 (14 days) is long ago. An online member is caught first, so their last logout
		// time doesn't count.
		text.Value = !isOwnClub ? ""
			: member.IsOnline ? TextManager.Instance[Texts.MemberOnline]
			: secondsAway < Hour ? TextManager.Instance[Texts.SeenWithinAnHour]
			: secondsAway < Day ? TextManager.Instance.Fill(Texts.SeenHoursAgo, secondsAway / Hour)
			: secondsAway < LongAbsence ? TextManager.Instance.Fill(Texts.SeenDaysAgo, secondsAway / Day)
			: TextManager.Instance[Texts.SeenLongAgo];
		text.Colour = Styles.Colour(member.IsOnline ? "mint" : secondsAway < LongAbsence ? "muted" : "steel");
		var dot = Node.Get<Image>("OnlineDot")!;
		(dot.Node.Active, dot.Colour) = (isOwnClub, Styles.Colour(member.IsOnline ? "lime" : "steel"));
	}

	public void OnPoolDispose()
	{
	}

	public void ReceiveMsg(IMessage message)
	{
	}
}
