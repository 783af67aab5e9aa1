using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player choose a login method.</summary>
public sealed class Win_LoginAccountSelect : UIWindowBase
{
	public override bool EscKeyBack => false;

	public override bool EnabledBlock => false;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Node.Get<Text>("TitleText")!.Value = TextManager.Instance["TXT_Login_Title"];
		Node.Get<Text>("GuestTipText")!.Value = TextManager.Instance["TXT_Guest_Account_Hint"];
		SetUpButton("GoogleLoginButton", "TXT_Login_Google", GoogleGameLogin.Available,
			() => GoogleGameLogin.Instance.Login(token => LogIn(LoginType.Google, token)));
		SetUpButton("FacebookLoginButton", "TXT_Login_Facebook", SocialLogin.Offers(AccontType.FaceBook),
			() => SocialLogin.Login(AccontType.FaceBook, (token, _) => LogIn(LoginType.Facebook, token)));
		SetUpButton("GameCenterLoginButton", "TXT_Login_Gamecenter", false, null);
		SetUpButton("QQLoginButton", "TXT_Login_QQ", SocialLogin.Offers(AccontType.Qq),
			() => SocialLogin.Login(AccontType.Qq, (token, _) => LogIn(LoginType.QQ, token)));
		SetUpButton("AppleLoginButton", "TXT_LoginWithApple", false, null);
		SetUpButton("GuestLoginButton", "TXT_Login_Guest", true, () => LogIn(LoginType.Velmora, ""));
		SetUpButton("EnterCodeButton", "TXT_Code_Enter", AccountCode.Available, () => AccountCode.Enter(() => LogIn(LoginType.Velmora, "")));
		WindowHeight.FitToColumn(Node.FindChildRecursive("Window"), "Ways");
	}

	void SetUpButton(string name, string textId, bool shown, Action? onClick)
	{
		if (Node.Get<Button>(name) is not { } button)
			return;
		button.Node.Active = shown;
		button.Label!.Value = TextManager.Instance[textId];
		if (onClick != null)
			button.SetClick(onClick);
	}

	/// <param name="token">The token from the login service, or an empty string for an account of the game itself</param>
	void LogIn(string type, string token)
	{
		// Ignore the login service's response if the player has chosen another login method in the meantime.
		if (Closed)
			return;
		DataCenter.Instance.SetLoginType(type, token);
		VC_Login.Retry();
		CloseWindow();
	}
}
