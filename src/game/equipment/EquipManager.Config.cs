using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// The catalogue is large and seldom changes: it is kept in a file and only asked for when the server has a newer one.
partial class EquipManager
{
	EquipConfigsToB? tempConfigs;
	bool needSaveConfig;

	/// <summary>The server's version of the catalogue that is on its way. It counts once the catalogue is kept.</summary>
	uint newVersion;

	// How the next appearance message enters what will be saved: 1 replaces, 2 adds, 0 does not.
	int appearanceFlag;

	static string ConfigPath => Path.Combine(Stored.Folder, "ec.cf");

	void LoadConfigs()
	{
		equipConfigInited = costumeConfigInited = jerseyConfigInited = numberConfigInited = baseAppearanceConfigInited = false;
		equipInited = baseAppearanceInited = costumeInited = jerseyInited = numberInited = false;
		// What the link has cut off is asked for anew.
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

	// A file that is damaged or lacks a part counts as none, so that the server sends everything again.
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

	/// <summary>Fills the whole catalogue from what was kept.</summary>
	public void SendConfigs()
	{
		if (tempConfigs == null)
			return;
		FillConfig(tempConfigs.Equips);
		FillAppearancesConfig(tempConfigs.Appearances, 0);
		FillJerseyConfig(tempConfigs.Jerseys);
		FillJerseyNumberConfig(tempConfigs.Numbers);
	}

	/// <summary>The server sends this part last, so the file is written here.</summary>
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
			Log.Error(e, "Saving the equipment catalogue");
		}
		needSaveConfig = false;
		appearanceFlag = 0;
	}
}
