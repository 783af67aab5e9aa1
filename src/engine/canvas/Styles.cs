using System.Globalization;
using System.Runtime.CompilerServices;
using System.Xml.Linq;

namespace Engine;

/// <summary>
/// Reads the style tokens from UIPrefab/styles.xml: named colours, fonts and font sizes. Template attributes use them as "$gold", or as
/// "$gold 60%" for a transparent colour.
/// </summary>
public static class Styles
{
	static readonly ConditionalWeakTable<XElement, Dictionary<string, string>> tokensByFile = [];

	/// <summary>Returns the colour of a style token, for code that changes the colour of a widget.</summary>
	public static Colour Colour(string token) => Engine.Colour.Parse(Resolve("$" + token));

	/// <summary>Returns the value of a style token, such as the colour code for "$gold". Any other text is returned unchanged.</summary>
	internal static string Resolve(string value)
	{
		if (value is not ['$', >= 'a' and <= 'z', ..])
			return value;
		var words = value[1..].Split(' ');
		var resolved = Tokens().GetValueOrDefault(words[0]) ?? throw new FormatException($"unknown token \"{words[0]}\"");
		return words is [_, [.. var percent, '%']]
			? $"{resolved}{(int)MathF.Round(float.Parse(percent, CultureInfo.InvariantCulture) * 2.55f):X2}"
			: resolved;
	}

	// Returns the named colours, fonts and font sizes from styles.xml. Developers can edit
	// this file while the game runs, so it's parsed again when it changes.
	static Dictionary<string, string> Tokens() => Assets.Load<XElement>(Template.StylesPath) is { } file
		? tokensByFile.GetValue(file, static xml => xml.Elements("Tokens").Elements().Attributes()
			.ToDictionary(token => token.Name.LocalName, token => token.Value))
		: [];
}
