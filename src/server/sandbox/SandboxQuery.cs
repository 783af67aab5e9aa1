namespace Server;

/// <summary>What stands behind the question mark of an address.</summary>
sealed class SandboxQuery
{
	readonly Dictionary<string, string> words = [];

	public SandboxQuery(string query)
	{
		foreach (var pair in query.Split('&', StringSplitOptions.RemoveEmptyEntries))
		{
			var parts = pair.Split('=', 2);
			words[Plain(parts[0])] = parts.Length == 2 ? Plain(parts[1]) : "";
		}
	}

	static string Plain(string part) => Uri.UnescapeDataString(part.Replace('+', ' '));

	/// <summary>Empty for a word that is not there.</summary>
	public string this[string name] => words.GetValueOrDefault(name, "");

	public override string ToString() => string.Join("  ", words.Select(static w => $"{w.Key}: {w.Value}"));
}
