using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A club looks for members.</summary>
public sealed class ClubAdvertRow : ChatRow
{
	protected override void Show(IHaveSendTime message, string text, Vector2 size)
	{
		if (message is not ChatMsg advert)
			return;
		GiftHelper.Write(Node, "contentText", Plain(advert.MessageContent));
		ClubHelper.ShowEmblem(Node, advert.ClubIcon, advert.ClubIconColor, advert.ClubIconBg, advert.ClubIconBgColor);
		if (Node.Find("JoinButton") is not { } join)
			return;
		join.Active = Assets.Exists("UIPrefab/Window/" + WindowID.Win_OtherClubPart);
		join.Get<Button>()!.SetClick(() => Game.Instance.SendExternalMsg(new OtherClubDataMsg { ClubId = advert.ClubId }));
	}
}
