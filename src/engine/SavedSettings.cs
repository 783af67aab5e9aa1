using Base;

namespace Engine;

/// <summary>Stores the game's settings: numbers and texts that are kept between sessions.</summary>
public static class SavedSettings
{
	/// <summary>How long to wait before the next attempt to save the settings if saving has failed, in seconds.</summary>
	const float RetryPause = 5;

	static Dictionary<string, object> values = [];
	static SettingsFile? file;
	static bool changed;
	static float? lastFailureTime;

	/// <summary>The folder in which the game saves its data on this computer.</summary>
	public static string Folder { get; private set; } = "";

	/// <summary>Whether the saved settings were found damaged when the game started. Some of them may be lost.</summary>
	public static bool Damaged => file is { Damaged: true };

	/// <exception cref="IOException">The settings exist but can't be read.</exception>
	public static void Open(string folder)
	{
		Folder = Path.GetFullPath(folder);
		(values, file, lastFailureTime) = ([], null, null);
		try
		{
			SafeFile.MakePrivateFolder(Folder);
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			Log.Warn($"Can't restrict access to {Folder}: {e.Message}");
		}
		SettingsFile settingsFile = new(Folder);
		values = settingsFile.Read(out var isIntact);
		(file, changed) = (settingsFile, !isIntact);
	}

	public static bool Has(string key) => values.ContainsKey(key);

	public static int GetInt(string key, int fallback = 0) => values.GetValueOrDefault(key) as int? ?? fallback;

	public static string GetText(string key, string fallback = "") => values.GetValueOrDefault(key) as string ?? fallback;

	public static void Set(string key, int value) => Put(key, value);

	public static void Set(string key, string value) => Put(key, value);

	static void Put(string key, object value)
	{
		changed |= !value.Equals(values.GetValueOrDefault(key));
		values[key] = value;
	}

	/// <summary>Deletes the stored settings.</summary>
	/// <param name="keep">
	/// A function that receives the key of a setting and returns true to keep this setting. Without a function, all settings are deleted
	/// </param>
	public static void Clear(Func<string, bool>? keep = null)
	{
		values = values.Where(v => keep?.Invoke(v.Key) == true).ToDictionary();
		changed = true;
	}

	/// <summary>
	/// Saves changed settings at the end of a frame, so that several changes need only one write. After an error, waits a few seconds before
	/// trying again.
	/// </summary>
	public static void SaveWhenDue()
	{
		if (lastFailureTime == null || Clock.RealNow >= lastFailureTime + RetryPause)
			Save();
	}

	/// <summary>Saves changed settings. If saving fails, the changes stay in memory until the next attempt.</summary>
	public static void Save()
	{
		if (!changed || file == null)
			return;
		try
		{
			file.Write(values);
			(changed, lastFailureTime) = (false, null);
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			if (lastFailureTime == null)
				Log.Error($"The settings can't be saved. The game will try again: {e.Message}");
			lastFailureTime = Clock.RealNow;
		}
	}
}
