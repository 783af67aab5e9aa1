/*
 * Links the account to external login services, switches accounts, opens the transfer code windows
 * and logs out. Linking and switching share one path: a click handler stores the service in
 * selectType, SignIn stores the purpose in actionType and starts the login, and OnGetThirdId reads
 * both to send the matching message. The server's answers come back through ReciveMessage, which
 * reports the result or, for new binding data, updates the buttons after a short wait.
 */
using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player link their account to other services, switch to another account or log out.</summary>
public sealed class Win_AccManager : UIWindowBase
{
	/// <summary>
	/// The service chosen last. Set it before calling SignIn, because it is read again when the
	/// token arrives and when a failed link is reported.
	/// </summary>
	AccontType selectType;
	/// <summary>
	/// Either "bind" or "switch". It decides which message OnGetThirdId sends once the login has
	/// returned a token.
	/// </summary>
	string? actionType;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		SetUpBindButton("QQBindButton", AccontType.Qq);
		SetUpBindButton("GoogleBindButton", AccontType.Google);
		SetUpBindButton("GameCenterBindButton", AccontType.GameCenter);
		SetUpBindButton("FacebookBindButton", AccontType.FaceBook);
		SetUpBindButton("AppleBindButton", AccontType.Apple);
		this.SetButton("SwitchAccWithQQButton", null, () => OnSwitchAccountButtonClicked(AccontType.Qq));
		Node.SetShown("SwitchAccWithQQButton", SocialLogin.Offers(AccontType.Qq));
		this.SetButton("ShowCodeButton", null, AccountCode.Show);
		this.SetButton("EnterCodeButton", null, static () => AccountCode.Enter());
		foreach (var name in (ReadOnlySpan<string>)["ShowCodeButton", "EnterCodeButton"])
			this.SetShown(name, AccountCode.Available);
		this.SetButton("LogoutButton", null, AskToLogOut);
		this.SetButton("CloseButton", null, CloseWindow);
		UpdateButtons();
	}

	void SetUpBindButton(string name, AccontType kind)
	{
		// Each button starts hidden. UpdateButtons can show those for Google, Facebook and QQ,
		// while the Game Center and Apple buttons stay hidden.
		if (this.SetButton(name, null, () => OnBindButtonClicked(kind)) is { } button)
			button.Node.Active = false;
	}

	/// <summary>Shows the login services that are available.</summary>
	void UpdateButtons()
	{
		UpdateButton("GoogleBindButton", AccontType.Google, GoogleGameLogin.Available);
		UpdateButton("FacebookBindButton", AccontType.FaceBook, SocialLogin.Offers(AccontType.FaceBook));
		UpdateButton("QQBindButton", AccontType.Qq, SocialLogin.Offers(AccontType.Qq));
		WindowHeight.FitToColumn(Node.FindChildRecursive("Window"), "Ways");
	}

	void UpdateButton(string name, AccontType kind, bool available)
	{
		if (Node.Get<Button>(name) is not { } button)
			return;
		var isBound = DataCenter.Instance.Login.IsBind(kind);
		// A linked service stays visible even where its login isn't available, but its button is
		// grey and can't be clicked. A service that is neither linked nor available is hidden.
		button.Node.Active = available || isBound;
		button.Label!.Value = isBound ? BoundText(kind) : TextManager.Instance.Fill("TXT_Account_ConnectTo", GetChannelName(kind));
		button.Interactable = !isBound;
		button.Get<GrayImage>()?.SetGrayEnable(isBound);
	}

	static string BoundText(AccontType kind) => kind switch
	{
		AccontType.Google => TextManager.Instance[Texts.AccountAlreadyLinked],
		AccontType.FaceBook => TextManager.Instance[Texts.SocialNetworkAlreadyLinked],
		AccontType.GameCenter => TextManager.Instance["TXT_Has_Bind_GC"],
		AccontType.Qq => TextManager.Instance.Fill("TXT_Has_Bind_QQ", GetChannelName(kind)),
		AccontType.Apple => TextManager.Instance["TXT_Has_Bind_Apple"],
		_ => "",
	};

	public static string GetChannelName(AccontType kind) => kind switch
	{
		AccontType.Google => TextManager.Instance["TXT_AccountType_GooglePlay"],
		AccontType.FaceBook => TextManager.Instance["TXT_AccountType_Facebook"],
		AccontType.GameCenter => TextManager.Instance["TXT_AccountType_GameCenter"],
		AccontType.Qq => TextManager.Instance["TXT_AccountType_QQ"],
		AccontType.Apple => "Apple",
		_ => "",
	};

	public void OnBindButtonClicked(AccontType kind)
	{
		selectType = kind;
		BindThirdAccount();
	}

	void BindThirdAccount() => SignIn("bind");

	void SignIn(string action)
	{
		actionType = action;
		// Other account types have no case, so nothing happens for them. The loading window opens
		// before the login starts, and either OnGetThirdId or the last callback closes it.
		switch (selectType)
		{
			case AccontType.Google:
				ViewManager.Instance.OpenCircleLoadingWindow();
				GoogleGameLogin.Instance.Login(OnGetThirdId, ViewManager.Instance.CloseCircleLoadingWindow);
				break;
			case AccontType.FaceBook or AccontType.Qq:
				ViewManager.Instance.OpenCircleLoadingWindow();
				SocialLogin.Login(selectType, (token, _) => OnGetThirdId(token), ViewManager.Instance.CloseCircleLoadingWindow);
				break;
		}
	}

	void OnGetThirdId(string id)
	{
		ViewManager.Instance.CloseCircleLoadingWindow();
		// Without a token there is nothing to link or switch to, so no message is sent.
		if (id.Length == 0)
			return;
		if (actionType == "bind")
			Game.Instance.SendExternalMsg(new BindThirdAccountMsg { ThirdType = selectType, ThirdId = id, PLayerId = DataCenter.Instance.MyId });
		else if (actionType == "switch")
			Game.Instance.SendExternalMsg(new SwitchAccount { AccountType = selectType, AccountId = id });
	}

	void OnSwitchAccountButtonClicked(AccontType kind)
	{
		selectType = kind;
		if (!DataCenter.Instance.Login.NotBindThridAccount())
		{
			SignIn("switch");
			return;
		}
		// Warn guests, because they lose their current account when they switch to another one.
		var warning = TextManager.Instance[Texts.AccountNotLinked];
		// Confirm links the current account to the chosen service instead of switching. UnConfirm
		// switches anyway, and any other answer leaves everything as it is.
		Win_PromptBox.Open(warning, TextManager.Instance[Texts.LinkAccount], TextManager.Instance[Texts.SwitchAccountAnyway], answer =>
		{
			if (answer == Win_PromptBox.ActionType.Confirm)
				BindThirdAccount();
			else if (answer == Win_PromptBox.ActionType.UnConfirm)
				SignIn("switch");
		});
	}

	static void AskToLogOut() => ConfirmBox.Ask(TextManager.Instance["TXT_Logout_Tip"], TextManager.Instance[Texts.Confirm], static () =>
	{
		// The flag is set before quitting, because code after the quit call may not get to run.
		Archive.SetIsLogout(true);
		ZT4.Application.QuitGame();
	});

	public override void ReciveMessage(IMessage message)
	{
		// The cases are tried in order, so the second one for each message type only sees
		// failures.
		switch (message)
		{
			case BindThirdAccountMsg { Successed: true }: ShowTip(TextManager.Instance[Texts.AccountLinked]); break;
			case BindThirdAccountMsg: ShowTip(TextManager.Instance.Fill(Texts.LinkingFailed, GetChannelName(selectType))); break;
			case SwitchAccount { Sucess: true }: Win_Tip.Open(TextManager.Instance["TXT_QuitAppTip"], quits: true); break;
			// While the code window is open, it reports a rejected code itself. Without this
			// condition, the player could get two tips for one failure.
			case SwitchAccount when !ViewManager.Instance.IsWindowOpen(WindowID.Win_SetDeviceTokenWindow):
				ShowTip(TextManager.Instance[Texts.LoginFailed]);
				break;
			case GetAccountBindingMsg: StartRoutine(Refresh()); break;
		}
	}

	static void ShowTip(string text) => Win_SystemTip.Open(text);

	IEnumerator Refresh()
	{
		// Two steps pass before the buttons read the binding state, so it isn't read while the
		// message is still being handled.
		yield return null;
		yield return null;
		UpdateButtons();
	}
}
