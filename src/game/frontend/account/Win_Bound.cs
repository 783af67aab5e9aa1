using Zt4Proto;

namespace ZT4.Client;

/// <summary>Binds the account to the social network or to the games service.</summary>
public sealed class Win_Bound : UIWindowBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		var bound = DataCenter.Instance.MyPlayerMsg?.BasicData.FacebookId is > 0;
		this.SetButton("FacebookBtn", TextManager.Instance[bound ? "TXT_00469" : "TXT_00261"], BindSocial)!.Interactable = !bound;
		this.SetButton("GoogleBtn", null, BindGames);
		this.SetButton("CloseBtn", null, CloseWindow);
	}

	void BindSocial()
	{
		CloseWindow();
		SocialLogin.Login(id => SocialLogin.RequestName(name => Game.Instance.SendExternalMsg(new BindFacebookMsg { Id = id, Name = name })));
	}

	void BindGames()
	{
		CloseWindow();
		GoogleGameLogin.Instance.Login(static () =>
		{
			if (DataCenter.Instance.thirdLoginId is { Length: > 0 } id)
				Game.Instance.SendExternalMsg(new BindGooglegameMsg { GooglegameId = id });
		});
	}
}
