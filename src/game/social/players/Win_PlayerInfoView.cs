/*
 * Shows the local player's profile through PlayerCard, combining the MyDetailedInfo passed on
 * opening with the values that DataCenter holds. Its buttons open other windows for the name,
 * medal, account and settings. Results come back through ReciveMessage, which updates the affected
 * part of the card or opens a hint. The window hides itself while the settings are open and
 * reappears on MsgSettingWindowClosed. Closing it makes MainView active again and tells other
 * listeners.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The local player's own profile.</summary>
public sealed class Win_PlayerInfoView : UIWindowBase
{
	/// <summary>
	/// Kept so that the card can be filled again later. If it's null, ShowCard leaves the card as
	/// it is.
	/// </summary>
	MyDetailedInfo? me;

	public static void Open(MyDetailedInfo info) => ViewManager.Instance.OpenWindow(WindowID.Win_PlayerInfoView, [info]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		me = paras.Get<MyDetailedInfo>(0);
		this.SetButton("BackButton", null, CloseWindow);
		this.SetButton("UpdateInfoBtn", null, static () => ViewManager.Instance.OpenWindow(WindowID.Win_UpdateInfo));
		this.SetButton("ChangeSculptureBgBtn", null, static () => ViewManager.Instance.OpenWindow(WindowID.Win_ChangeMedal));
		this.SetButton("AccountManagerButton", null, static () => ViewManager.Instance.OpenWindow(WindowID.Win_AccManager));
		this.SetButton("LinkButton", null, static () => ViewManager.Instance.OpenWindow(WindowID.Win_BindGoogleTip));
		// The button needs an available sign-in. Missing account information counts as not linked,
		// so this can show the button before GetAccountBindingMsg arrives; that message runs the
		// check again.
		ShowLink();
		this.SetButton("SetButton", null, () =>
		{
			// The window is hidden but not closed, because it must still receive
			// MsgSettingWindowClosed, which makes it active again.
			Node.Active = false;
			ViewManager.Instance.OpenWindow(WindowID.Win_Settings);
		});
		ShowCard();
		PlayerCard.LinkClub(Node, me?.ClubData?.ClubId ?? 0);
	}

	/// <summary>Updates the player's profile, for example after a change of the language.</summary>
	void ShowCard()
	{
		if (me == null)
			return;
		var currentData = DataCenter.Instance.MyPlayerMsg?.BasicData;
		// Converts the player's own data to the type used for other players, so that PlayerCard
		// can serve both. Each value from BasicData takes precedence: with 500 coins there and 300
		// in me, the card shows 500, and it shows 300 only if BasicData is missing. The casts to
		// uint let both sides of ?? have the same type.
		PlayerCard.Show(Node, new()
		{
			UserId = me.UserId,
			Nickname = currentData?.Nickname ?? me.Nickname,
			CurrentFans = (int)(currentData?.Fans ?? (uint)me.CurrentFans),
			CoinCount = (int)(currentData?.CoinCount ?? (uint)me.CoinCount),
			LeagueLv = me.LeagueLv,
			Nation = currentData?.Nation ?? me.Nation,
			HeadIcon = me.HeadIcon,
			KickData = me.KickData,
			ClubData = me.ClubData,
			HistoryIntegral = me.HistoryIntegral,
		}, PlayerLevelManager.Instance.Level);
	}

	/// <summary>Shows the button that links the player's account to an external service, until the first account has been linked.</summary>
	void ShowLink() =>
		Node.SetShown("LinkButton", Partners.Instance.SignIn != null && DataCenter.Instance.Login.getAccountBindingMsg?.Infos.Count is null or 0);

	public override void ReciveMessage(IMessage message)
	{
		// The order of the cases matters: the patterns that require success come before the plain
		// type, which then only catches failures.
		switch (message)
		{
			case GetAccountBindingMsg:
				ShowLink();
				break;
			case BindGooglegameResultMsg { Successed: true }:
				Win_SecureAccount.ShowReward();
				break;
			case BindGooglegameResultMsg:
				// Linking usually fails because the external account already belongs to another player.
				Win_ChangeHint.Open(TextManager.Instance[Texts.AccountAlreadyLinked]);
				break;
			case BindFacebookMsg { Success: false }:
				Win_ChangeHint.Open(TextManager.Instance.Fill(Texts.LinkingFailed, Win_AccManager.GetChannelName(AccontType.FaceBook)));
				break;
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgSettingWindowClosed }:
				Node.Active = true;
				// The whole card is filled again, because the language may have changed in the
				// settings.
				ShowCard();
				break;
			// Only the name is replaced here; the rest of the card stays as it is.
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgRecievePlayerprofile }:
				this.SetText("NickNameText", DataCenter.Instance.MyPlayerMsg?.BasicData?.Nickname ?? "");
				break;
			case Zt4Proto.UsingBaseAppearance:
				HeadSculpture.Instance?.CaptureMyPlayerHead();
				break;
			case ChangePlayerDataMSg { Succeeded: true }:
				AdsManager.Instance.ShowInterstitialAds("change_player_data");
				break;
			case ChangePlayerDataMSg refused:
				Win_ChangeHint.Open(TextManager.Instance[Texts.NameRefused]);
				// Puts the name from the response into the card along with the hint, so the card
				// shows what the server reported.
				this.SetText("NickNameText", refused.Nickname);
				break;
		}
	}

	public override void OnStateChanged() => ShowCard();

	public override void OnClose()
	{
		base.OnClose();
		// MainView is made active before the messages are dispatched, so that their handlers
		// already find it active.
		if (MainView.Instance is { } main)
			main.Node.Active = true;
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgClosePlayerInfoView));
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgReturnMain));
		AdsManager.Instance.CheckShowInterstitialAdsInView("close_playerinfoview", InterstitialAdsViewType.PlayerInfo);
	}
}
