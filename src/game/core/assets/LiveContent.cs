using Base;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Applies content files as soon as a developer saves them, while the game runs. If a file is invalid, the game logs the error and keeps
/// using the previous version.
/// </summary>
static class LiveContent
{
	/// <summary>
	/// The functions that reload cached content, each with the start of a path in the content folder. If a file with such a path changes, the
	/// function is called.
	/// </summary>
	static readonly (string Path, Action Reload)[] reloaders =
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

	/// <summary>Reloads changed content files and updates everything that uses them.</summary>
	public static void Apply(string[] files)
	{
		Log.Info($"Reloaded: {string.Join(", ", files)}");
		Assets.Reload(files);
		foreach (var file in files)
			foreach (var (path, reload) in reloaders)
				if (IsBelow(file, path))
					ReloadOrRevert(file, reload);

		if (files.Any(static f => IsBelow(f, "server/")))
			GameProgram.Options.ServerTablesSaved?.Invoke();
		if (files.Any(static f => IsBelow(f, "UIPrefab/") || IsBelow(f, "DataDesign/")))
			ViewManager.Instance.Rebuild(windowsOnly: files.All(static f => IsBelow(f, "UIPrefab/Window/")));
	}

	// Apply the players' attributes to the current match again, because reloading the tuning script resets them.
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

	static void ReloadOrRevert(string file, Action reload)
	{
		if (Try(reload))
			return;
		Assets.Revert(file);
		Try(reload);

		bool Try(Action action)
		{
			try
			{
				action();
				return true;
			}
			catch (Exception e)
			{
				// The message of an InvalidDataException already names the file and line. Any other exception is a bug, so log all its
				// details.
				if (e is InvalidDataException)
					Log.Error(e.Message);
				else
					Log.Error(e, file);
				return false;
			}
		}
	}
}
