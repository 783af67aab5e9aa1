using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Loads the equipment catalogue. It's saved in a file, and only downloaded if the server has a newer version.
partial class EquipManager
{
	EquipConfigsToB? tempConfigs;
	bool needSaveConfig;

	/// <summary>The version of the equipment catalogue that is being downloaded.</summary>
	uint newVersion;

	// How to save the next styles that the server sends: 1 replaces the saved ones, 2 adds to them, 0 doesn't save them.
	int appearanceFlag;

	static string ConfigPath => Path.Combine(Stored.Folder, "ec.cf");

	void LoadConfigs()
	{
		equipConfigInited = costumeConfigInited = jerseyConfigInited = numberConfigInited = baseAppearanceConfigInited = false;
		equipInited = baseAppearanceInited = costumeInited = jerseyInited = numberInited = false;
		// After a disconnect, these requests must be sent again.
		refreshing = refreshingExpiredNumber = false;
		if (!needSaveConfig && ReadConfigs() is { } kept)
		{
			tempConfigs = kept;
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

	// Returns null if the saved catalogue is damaged or incomplete. The server then sends all equipment again.
	static EquipConfigsToB? ReadConfigs()
	{
		if (!File.Exists(ConfigPath))
			return null;
		try
		{
			var kept = EquipConfigsToB.Parser.ParseFrom(File.ReadAllBytes(ConfigPath));
			if (kept is { Equips: not null, Appearances: not null, Jerseys: not null, Numbers: not null })
				return kept;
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

	/// <summary>Stores the equipment that the server has sent. This is the last message of the catalogue, so the file can be saved
	/// now.</summary>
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
