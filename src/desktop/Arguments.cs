using System.Globalization;

namespace Desktop;

/// <summary>What the command line says: "--name value" pairs and plain switches.</summary>
sealed class Arguments(string[] words)
{
	public bool Has(string name) => words.Contains("--" + name);

	public string? Text(string name) => Array.IndexOf(words, "--" + name) is >= 0 and var i && i + 1 < words.Length ? words[i + 1] : null;

	public int Number(string name, int or) => int.TryParse(Text(name), NumberStyles.Integer, CultureInfo.InvariantCulture, out var n) ? n : or;
}
