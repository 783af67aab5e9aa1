using Engine;

namespace ZT4.Client;

/// <summary>What the template says about the <see cref="CurvedText"/> on the same object, which takes it over each time it shows.</summary>
public sealed class CurvedTextHelper : Component
{
	public int step { get; set; }

	/// <summary>Canvas units.</summary>
	public float curvedRadius { get; set; } = 100;

	/// <summary>Above 1 the signs stand wider apart.</summary>
	public float curvedFontSpaceScale { get; set; } = 1;
}
