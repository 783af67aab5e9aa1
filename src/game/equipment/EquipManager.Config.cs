using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Loads the list of all equipment. It's only downloaded if the saved list is missing or damaged, or if the server has another version.
partial class EquipManager
{
	EquipConfigsToB? tempConfigs;
	bool needSaveConfig;

	/// <summary>The version of the equipment list that is being downloaded.</summary>
	uint newVersion;

	// How to save the next list of visible parts, such as clothes and hair, that the server sends: 0 = don't save it, 1 = replace the saved
	// list, 2 = add it to the saved list.
	int appearanceFlag;

	static string ConfigPath => Path.Combine(SavedSettings.Folder, "ec.cf");

	void LoadConfigs()
	{
		equipConfigInited = costumeConfigInited = jerseyConfigInited = numberConfigInited = baseAppearanceConfigInited = false;
		equipInited = baseAppearanceInited = costumeInited = jerseyInited = numberInited = false;
		// The client regularly asks the server to remove expired costumes and jersey numbers, but never sends a second request before the
		// first is answered. After a disconnect, don't wait for an answer any more, because it may never arrive.
		refreshing = refreshingExpiredNumber = false;
		if (!needSaveConfig && ReadConfigs() is { } savedConfigs)
		{
			tempConfigs = savedConfigs;
			RequestConfigs(false);
		}
		else
		{
			PrepareDownload();
			RequestConfigs(true);
		}
	}

	void PrepareDownload()
	{
		tempConfigs ??= new();
		needSaveConfig = true;
		appearanceFlag = 1;
	}

	static void RequestConfigs(bool force) =>
		Game.Instance.SendExternalMsg(new RequestEquipConfig { Force = force, Version = (uint)Archive.GetEquipConfigVersion() });

	// Returns null if the saved equipment list is missing or damaged, so that the client downloads it again.
	static EquipConfigsToB? ReadConfigs()
	{
		if (!File.Exists(ConfigPath))
			return null;
		try
		{
			var savedConfigs = EquipConfigsToB.Parser.ParseFrom(File.ReadAllBytes(ConfigPath));
			if (savedConfigs is { Equips: not null, Appearances: not null, Jerseys: not null, Numbers: not null })
				return savedConfigs;
			Log.Warn($"{ConfigPath} is incomplete, downloading it again");
		}
		catch (Exception e) when (e is InvalidProtocolBufferException or IOException or UnauthorizedAccessException)
		{
			Log.Warn($"Can't read {ConfigPath}, downloading it again: {e.Message}");
		}
		return null;
	}

	void HandleVersion(RequestEquipConfig answer)
	{
		if (needSaveConfig || answer.Version != (uint)Archive.GetEquipConfigVersion())
		{
			newVersion = answer.Version;
			PrepareDownload();
		}
		else
			SendConfigs();
	}

	/// <summary>Fills the catalogue with the saved data.</summary>
	public void SendConfigs()
	{
		if (tempConfigs == null)
			return;
		FillConfig(tempConfigs.Equips);
		FillAppearancesConfig(tempConfigs.Appearances, 0);
		FillJerseyConfig(tempConfigs.Jerseys);
		FillJerseyNumberConfig(tempConfigs.Numbers);
	}

	/// <summary>
	/// Loads the list of all equipment. If the server has just sent a new list, saves it to a file, together with the lists of visible
	/// parts, jerseys and jersey numbers. The server sends the equipment last, so the other lists are already complete.
	/// </summary>
	public void FillConfig(EquipConfigsMsg? configsMsg)
	{
		if (configsMsg == null)
			return;
		if (needSaveConfig)
		{
			tempConfigs!.Equips = configsMsg;
			SaveConfigs();
		}
		FillEquipConfig(configsMsg);
		FillCostumeConfig(configsMsg);
		FillBaseAppearancesConfig(configsMsg);
	}

	public void SaveConfigs()
	{
		try
		{
			SafeFile.Write(ConfigPath, tempConfigs.ToByteArray());
			Archive.SetEquipConfigVersion(newVersion);
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			Log.Error(e, "Can't save the equipment catalogue");
		}
		needSaveConfig = false;
		appearanceFlag = 0;
	}
}
