namespace ZT4.Client;

/// <summary>
/// Finds the Lua scripts that play the visual effects of some clothes and balls. In the table of scripts, clothes are identified by their
/// models, but balls by their textures, because all balls share one model.
/// </summary>
static class PartScripts
{
	static Dictionary<string, string>? scripts;

	/// <summary>Returns the name of an item's script, or null if it has none.</summary>
	public static string? Find(string look) => (scripts ??= Read()).GetValueOrDefault(look);

	public static void Reload() => scripts = Read();

	static Dictionary<string, string> Read() =>
		ReadExcel.Rows("DataDesign/PartScripts").ToDictionary(static row => row.Text("look"), static row => row.Text("script"));
}
