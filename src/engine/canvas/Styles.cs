using System.Globalization;
using System.Runtime.CompilerServices;
using System.Xml.Linq;

namespace Engine;

/// <summary>
/// The tokens of UIPrefab/styles.xml: colours, fonts and sizes of type by name. Any attribute of a template may say "$gold" for
/// one, and "$gold 60%" for a colour that covers less.
/// </summary>
public static class Styles
{
	static readonly ConditionalWeakTable<XElement, Dictionary<string, string>> read = [];

	/// <summary>For code that changes a colour with a state.</summary>
	public static Colour Colour(string token) => Engine.Colour.Parse(Resolve("$" + token));

	/// <summary>What a token stands for; any other value is itself.</summary>
	internal static string Resolve(string value)
	{
		if (value is not ['$', >= 'a' and <= 'z', ..])
			return value;
		var words = value[1..].Split(' ');
		var meaning = Tokens().GetValueOrDefault(words[0]) ?? throw new FormatException($"no token \"{words[0]}\"");
		return words is [_, [.. var percent, '%']] ? $"{meaning}{(int)MathF.Round(float.Parse(percent, CultureInfo.InvariantCulture) * 2.55f):X2}" : meaning;
	}

	// They are read once for each version of the file that the assets hand out.
	static Dictionary<string, string> Tokens() => Assets.Load<XElement>(Template.StylesPath) is { } file
		? read.GetValue(file, static xml => xml.Elements("Tokens").Elements().Attributes().ToDictionary(token => token.Name.LocalName, token => token.Value))
		: [];
}
