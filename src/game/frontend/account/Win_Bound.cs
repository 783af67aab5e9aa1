/*
 * Offers to link the account to a social network or a games service. SetUpButton derives both
 * buttons from the binding state. A click closes this window first, then either opens
 * Win_SecureAccount, which starts its login at once, or starts the Google login and sends its
 * token to the server.
 */
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player link their account to a social network or a games service.</summary>
public sealed class Win_Bound : UIWindowBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		SetUpButton("FacebookBtn", AccontType.FaceBook, Texts.LinkSocialNetwork, () =>
		{
			CloseWindow();
			Win_SecureAccount.Open(startsLogin: true);
		});
		SetUpButton("GoogleBtn", AccontType.Google, Texts.LinkGamesService, BindGamesService);
		this.SetButton("CloseBtn", null, CloseWindow);
	}

	void SetUpButton(string name, AccontType kind, string textId, Action onClick)
	{
		var isBound = DataCenter.Instance.Login.IsBind(kind);
		// A linked service stays visible but can't be clicked.
		if (this.SetButton(name, TextManager.Instance[isBound ? Texts.AlreadyLinked : textId], onClick) is { } button)
			(button.Interactable, button.Node.Active) = (!isBound, isBound || SocialLogin.Offers(kind));
	}

	void BindGamesService()
	{
		CloseWindow();
		GoogleGameLogin.Instance.Login(static token => Game.Instance.SendExternalMsg(new BindGooglegameMsg { GooglegameId = token }));
	}
}
