using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Looks for members: posts an advert in the world's chat. For those whom the server lets advertise.</summary>
public sealed class VC_ClubThirdItem1 : Component, IScrollRectExCallBack1
{
	/// <summary>Seconds for which an advert is fresh: until then the key only leads to it.</summary>
	const long Fresh = 600;

	static long posted;

	static DataCenter Data => DataCenter.Instance;

	public static bool IsAllowed => Data.Login.myPlayerProperty is ClubJobPos.Cdr or ClubJobPos.ViceCdr && Data.Login.myClubDataMsg?.Club is { JoinSwitch: not JoinSwitch.JoinOff };

	public Node transform => Node;

	[NoCopy]
	public Node? prefab { get; set; }

	public int GetCellIndex() => 0;

	public void ScrollCellIndex(int idx, object?[] paras) => this.SetButton("InviteButton", null, Invite);

	static void Invite()
	{
		if (!IsAllowed || Data.Login.myClubDataMsg?.Club is not { } club)
			return;
		if (TimeHelper.utcNow - posted < Fresh)
		{
			Win_Chat.Open(ChatType.World);
			return;
		}
		posted = TimeHelper.utcNow;
		Win_Chat.Recruit(club);
	}

	public void OnPoolDispose()
	{
	}

	public void ReceiveMsg(IMessage message)
	{
	}
}
