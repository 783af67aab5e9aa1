using Base;

namespace Engine;

/// <summary>Whole numbers and texts that outlive the program, and the private folder that holds them.</summary>
public static class Stored
{
	/// <summary>Seconds after which a disk that took nothing is tried again.</summary>
	const float RetryPause = 5;

	static Dictionary<string, object> values = [];
	static SettingsFile? file;
	static bool changed;
	static float? failedAt;

	/// <summary>For everything that the game keeps on this machine.</summary>
	public static string Folder { get; private set; } = "";

	/// <summary>Values may have been lost since the last start.</summary>
	public static bool Damaged => file is { Damaged: true };

	/// <exception cref="IOException">Settings are there and cannot be read.</exception>
	public static void Open(string folder)
	{
		Folder = Path.GetFullPath(folder);
		(values, file, failedAt) = ([], null, null);
		try
		{
			SafeFile.MakePrivateFolder(Folder);
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			Log.Warn($"{Folder} cannot be made private: {e.Message}");
		}
		SettingsFile found = new(Folder);
		values = found.Read(out var whole);
		(file, changed) = (found, !whole);
	}

	public static bool Has(string key) => values.ContainsKey(key);

	public static int GetInt(string key, int or = 0) => values.GetValueOrDefault(key) as int? ?? or;

	public static string GetText(string key, string or = "") => values.GetValueOrDefault(key) as string ?? or;

	public static void Set(string key, int value) => Put(key, value);

	public static void Set(string key, string value) => Put(key, value);

	static void Put(string key, object value)
	{
		changed |= !value.Equals(values.GetValueOrDefault(key));
		values[key] = value;
	}

	/// <param name="keep">tells which keys stay; null for none</param>
	public static void Clear(Func<string, bool>? keep = null)
	{
		values = values.Where(v => keep?.Invoke(v.Key) == true).ToDictionary();
		changed = true;
	}

	/// <summary>For the end of each frame, so that many changes cost one write. A disk that took nothing is left alone for a while.</summary>
	public static void SaveWhenDue()
	{
		if (failedAt == null || Clock.RealNow >= failedAt + RetryPause)
			Save();
	}

	/// <summary>Writes what has changed. What the disk does not take stays in memory for the next time.</summary>
	public static void Save()
	{
		if (!changed || file == null)
			return;
		try
		{
			file.Write(values);
			(changed, failedAt) = (false, null);
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			if (failedAt == null)
				Log.Error($"The settings could not be written; the game keeps trying: {e.Message}");
			failedAt = Clock.RealNow;
		}
	}
}
