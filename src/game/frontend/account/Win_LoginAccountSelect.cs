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
			() => GoogleGameLogin.Instance.Login(proof => LogIn(LoginType.Google, proof)));
		SetUpButton("FacebookLoginButton", "TXT_Login_Facebook", SocialLogin.Offers(AccontType.FaceBook),
			() => SocialLogin.Login(AccontType.FaceBook, (proof, _) => LogIn(LoginType.Facebook, proof)));
		SetUpButton("GameCenterLoginButton", "TXT_Login_Gamecenter", false, null);
		SetUpButton("QQLoginButton", "TXT_Login_QQ", SocialLogin.Offers(AccontType.Qq),
			() => SocialLogin.Login(AccontType.Qq, (proof, _) => LogIn(LoginType.QQ, proof)));
		SetUpButton("AppleLoginButton", "TXT_LoginWithApple", false, null);
		SetUpButton("GuestLoginButton", "TXT_Login_Guest", true, () => LogIn(LoginType.Velmora, ""));
		SetUpButton("EnterCodeButton", "TXT_Code_Enter", AccountCode.Available, () => AccountCode.Enter(() => LogIn(LoginType.Velmora, "")));
		WindowHeight.FitToColumn(Node.FindChildRecursive("Window"), "Ways");
	}

	void SetUpButton(string name, string textId, bool shown, Action? choice)
	{
		if (Node.Get<Button>(name) is not { } button)
			return;
		button.Node.Active = shown;
		button.Label!.Value = TextManager.Instance[textId];
		if (choice != null)
			button.SetClick(choice);
	}

	/// <param name="proof">The token from the login service, or an empty string for an account of the game itself</param>
	void LogIn(string type, string proof)
	{
		// Ignore the login service's response if the player has chosen another login method in the meantime.
		if (Closed)
			return;
		DataCenter.Instance.SetLoginType(type, proof);
		VC_Login.Retry();
		CloseWindow();
	}
}
