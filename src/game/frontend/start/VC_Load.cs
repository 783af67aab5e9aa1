using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The loading screen, which loads the game and connects to the server.</summary>
public sealed partial class VC_Load : ViewComponetBase
{
	const float FollowTime = 0.1f;

	/// <summary>The scale of the game's logo while a window is open.</summary>
	const float SmallLogo = 0.5f;

	const float LogoResizeTime = 0.25f;

	Slider slider = null!;
	Text progressText = null!;

	/// <summary>The loading progress, from 0 to 1.</summary>
	float progress;

	/// <summary>How far the logo has shrunk to make room for a window, from 0 to 1.</summary>
	float logoShrink;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		Run(Load());
	}

	/// <summary>Runs a part of the game's startup. If it fails, the startup ends with an error message.</summary>
	Routine Run(IEnumerator routine) => StartRoutine(routine, ShowError);

	void ShowError(Exception exception)
	{
		StopAllRoutines();
		logoShrink = 1;
		UpdateLogoSize(true);
		StartupError.Show(exception);
	}

	IEnumerator Load()
	{
		progress = 0;
		slider = Node.Get<Slider>("MySlider")!;
		progressText = Node.Get<Text>("ProgressText")!;
		TextManager.Instance.Initial();
		LinkImageText.funLoadSprite = SpritePool.Instance.GetSprite;
		Run(CacheEffectsAndSounds());
		ShowStatus(Texts.Loading);
		Node.Get<Text>("VersionText")!.Value = Device.Version;
		PlayedTimer.Begin();
		SoundsManger.Instance.Play(SoundID.Bg_Menu, true, true);
		showTipText();
		yield return WaitConnected();
	}

	void ShowStatus(string id) => progressText.Value = TextManager.Instance[id];

	public override void OnRenderUpdate()
	{
		slider.Value = progress < 1 ? float.Lerp(slider.Value, progress, MathF.Min(1, Clock.Delta / FollowTime)) : 1;
		if (Node.Get<Text>("PercentText") is { } percent)
			percent.Value = $"{(int)(slider.Share * 100)}%";
		UpdateLogoSize(ViewManager.Instance.windowsCount > 0 || MessageBox.IsOpen);
	}

	void UpdateLogoSize(bool forWindow)
	{
		logoShrink = Math.Clamp(logoShrink + (forWindow ? Clock.Delta : -Clock.Delta) / LogoResizeTime, 0, 1);
		var shrink = Tween.ApplyEase(logoShrink, Ease.InOut);
		Node.FindChildRecursive("LogoPlace")!.LocalScale = new(float.Lerp(1, SmallLogo, shrink));
		Node.Get<CanvasGroup>("Progress")!.Alpha = 1 - shrink;
	}

	void showTipText()
	{
		if (Node.Get<Text>("TipText") is { } tip)
			tip.Value = LoadingTip();
	}

	/// <summary>
	/// Returns a random tip for the loading screen. The last two tips in the table are never shown, so don't add new tips at the end.
	/// </summary>
	internal static string LoadingTip()
	{
		var tips = TipTextManager.Instance;
		var relevantTips = Enumerable.Range(1, Math.Max(1, tips.getTipsCount() - 2))
			.Where(static t => TipTextManager.Instance.IsRelevant(t, DataCenter.Instance.UnlockedMaxStaNum))
			.ToArray();
		return TextManager.Instance[tips.getHintTextID(CoordinateSysExt.RandomGet(relevantTips))];
	}

	static IEnumerator CacheEffectsAndSounds()
	{
		yield return Effects.Instance.Initial();
		yield return SoundsManger.Instance.Initial();
	}

	IEnumerator WaitConnected()
	{
		SdkLogManager.LogLoadingEvent("LoadWaitConnected");
		// Download the files while the match scene loads.
		var files = Run(FetchFiles());
		yield return LoadAllResources();
		SdkLogManager.LogLoadingEvent("LoadAllResourcesOver");
		yield return files;
		SdkLogManager.LogLoadingEvent("DownloadVersionFileOver");
		SdkLogManager.LogLoadingEvent("DownloadAssetBundlesOver");
		// Wait for the configuration before asking about ads, because it says which ad services need the player's consent.
		yield return RequestAdPermissions();
		DataCenter.Instance.InitEventTrackingWrappers();
		DataCenter.Instance.HandleDeepLink(GameProgram.Options.Link);
		DataCenter.Instance.FindProvince();
		RemoteSettings.Fetch();
		AdsManager.Instance.StartNetwork();
		StadiumBoards.Instance.Start();
		SdkLogManager.LogLoadingEvent("AdsInitOver");
		PayManager.Instance.Initail();
		SdkLogManager.LogLoadingEvent("PayManagerInitOver");
		Run(SetUpAll());
		Run(starLoadRewardAd());
		yield return Wait.Until(() => Connection.Instance.IsConnected);
	}

	IEnumerator FetchFiles()
	{
		while (GameProgram.Options.ServerHost.Length == 0)
		{
			DamagedSave.Show();
			yield return null;
		}
		// The local server may have returned the account in the meantime.
		if (SavedSettings.Damaged && !Archive.IsRegistered())
			yield return AlertAndWait("TXT_SettingsLost");
		// Download the version file first, because it shows whether this is a server of this game.
		yield return Run(DownloadVersionFile(GetFullCdnUrl(BaseUrl), ParseVersionFile));
		Routine[] files = [Run(DownloadVersionFile(GetConfigCdnUrl(), ParseConfigFile)), Run(DownloadAssetBundles())];
		foreach (var file in files)
			yield return file;
	}

	/// <summary>Asks the player for permission to show personalised ads.</summary>
	static IEnumerator RequestAdPermissions()
	{
		if (Partners.Instance is { Ads: null, Boards: null })
			yield break;
		if (Archive.GetAdvertisePermission().Length == 0)
			yield return OpenAndWait(WindowID.Win_AdvertisePermissionRequest);
		if (!Archive.IsMaxPrivacy())
			yield return OpenAndWait(WindowID.Win_MaxPrivacy);
	}

	static object OpenAndWait(string windowId)
	{
		ViewManager.Instance.OpenWindow(windowId);
		ViewManager.Instance.SetWindowBlurBg();
		return Wait.Until(() => !ViewManager.Instance.IsWindowOpen(windowId));
	}

	static object AlertAndWait(string textId)
	{
		var wasClosed = false;
		MessageBox.ShowAlertBox(TextManager.Instance[textId], onFinished: () => wasClosed = true);
		return Wait.Until(() => wasClosed);
	}

	static IEnumerator starLoadRewardAd()
	{
		yield return Wait.Seconds(1.5f);
		AdsManager.Instance.LoadInterstitialAdsRecord(false);
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgGameServerConnectSucess:
				ShowStatus(Texts.Connected);
				SdkLogManager.LogLoadingEvent("LoadMsgGameServerConnectSucess");
				break;
			case OPCODE_GAME.OpLogin: ShowStatus(Texts.LoggedIn); break;
			case OPCODE_GAME.MsgWaitEquipment: ShowStep(Texts.LoadingEquipment, 0.05f); break;
			case OPCODE_GAME.MsgWaitChest: ShowStep(Texts.LoadingChests, 0.05f); break;
			case OPCODE_GAME.MsgWaitStadium: ShowStep(Texts.LoadingStadiums, 0.01f); break;
			case OPCODE_GAME.MsgLoginSucess:
				ShowStatus(Texts.EnteringGame);
				LoginSuccess();
				break;
			case OPCODE_GAME.MsgServerMaintain:
				var isDiskFull = ((ClientInnerMsg)message).Get<string>("Maintain") == "TXT_DiskFull";
				ShowMaintenance(TextManager.Instance[isDiskFull ? "TXT_DiskFull" : Texts.ServerMaintenance]);
				break;
		}
	}

	void ShowStep(string textId, float progressStep)
	{
		progress += progressStep;
		ShowStatus(textId);
	}

	void LoginSuccess()
	{
		progress = 1;
		ResourceManager.Instance.Load<SpriteReferences>("UI/Common");
		ResourceManager.Instance.Load<SpriteReferences>("UI/Icons");
		VC_MainMenu.EnterAfterLogin(ShowStatus);
	}

	// Connecting, maintenance and updates

	void ConnectOrUpdate()
	{
		if (IsServerMainta())
			ShowMaintenance(ZT4.Application.s_serverInfo.ServerNotice);
		else if (ShouldForceUpdate())
			ForceUpdateVersion();
		else if (ShouldCompatibleUpdateTip())
			CompatibleUpdateVersion();
		else
		{
			SdkLogManager.LogLoadingEvent("BeginConnect");
			Connection.Instance.Connect();
		}
	}

	void ShowMaintenance(string notice)
	{
		slider.Node.Active = false;
		Win_MaintainTip.Open(notice);
	}

	/// <summary>Forces the player to update the game.</summary>
	public void ForceUpdateVersion()
	{
		slider.Node.Active = false;
		var address = ZT4.Application.s_serverInfo.DownloadUrl;
		Run(KeepAsking());

		// Players can't continue with an outdated version of the game. If they close the update window, open it again.
		IEnumerator KeepAsking()
		{
			while (true)
			{
				if (!ViewManager.Instance.IsWindowOpen(WindowID.Win_ConfirmBox))
					ConfirmBox.Ask(TextManager.Instance[Texts.VersionTooOld], TextManager.Instance[Texts.UpdateNow],
						TextManager.Instance["TXT_Quit"], UpdateOrQuit, closeOther: true);
				yield return null;
			}
		}

		void UpdateOrQuit(bool wantsUpdate)
		{
			if (wantsUpdate)
				Device.OpenUrl(address);
			else
				ZT4.Application.QuitGame();
		}
	}

	/// <summary>Offers the player an optional update of the game.</summary>
	public void CompatibleUpdateVersion()
	{
		Connection.Instance.IsVersionCheckProcessed = true;
		var address = ZT4.Application.s_serverInfo.DownloadUrl;
		ConfirmBox.Ask(TextManager.Instance[Texts.UpdateAvailable], TextManager.Instance[Texts.Later],
			TextManager.Instance[Texts.UpdateNow], isPostponed =>
		{
			Connection.Instance.IsVersionCheckProcessed = false;
			if (isPostponed)
				MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgIgnoreNewVersion));
			else
			{
				Device.OpenUrl(address);
				ZT4.Application.QuitGame();
			}
		}, closeOther: true);
	}
}
