using System.Text.Json;
using Common;

namespace Engine;

/// <summary>Whole numbers and texts that outlive the program, and the private folder that holds them.</summary>
public static class Stored
{
	static Dictionary<string, JsonElement> values = [];
	static bool changed;

	/// <summary>For everything that the game keeps on this machine.</summary>
	public static string Folder { get; private set; } = "";

	static string File => Path.Combine(Folder, "settings.json");

	public static void Open(string folder)
	{
		Folder = Path.GetFullPath(folder);
		Directory.CreateDirectory(Folder);
		values = [];
		changed = false;
		if (!System.IO.File.Exists(File))
			return;
		try
		{
			values = JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(System.IO.File.ReadAllText(File)) ?? [];
		}
		catch (JsonException e)
		{
			var aside = File + ".broken";
			System.IO.File.Move(File, aside, overwrite: true);
			Log.Error($"The settings could not be read and start anew; the old file is {aside}: {e.Message}");
		}
	}

	public static bool Has(string key) => values.ContainsKey(key);

	public static int GetInt(string key, int or = 0) => values.TryGetValue(key, out var v) && v.ValueKind == JsonValueKind.Number && v.TryGetInt32(out var number) ? number : or;

	public static string GetText(string key, string or = "") => values.TryGetValue(key, out var v) && v.ValueKind == JsonValueKind.String ? v.GetString()! : or;

	public static void Set(string key, int value) => Put(key, JsonSerializer.SerializeToElement(value));

	public static void Set(string key, string value) => Put(key, JsonSerializer.SerializeToElement(value));

	static void Put(string key, JsonElement value)
	{
		if (values.TryGetValue(key, out var old) && old.ValueKind == value.ValueKind && old.ToString() == value.ToString())
			return;
		values[key] = value;
		changed = true;
	}

	public static void Remove(string key) => changed |= values.Remove(key);

	/// <param name="keep">keys that stay</param>
	public static void Clear(params string[] keep)
	{
		values = values.Where(v => keep.Contains(v.Key)).ToDictionary();
		changed = true;
	}

	/// <summary>Writes what has changed. The program does it at the end of a frame, so many changes cost one file.</summary>
	public static void Save()
	{
		if (!changed || Folder.Length == 0)
			return;
		changed = false;
		try
		{
			SafeFile.Write(File, JsonSerializer.Serialize(values));
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			Log.Error($"The settings could not be written; the next change tries again: {e.Message}");
		}
	}
}
