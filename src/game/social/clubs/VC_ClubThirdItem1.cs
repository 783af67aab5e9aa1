using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A button that posts an advertisement for the club in the world chat.</summary>
public sealed class VC_ClubThirdItem1 : Component, IScrollRectExCallBack1
{
	/// <summary>The minimum time between two chat messages that advertise the same club, in seconds.</summary>
	const long AdvertInterval = 600;

	static ClubRecord? Club => DataCenter.Instance.Login.myClubDataMsg?.Club;

	public static bool IsAllowed => Club is { JoinSwitch: not JoinSwitch.JoinOff };

	public Node transform => Node;

	[NoCopy]
	public Node? prefab { get; set; }

	public int GetCellIndex() => 0;

	public void ScrollCellIndex(int idx, object?[] paras) => this.SetButton("InviteButton", null, Invite);

	static void Invite()
	{
		if (!IsAllowed || Club is not { } club)
			return;
		var hasAdvertised = ChatManager.Instance.GetAllMsg(ChatType.World)
			.Any(m => m is ChatMsg advert && advert.ClubId == club.ClubId && TimeHelper.utcNow - advert.SendTime < AdvertInterval);
		if (hasAdvertised)
			Win_Chat.Open(ChatType.World);
		else
			Win_Chat.ChatViewForClubRecruit(club);
	}

	public void OnPoolDispose()
	{
	}

	public void ReceiveMsg(IMessage message)
	{
	}
}
