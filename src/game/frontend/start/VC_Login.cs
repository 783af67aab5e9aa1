using System.Collections;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Logs the player in, or asks a new player to register.</summary>
public sealed class VC_Login : ViewComponetBase
{
	const float RegistrationDelay = 0.2f;

	public override bool EscKeyBack => false;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		if (GameConfigurations.Instance.GetMyConfig<bool>("UseNewAccount"))
			Archive.ClearRegisterInfo();
		Node.Active = true;
		CheckAccount();
		if (!Game.Instance.IsBeginner)
			ViewManager.Instance.NeedCacheView = true;
	}

	static void CheckAccount() => Game.Instance.SendExternalMsg(CreateRequest());

	/// <summary>Creates a login message with the details that the server needs for every login and registration.</summary>
	public static LoginMsg CreateRequest() => new()
	{
		Type = DataCenter.Instance.loginType,
		DeviceToken = DataCenter.Instance.loginType == LoginType.Velmora ? Tool.GetDeviceID() : DataCenter.Instance.thirdLoginId,
		Lang = TextManager.Instance.GetLangStr(),
		TimeZone = (int)Clock.Provider.GetLocalNow().Offset.TotalHours,
		VersionCode = Util.GetVersionCode(),
		Province = DataCenter.Instance.GetLoginProvinceId(),
		DeviceType = Util.GetRuntimePlatform(),
		Adid = DataCenter.Instance.ADID,
	};

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message.OpCode())
		{
			case OPCODE_GAME.OpLogin: HandleLogin((LoginMsg)message); break;
			case OPCODE_GAME.OpLoadProfile: HandleProfile(message as LoadProfileMsg); break;
		}
	}

	void HandleLogin(LoginMsg answer)
	{
		DataCenter.Instance.SetLoginMsg(answer);
		if (answer.State == E_LOGIN_STATES.LsLoginOk)
			CompleteLogin(answer);
		else if (answer.Error is not (E_LOGIN_ERROR.LeNeedGender or E_LOGIN_ERROR.LeNeedNickname or E_LOGIN_ERROR.LeInvalidPassword))
		{
			// Don't open the registration after an unexpected error, because it deletes the player's settings.
			Log.Warn($"The server couldn't log the player in: {answer.Error}");
			// Don't retry the login while the player is registering, because this would delete the name they have entered.
			MessageBox.ShowProblem(TextManager.Instance["TXT_LoginError"], ViewManager.Instance.IsWindowOpen(WindowID.Win_Register) ? null : Retry);
		}
		else if (answer.Error == E_LOGIN_ERROR.LeInvalidPassword)
		{
			// Let the player choose a different login method, because another attempt would fail again.
			ViewManager.Instance.OpenWindow(WindowID.win_loginSelect);
			Win_SystemTip.Open(TextManager.Instance[Texts.LoginFailed]);
		}
		else
		{
			Log.Note($"Not logged in: {answer.Error}");
			if (ViewManager.Instance.IsWindowOpen(WindowID.Win_Register))
				return;
			// Ignore the stored guest account if the player has used another login method.
			if (Archive.IsRegistered() && DataCenter.Instance.loginType == LoginType.Velmora)
			{
				OpenRegistration(oldPlayer: true);
				Archive.SetCompleteTask(1);
				Archive.SetGuidLevel(GuidLevel.Over);
			}
			else
				ViewStartCourtine(ShowRegister());
		}
	}

	void CompleteLogin(LoginMsg answer)
	{
		if (Archive.WasUsedByAnotherPlayer(answer.Id))
			ResetLocalState();
		Archive.SetLastPlayer(answer.Id);
		MonoHelper.WaitFrame(1, PayManager.Instance.CheckUnconsumedOrder);
		if (answer.IsAutoSwitchAccount)
			Archive.SkipFirstSteps();
		Archive.SetCurrLoginType(DataCenter.Instance.loginType);
		Archive.SetThirdId(DataCenter.Instance.loginType, answer.DeviceToken);
		// Use the server's token for the next login, because the login service's token expires soon.
		DataCenter.Instance.SetLoginType(DataCenter.Instance.loginType, answer.DeviceToken);
		Archive.SetIsLogout(false);
		ProfilerManager.Instance.RequestMyProfile();
	}

	/// <summary>Deletes the local data of the account that was used on this device before, such as badges and daily counters.</summary>
	static void ResetLocalState()
	{
		Archive.ResetForNewPlayer(registered: true);
		Tips.Instance.Clear();
		FanLetterBook.ClearReadLetters();
		AdsManager.Instance.LoadInterstitialAdsRecord(true);
	}

	public static void Retry()
	{
		ViewManager.Instance.DestroyViewComponet<VC_Login>();
		ViewManager.Instance.AddVCInCurrentView<VC_Login>(null, true);
	}

	static IEnumerator ShowRegister()
	{
		yield return Wait.Seconds(RegistrationDelay);
		SdkLogManager.LogLoadingEvent("ShowWelcome");
		ShowRegisterDlg();
	}

	static void ShowRegisterDlg()
	{
		SdkLogManager.LogLoadingEvent("showRegister");
		OpenRegistration();
	}

	/// <summary>Deletes the local data of the previous player, then lets a new player register.</summary>
	static void OpenRegistration(bool oldPlayer = false)
	{
		Archive.ResetForNewPlayer();
		FanLetterBook.ClearReadLetters();
		Win_Register.Open(oldPlayer);
	}

	void HandleProfile(LoadProfileMsg? answer)
	{
		if (answer == null || answer.State == (uint)RESPONSE_STATES.ResponseFailed)
		{
			ShowRegisterDlg();
			return;
		}
		if (Player.GetMyPlayer() is { } player)
		{
			player.Profile.SetPlayerData(answer.BasicData, answer.DataMask);
			DataCenter.Instance.SetMyProfile(player.Profile);
		}
		GameConfigurations.Instance.SetMyGlobalConfig("UseNewAccount", false);
		StartRoutine(SwitchToMainView(), StartupError.Show);
		ProfilerManager.Instance.HaveGetMyProfile = true;
	}

	IEnumerator SwitchToMainView()
	{
		Notify(OPCODE_GAME.MsgWaitEquipment);
		yield return Wait.Until(() => EquipManager.Instance.Inited);
		yield return Wait.Until(() => ChestManager.Instance.Inited);
		Notify(OPCODE_GAME.MsgWaitChest);
		Notify(OPCODE_GAME.MsgWaitStadium);
		yield return Wait.Until(() => DataCenter.Instance.Login.IsStadiumLoaded);
		yield return Wait.Until(() => DataCenter.Instance.Login.GetTutorialInfo);
		yield return Wait.Until(() => !ViewManager.Instance.IsWindowOpen(WindowID.Win_Register));

		HeadSculpture.Instance?.CaptureMyPlayerHead();
		// Wait for the player's portrait, which is rendered at the end of the next frame.
		yield return null;
		yield return null;
		Events.LoggedIn((int)(DataCenter.Instance.MyPlayerMsg?.BasicData?.CoinCount ?? 0),
			DataCenter.Instance.Login.currentLeagueLv, DataCenter.Instance.Login.CurrentPlayerRank);
		Notify(OPCODE_GAME.MsgLoginSucess);
		DestroySelf();
	}

	static void Notify(OPCODE_GAME code) => MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(code));
}
