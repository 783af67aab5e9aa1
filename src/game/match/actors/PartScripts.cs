namespace ZT4.Client;

/// <summary>Which worn things have a script: by the model of a garment, by the picture of a ball, since all balls share one model.</summary>
static class PartScripts
{
	static Dictionary<string, string>? scripts;

	/// <summary>Null when the thing has none.</summary>
	public static string? Find(string look) => (scripts ??= Read()).GetValueOrDefault(look);

	public static void Reload() => scripts = Read();

	static Dictionary<string, string> Read() =>
		ReadExcel.Rows("DataDesign/PartScripts").ToDictionary(static row => row.Text("look"), static row => row.Text("script"));
}
