using System.Text.RegularExpressions;
using Engine;

namespace ZT4.Client;

/// <summary>A text field that rejects characters the game can't display, such as emojis.</summary>
public sealed class UIInputField : InputField
{
	readonly List<Regex> patterns = [];

	protected override void OnCreated()
	{
		base.OnCreated();
		AddPatterns(@"\p{Cs}");
		AddPatterns("[\u2702-\u27B0]");
		Validate = (_, _, sign) => patterns.Exists(p => p.IsMatch(sign.ToString())) ? '\0' : sign;
	}

	/// <summary>Adds a regular expression. Characters that match it are rejected.</summary>
	public void AddPatterns(string s) => patterns.Add(new(s));
}
