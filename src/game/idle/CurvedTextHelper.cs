using Engine;

namespace ZT4.Client;

/// <summary>Settings for the CurvedText on the same node. They are applied whenever the text becomes visible.</summary>
public sealed class CurvedTextHelper : Component
{
	public int step { get; set; }

	/// <summary>The radius of the circle, in canvas units.</summary>
	public float curvedRadius { get; set; } = 100;

	/// <summary>The spacing between characters. Values above 1 increase it.</summary>
	public float curvedFontSpaceScale { get; set; } = 1;
}
