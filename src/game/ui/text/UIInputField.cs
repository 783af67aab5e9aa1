using System.Text.RegularExpressions;
using Engine;

namespace ZT4.Client;

/// <summary>A text field that rejects emojis, symbols such as ✂, and rare characters outside the Basic Multilingual Plane.</summary>
public sealed class UIInputField : InputField
{
	readonly List<Regex> patterns = [];

	protected override void OnCreated()
	{
		base.OnCreated();
		AddPatterns(@"\p{Cs}");
		AddPatterns("[\u2702-\u27B0]");
		Validate = (_, _, character) => patterns.Exists(p => p.IsMatch(character.ToString())) ? '\0' : character;
	}

	/// <summary>Rejects all characters that match a regular expression.</summary>
	public void AddPatterns(string s) => patterns.Add(new(s));
}
