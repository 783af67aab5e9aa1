using Engine;

namespace ZT4.Client;

/// <summary>Settings for the CurvedText component on the same node, which reads them whenever the text becomes visible.</summary>
public sealed class CurvedTextHelper : Component
{
	public int step { get; set; }

	/// <summary>The radius of the circle, in canvas units.</summary>
	public float curvedRadius { get; set; } = 100;

	/// <summary>The spacing between the characters of the curved text, relative to the normal spacing.</summary>
	public float curvedFontSpaceScale { get; set; } = 1;
}
