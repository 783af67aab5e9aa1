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
		// Each reads it in his own language.
		this.Write("contentText", Plain(TextManager.Instance.Fill("TXT_00429", advert.ClubName)));
		ClubHelper.ShowEmblem(Node, advert.ClubIcon, advert.ClubIconColor, advert.ClubIconBg, advert.ClubIconBgColor);
		Node.Get<Button>("JoinButton")?.SetClick(() =>
		{
			if (DataCenter.Instance.UnlockedMaxStaNum < ClubHelper.FromStadium)
				ClubHelper.TellOfClubs();
			else
				ClubHelper.Open(advert.ClubId);
		});
	}
}
