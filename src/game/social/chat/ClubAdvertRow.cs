using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A chat message from a club that is looking for members.</summary>
public sealed class ClubAdvertRow : ChatRow
{
	protected override void Show(IHaveSendTime message, string text, Vector2 size)
	{
		if (message is not ChatMsg advert)
			return;
		var isOwnAdvert = advert.UserId == DataCenter.Instance.MyId;
		HeadSculptureUtility.UpdateHeadSculpture(Node.Get<RawImage>("headimage")!, advert.HeadIcon, advert.UserId, advert.Appearances);
		this.ReplaceText("Name", isOwnAdvert ? TextManager.Instance[Texts.ChatAuthorYou] : advert.Name);
		// Create the text of the club's advert on the client, so that all players see it in their own language.
		this.ReplaceText("contentText", EscapeMarkup(TextManager.Instance.Fill(Texts.ClubLooksForMembers, advert.ClubName)));
		ClubHelper.ShowEmblem(Node, advert.ClubIcon, advert.ClubIconColor, advert.ClubIconBg, advert.ClubIconBgColor);
		var (head, join) = (Node.Get<Button>("Head")!, Node.Get<Button>("JoinButton")!);
		head.Interactable = join.Node.Active = !isOwnAdvert;
		head.SetClick(() => Game.Instance.SendExternalMsg(new PlayerDetailedInfoMsg { UserId = advert.UserId }));
		join.SetClick(() =>
		{
			if (DataCenter.Instance.UnlockedMaxStaNum < ClubHelper.RequiredStadium)
				ClubHelper.ShowUnlockHint();
			else
				ClubHelper.Open(advert.ClubId);
		});
	}
}
