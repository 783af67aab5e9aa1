using System.Text.RegularExpressions;
using Engine;

namespace ZT4.Client;

/// <summary>An input field that refuses signs the game cannot write, such as emoji.</summary>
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

	/// <summary>A typed sign that matches is refused.</summary>
	public void AddPatterns(string s) => patterns.Add(new(s));
}
