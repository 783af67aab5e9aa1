using Engine;
using Zt4Proto;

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
		Offer("GoogleLoginButton", "TXT_Login_Google", GoogleGameLogin.Available, () => GoogleGameLogin.Instance.Login(proof => LogIn(LoginType.Google, proof)));
		Offer("FacebookLoginButton", "TXT_Login_Facebook", SocialLogin.Offers(AccontType.FaceBook), () => SocialLogin.Login(AccontType.FaceBook, (proof, _) => LogIn(LoginType.Facebook, proof)));
		Offer("GameCenterLoginButton", "TXT_Login_Gamecenter", false, null);
		Offer("QQLoginButton", "TXT_Login_QQ", SocialLogin.Offers(AccontType.Qq), () => SocialLogin.Login(AccontType.Qq, (proof, _) => LogIn(LoginType.QQ, proof)));
		Offer("AppleLoginButton", "TXT_LoginWithApple", false, null);
		Offer("GuestLoginButton", "TXT_Login_Guest", true, () => LogIn(LoginType.Velmora, ""));
		Offer("EnterCodeButton", "TXT_Code_Enter", AccountCode.Available, () => AccountCode.Enter(() => LogIn(LoginType.Velmora, "")));
		WindowHeight.FitToColumn(Node.FindChildRecursive("Window"), "Ways");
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

	/// <param name="proof">of an outside account</param>
	void LogIn(string type, string proof)
	{
		// A service can answer when he has long chosen another way.
		if (Closed)
			return;
		DataCenter.Instance.SetLoginType(type, proof);
		VC_Login.TryAgain();
		CloseWindow();
	}
}
