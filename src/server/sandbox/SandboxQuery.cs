namespace Server;

/// <summary>Reads the parameters in the query string of a URL.</summary>
sealed class SandboxQuery
{
	readonly Dictionary<string, string> values = [];

	public SandboxQuery(string query)
	{
		foreach (var pair in query.Split('&', StringSplitOptions.RemoveEmptyEntries))
		{
			var parts = pair.Split('=', 2);
			values[Decode(parts[0])] = parts.Length == 2 ? Decode(parts[1]) : "";
		}
	}

	static string Decode(string part) => Uri.UnescapeDataString(part.Replace('+', ' '));

	/// <summary>Returns the value of a parameter, or an empty string if it is missing.</summary>
	public string this[string name] => values.GetValueOrDefault(name, "");

	public override string ToString() => string.Join("  ", values.Select(static w => $"{w.Key}: {w.Value}"));
}
