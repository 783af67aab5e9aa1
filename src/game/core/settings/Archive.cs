using System.Globalization;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Reads and saves settings, counters and tutorial progress.</summary>
public static partial class Archive
{
	public const string OwnLogin = "Velmora";

	public const string FullScreen = "FullScreen";

	const string LastPlayerKey = "Player";

	const int ShootVersion = 7;

	// Privacy and advertising

	public static bool HasUserConsent() => SavedSettings.GetInt("HasUserConsent", 1) != 0;

	public static void SetHasUserConsent(bool value) => SetBool("HasUserConsent", value);

	public static bool IsAgeRestrictedUser() => SavedSettings.GetInt("IsAgeRestrictedUser") != 0;

	public static void SetIsAgeRestrictedUser(bool value) => SetBool("IsAgeRestrictedUser", value);

	/// <summary>Whether the player has answered the questions about their privacy.</summary>
	public static bool IsMaxPrivacy() => SavedSettings.Has("IsAgeRestrictedUser") && SavedSettings.Has("HasUserConsent");

	/// <summary>
	/// Returns whether the player allows personalised ads ("Accept" or "NotAccept"), or an empty string if they haven't answered.
	/// </summary>
	public static string GetAdvertisePermission() => SavedSettings.GetText("AdvertisePermission");

	public static void SetAdvertisePermission(string value) => SavedSettings.Set("AdvertisePermission", value);

	public static int GetThreeAdsConfig() => SavedSettings.GetInt("ThreeAdsConfig", 10);

	public static int GetAdsLevel() => SavedSettings.GetInt("AdsLevel", 10);

	public static void SetMailNoAds(bool value) => SetBool("MailNoAds", value);

	// Settings window

	public static bool GetOpenBgMusic() => SavedSettings.GetInt("OpenBgMusic", 1) == 1;

	public static void SetOpenBgMusic(bool value) => SetBool("OpenBgMusic", value);

	public static bool GetOpenSoundEffect() => SavedSettings.GetInt("OpenSoundEffect", 1) == 1;

	public static void SetOpenSoundEffect(bool value) => SetBool("OpenSoundEffect", value);

	/// <summary>Returns the volume of a category of sounds, from 0 to 1.</summary>
	public static float GetVolume(SoundBus bus) =>
		SavedSettings.GetInt(VolumeKey(bus), (bus == SoundBus.Music ? GetOpenBgMusic() : GetOpenSoundEffect()) ? 100 : 0) / 100f;

	public static void SetVolume(SoundBus bus, float value) => SavedSettings.Set(VolumeKey(bus), (int)MathF.Round(value * 100));

	static string VolumeKey(SoundBus bus) => $"{bus}Volume";

	public static bool GetVibrateOption() => SavedSettings.GetInt("AllVibrate", NativeUtils.IsSupportTaptic() ? 1 : 0) == 1;

	public static bool GetSendNotification() => SavedSettings.GetInt("SendNotification", 1) == 1;

	public static void SetSendNotification(bool value) => SetBool("SendNotification", value);

	/// <summary>Returns the graphics quality, from 1 (low) to 3 (high).</summary>
	public static int GetGraphicsQuality() => SavedSettings.GetInt("GraphicsQuality", (int)Application.HardwareQuality());

	public static void SetGraphicsQuality(int value) => SavedSettings.Set("GraphicsQuality", value);

	// Account

	/// <summary>Saves the token that identifies the player's account.</summary>
	public static void SetRegisteredFlag(string token) => Tool.SetDeviceToken(token);

	public static bool IsRegistered() => Tool.GetDeviceID().Length > 0;

	public static void ClearRegisterInfo() => SetRegisteredFlag("");

	public static bool IsLogout() => SavedSettings.GetInt("Logout", 1) == 1;

	public static void SetIsLogout(bool value) => SetBool("Logout", value);

	public static string CurrLoginType() => SavedSettings.GetText("LoginType", OwnLogin);

	public static void SetCurrLoginType(string type) => SavedSettings.Set("LoginType", type);

	public static void SetThirdId(string type, string id)
	{
		if (type == OwnLogin)
			SetRegisteredFlag(id);
		else
			SavedSettings.Set("ThirdId_" + type, id);
	}

	/// <summary>Returns the account token with which the player is logged in automatically. The server sends it after each login.</summary>
	public static string GetThridId()
	{
		if (CurrLoginType() == OwnLogin)
			return Tool.GetDeviceID();
		var key = "ThirdId_" + CurrLoginType();
		var id = SavedSettings.GetText(key);
		if (id.Length == 0)
			Log.Error($"not contain {key}");
		return id;
	}

	/// <summary>Gets the account back from the local server if the settings that contained its key were lost.</summary>
	/// <param name="recoverKey">See <see cref="GameProgram.UseLocalServer"/></param>
	public static void RecoverAccount(Func<string, string?> recoverKey)
	{
		var key = GetThridId();
		if (recoverKey(key) is not { } validKey || validKey == key)
			return;
		Log.Warn("The account key was missing or wrong, so the local server has created a new one.");
		SetCurrLoginType(OwnLogin);
		SetRegisteredFlag(validKey);
		// Log the player in automatically, unless they had logged out.
		if (!SavedSettings.Has("Logout"))
			SetIsLogout(false);
	}

	/// <summary>Returns whether the previous player on this device used a different account.</summary>
	public static bool WasUsedByAnotherPlayer(uint id) => SavedSettings.GetInt(LastPlayerKey) is not 0 and var last && last != (int)id;

	public static void SetLastPlayer(uint id) => SavedSettings.Set(LastPlayerKey, (int)id);

	/// <summary>Skips the tutorial after the player has transferred an existing account to this device.</summary>
	public static void SkipFirstSteps()
	{
		SetGuidLevel(GuidLevel.Over);
		SetShowTask(1);
		SetShowActivity(1);
	}

	// Daily counters

	public static int GetMatchCountToday() => SavedSettings.GetInt("MatchCountToday");

	public static void IncreaseMatchCountToday() => SavedSettings.Set("MatchCountToday", GetMatchCountToday() + 1);

	public static int GetActivityPackShowCount() => SavedSettings.GetInt("ActivityPackShowCount");

	public static void IncreaseActivityPackShowCount() => SavedSettings.Set("ActivityPackShowCount", GetActivityPackShowCount() + 1);

	public static void ClearActivityPackRecord()
	{
		SavedSettings.Set("MatchCountToday", 0);
		SavedSettings.Set("ActivityPackShowCount", 0);
	}

	/// <summary>Returns when the daily counters were last reset, in seconds of local time since 1970.</summary>
	public static long GetFirstLoginTimePerDay() =>
		long.TryParse(SavedSettings.GetText("FirstLoginTime", "0"), CultureInfo.InvariantCulture, out var seconds) ? seconds : 0;

	public static void SetFirstLoginTimePerDay(long seconds) => SavedSettings.Set("FirstLoginTime", seconds.ToString(CultureInfo.InvariantCulture));

	// Tutorials and notifications

	public static uint GetEquipConfigVersion() => (uint)SavedSettings.GetInt("EquipConfigVersion");

	public static void SetEquipConfigVersion(uint value) => SavedSettings.Set("EquipConfigVersion", (int)value);

	public static int GetGuideRound() => SavedSettings.GetInt("GuildRound");

	public static void SetGuideRound(int value) => SavedSettings.Set("GuildRound", value);

	public static int GetTaskGuideStep() => SavedSettings.GetInt("TaskGuideStep");

	public static void SetTaskGuideStep(int value) => SavedSettings.Set("TaskGuideStep", value);

	public static void SetSkillGuideOver() => SavedSettings.Set("SkillGuideOver", 1);

	public static void SetEquipGuideOver() => SavedSettings.Set("EquipGuideOver", 1);

	public static bool GetMainViewStadiumButtonCanVisible() => SavedSettings.GetInt("MainViewStadiumButtonCanVisible") == 1;

	public static void SetMainViewStadiumButtonCanVisible() => SavedSettings.Set("MainViewStadiumButtonCanVisible", 1);

	public static int GetPVEGuide() => SavedSettings.GetInt("PVEGuide");

	public static void SetPVEGuide(int value) => SavedSettings.Set("PVEGuide", value);

	/// <summary>
	/// Whether the current player has registered on this device. Only these players get the tutorial for career mode. Stays true after the
	/// tutorial.
	/// </summary>
	public static bool GetNeedPVEGuide() =>
		SavedSettings.GetText("NeedPveGuide").Split('_') is [var id, var flag, ..] && id == MyId && flag == "1";

	public static void SetNeedPVEGuide(string value) => SavedSettings.Set("NeedPveGuide", value);

	/// <summary>Returns the game mode that the player last selected for the hub's match button.</summary>
	public static GAME_TYPE GetChosenMode() =>
		SavedSettings.GetText("ChosenMode").Split('_') is [var id, var mode] && id == MyId && mode == Career
			? GAME_TYPE.GAME_PVE
			: GAME_TYPE.GAME_QUICK_START;

	public static void SetChosenMode(GAME_TYPE value) =>
		SavedSettings.Set("ChosenMode", $"{MyId}_{(value == GAME_TYPE.GAME_PVE ? Career : "match")}");

	const string Career = "career";

	static string MyId => DataCenter.Instance.MyId.ToString(CultureInfo.InvariantCulture);

	/// <summary>Returns what the league page shows next: 0 for nothing new, 1 for the last result, 2 for the move to another league.</summary>
	public static int GetNeedShowLeagueImage() => SavedSettings.GetInt("GetNeedShowLeagueImage");

	public static void SetNeedShowLeagueImage(int value) => SavedSettings.Set("GetNeedShowLeagueImage", value);

	public static void SetFirstEnterLeagueGroup() => SavedSettings.Set("isFirstEnterLeagueGroup", "false");

	public static void SetHaveEnterLeague() => SetFirstEnterLeagueGroup();

	/// <summary>Whether the player has already answered the request to rate the game.</summary>
	public static bool GetIsShowedGradingView() => SavedSettings.GetInt("HaveShowGradView") == 1;

	public static void SetIsShowGradingView(bool value) => SetBool("HaveShowGradView", value);

	/// <summary>Returns the version of the shooting controls.</summary>
	public static int GetShootVersion() => ShootVersion;

	/// <summary>Deletes the data of the previous player, but keeps the device settings.</summary>
	/// <param name="registered">
	/// True if the new player already has an account, so that analytics doesn't count them as a new installation
	/// </param>
	public static void ResetForNewPlayer(bool registered = false)
	{
		if (GetGuideRound() >= Tutorial.LastExercise)
			SavedSettings.Set(TutorialCompletedKey, 1);
		SavedSettings.Clear(key => keptForNewPlayer.Contains(key) || ReceiveRewardHandler.IsSetting(key)
			|| registered && AdMilestones.BelongsToInstallation(key));
	}

	/// <summary>Whether a previous player has completed the tutorial on this device.</summary>
	public static bool TutorialWasCompleted => SavedSettings.Has(TutorialCompletedKey);

	const string TutorialCompletedKey = "LessonKnown";

	static readonly string[] keptForNewPlayer = [TutorialCompletedKey, "LastCdnChoice", "deviceToken", "EquipConfigVersion",
		"HasUserConsent", "IsAgeRestrictedUser", "AdvertisePermission", "LangType", FullScreen, "GraphicsQuality", "OpenBgMusic",
		"OpenSoundEffect", "AllVibrate", "SendNotification", .. Enum.GetValues<SoundBus>().Select(VolumeKey), LastPlayerKey];

	// Generic access

	public static void SetBool(string key, bool value) => SavedSettings.Set(key, value ? 1 : 0);
}
