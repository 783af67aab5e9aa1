using Engine;

namespace ZT4.Client;

/// <summary>Lets a player who is not logged in choose how to go on. Ways without a service behind them here are not offered.</summary>
public sealed class Win_LoginAccountSelect : UIWindowBase
{
	public override bool EscKeyBack => false;

	public override bool EnabledBlock => false;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Node.Get<Text>("TitleText")!.Value = TextManager.Instance["TXT_Login_Title"];
		Node.Get<Text>("GuestTipText")!.Value = TextManager.Instance["TXT_Guest_Account_Hint"];
		Offer("GoogleLoginButton", "TXT_Login_Google", GoogleGameLogin.Available, () => GoogleGameLogin.Instance.Login(gotoLogin));
		Offer("FacebookLoginButton", "TXT_Login_Facebook", SocialLogin.Available, () => SocialLogin.Login(id =>
		{
			(DataCenter.Instance.loginType, DataCenter.Instance.thirdLoginId) = (LoginType.Facebook, id);
			gotoLogin();
		}));
		Offer("GameCenterLoginButton", "TXT_Login_Gamecenter", false, null);
		Offer("QQLoginButton", "TXT_Login_QQ", false, null);
		Offer("AppleLoginButton", "TXT_LoginWithApple", false, null);
		Offer("GuestLoginButton", "TXT_Login_Guest", true, gotoLogin);
		Offer("EnterCodeButton", "TXT_Code_Enter", true, () => AccountCode.Enter(() =>
		{
			DataCenter.Instance.loginType = LoginType.Velmora;
			gotoLogin();
		}));
		Snug.Wrap(Node.Find("Window"), "Ways");
	}

	void Offer(string name, string textId, bool shown, Action? choice)
	{
		if (Node.Get<Button>(name) is not { } button)
			return;
		button.Node.Active = shown;
		button.Label!.Value = TextManager.Instance[textId];
		if (choice != null)
			button.SetClick(choice);
	}

	void gotoLogin()
	{
		ViewManager.Instance.DestroyViewComponet<VC_Login>();
		ViewManager.Instance.AddVCInCurrentView<VC_Login>(null, true);
		CloseWindow();
	}
}
