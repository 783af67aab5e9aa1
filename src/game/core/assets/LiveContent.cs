using Base;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Applies content files as soon as they are saved, while the game runs. If a file is invalid, the error is logged and the previous version
/// stays in use.
/// </summary>
static class LiveContent
{
	/// <summary>The functions that reload cached content, and the files to which they apply. Other files aren't cached.</summary>
	static readonly (string Path, Action ReadAnew)[] reloaders =
	[
		("GameConfigurations.", ReloadTuning),
		("DataDesign/MTF.", static () => TextManager.Instance.LoadHintTexts(TextManager.Instance.currentLangType)),
		("DataDesign/Languages.", static () => TextManager.Instance.ReadLanguages()),
		("DataDesign/Tips.", static () => TipTextManager.Instance.LoadHintTexts()),
		("DataDesign/Skill", static () => SkillManager.Instance.ReloadTables()),
		("DataDesign/PartScripts.", PartScripts.Reload),
		("DataDesign/PVE.", static () => PVEServer.Instance.LoadLevelSettings()),
		("DataDesign/HeadIcon.", static () => DataCenter.Instance.HeadIconList.Clear()),
		("DataDesign/GeoLite2", static () => CountryInfo.Instance.Init()),
		("DataDesign/Store_ChestTutorial.", static () => StoreManager.Instance.GetChestStoreGuideConfig()),
	];

	/// <summary>Reloads changed files and updates everything that uses them.</summary>
	/// <param name="files">Paths relative to the content folder</param>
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

	// Reloading the tuning script discards the effects of the players' attributes, so apply them to the current match again.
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
				// The message of an InvalidDataException contains the file and the line. All other exceptions are
				// bugs, so log them in full.
				if (e is InvalidDataException)
					Log.Error(e.Message);
				else
					Log.Error(e, file);
				return false;
			}
		}
	}
}
