using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Shows what designers save while the game runs. A file that cannot be used is logged, and its last good version stays.</summary>
static class LiveContent
{
	/// <summary>Who keeps what he has made of a file, by the start of its path. All others read theirs whenever they need it.</summary>
	static readonly (string Path, Action ReadAnew)[] reloaders =
	[
		("GameConfigurations.", ReloadTuning),
		("DataDesign/MTF.", static () => TextManager.Instance.LoadHintTexts(TextManager.Instance.currentLangType)),
		("DataDesign/Languages.", static () => TextManager.Instance.ReadLanguages()),
		("DataDesign/Tips.", static () => TipTextManager.Instance.LoadHintTexts()),
		("DataDesign/Skill", static () => SkillManager.Instance.ReadTablesAnew()),
		("DataDesign/PartScripts.", PartScripts.ReadAnew),
		("DataDesign/PVE.", static () => PVEServer.Instance.LoadLevelSettings()),
		("DataDesign/HeadIcon.", static () => DataCenter.Instance.HeadIconList.Clear()),
		("DataDesign/GeoLite2", static () => CountryInfo.Instance.Init()),
		("DataDesign/Store_ChestTutorial.", static () => StoreManager.Instance.GetChestStoreGuideConfig()),
	];

	/// <param name="files">below the content folder</param>
	public static void Apply(string[] files)
	{
		Log.Info($"Reloaded: {string.Join(", ", files)}");
		Assets.Reload(files);
		foreach (var file in files)
			foreach (var (path, readAnew) in reloaders)
				if (IsBelow(file, path))
					ReloadOrRevert(file, readAnew);

		if (files.Any(static f => IsBelow(f, "server/")))
			GameProgram.Options.ServerTablesSaved?.Invoke();
		if (files.Any(static f => IsBelow(f, "UIPrefab/") || IsBelow(f, "DataDesign/")))
			ViewManager.Instance.Rebuild(windowsOnly: files.All(static f => IsBelow(f, "UIPrefab/Window/")));
	}

	// Matches and career levels go on with the values that follow from their players' attributes.
	static void ReloadTuning()
	{
		GameConfigurations.Instance.Reload();
		if (Game.Instance.GameType == GAME_TYPE.GAME_PVE)
			PVEServer.Instance.ApplyPlayerData();
		if (!ViewManager.Instance.IsWidgetShow(WidgetID.ScoreBoard))
			return;
		Player.GetMyPlayer()?.RecalBaseAbilities();
		Player.GetOppPlayer()?.RecalBaseAbilities();
	}

	static bool IsBelow(string file, string path) => file.StartsWith(path, StringComparison.Ordinal);

	static void ReloadOrRevert(string file, Action readAnew)
	{
		if (Try(readAnew))
			return;
		Assets.Revert(file);
		Try(readAnew);

		bool Try(Action read)
		{
			try
			{
				read();
				return true;
			}
			catch (Exception e)
			{
				// What is wrong in a file says where; anything else is a fault of the program.
				if (e is InvalidDataException)
					Log.Error(e.Message);
				else
					Log.Error(e, file);
				return false;
			}
		}
	}
}
