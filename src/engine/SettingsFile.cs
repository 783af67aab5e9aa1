using System.Buffers;
using System.Text.Json;
using System.Text.RegularExpressions;
using Base;

namespace Engine;

/// <summary>
/// Saves the settings to disk. They contain the only key to a guest account, so they are saved in two identical files. Even if both files
/// are damaged, intact entries are recovered.
/// </summary>
sealed partial class SettingsFile(string folder)
{
	readonly string[] paths = [Path.Combine(folder, "settings.json"), Path.Combine(folder, "settings.spare.json")];

	/// <summary>Matches a single intact setting in a damaged JSON file.</summary>
	[GeneratedRegex("""
		"\w+"\s*:\s*("([^"\\\uFFFD]|\\.)*"|-?\d+(?=\s*[,}]))
		""")]
	private static partial Regex Entry { get; }

	/// <summary>Whether all settings files were damaged at startup. If so, only the settings that could be recovered are available.</summary>
	public bool Damaged { get; private set; }

	/// <param name="isIntact">
	/// Whether both settings files are intact and identical, or neither exists yet. If not, the settings should be saved again
	/// </param>
	/// <exception cref="IOException">
	/// Thrown if the settings files exist but can't be read. Don't start the game without them, because new settings would overwrite the
	/// player's account key.
	/// </exception>
	public Dictionary<string, object> Read(out bool isIntact)
	{
		var files = paths.Where(File.Exists).Select(path => (Path: path, Text: ReadText(path))).ToArray();
		isIntact = files is [] || files is [var first, var spare] && first.Text == spare.Text;
		Dictionary<string, object> recovered = [];
		foreach (var (path, text) in files)
		{
			if (text == null)
				continue;
			if (Parse(text) is { } values)
				return values;
			isIntact = false;
			BackUpDamaged(path);
			foreach (var (key, value) in Entry.Matches(text).SelectMany(entry => Parse($"{{{entry.Value}}}") ?? []))
				recovered.TryAdd(key, value);
		}
		if (Array.Find(files, copy => copy.Text == null).Path is { } unreadableFile)
			throw new IOException($"The settings in {unreadableFile} can't be read. They contain the key to your account.");
		Damaged = files.Length > 0;
		if (Damaged)
			Log.Error("All settings files are damaged. Recovered entries: "
				+ (recovered.Count > 0 ? string.Join(", ", recovered.Keys) : "none"));
		return recovered;
	}

	static string? ReadText(string path)
	{
		try
		{
			return File.ReadAllText(path);
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			Log.Error($"Can't read {path}: {e.Message}");
			return null;
		}
	}

	/// <summary>
	/// Parses the settings, or returns null if they are damaged. The parser's error isn't logged, because it may quote the account key.
	/// </summary>
	static Dictionary<string, object>? Parse(string text)
	{
		// When .NET reads a file, it replaces invalid UTF-8 bytes with U+FFFD. If the text contains this character, the file is damaged.
		if (text.Contains('\uFFFD'))
			return null;
		try
		{
			using var json = JsonDocument.Parse(text);
			Dictionary<string, object> values = [];
			foreach (var entry in json.RootElement.EnumerateObject())
				values[entry.Name] = entry.Value.ValueKind == JsonValueKind.String ? entry.Value.GetString()! : entry.Value.GetInt32();
			return values;
		}
		catch (Exception e) when (e is JsonException or InvalidOperationException or FormatException)
		{
			return null;
		}
	}

	static void BackUpDamaged(string path) => Fault.Guard(() =>
	{
		File.Copy(path, path + ".broken", overwrite: true);
		Log.Error($"{path} is damaged. A copy was saved as {Path.GetFileName(path)}.broken");
	}, "Backing up the damaged settings");

	public void Write(Dictionary<string, object> values)
	{
		ArrayBufferWriter<byte> bytes = new();
		using (Utf8JsonWriter json = new(bytes))
		{
			json.WriteStartObject();
			foreach (var (key, value) in values)
				if (value is int number)
					json.WriteNumber(key, number);
				else
					json.WriteString(key, (string)value);
			json.WriteEndObject();
		}
		foreach (var path in paths)
			SafeFile.Write(path, bytes.WrittenSpan);
	}
}
