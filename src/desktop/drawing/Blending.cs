namespace Desktop;

/// <summary>How a colour that is drawn meets the one that is there.</summary>
enum Blending
{
	Replace,

	/// <summary>Covers it as far as its own cover says.</summary>
	AlphaBlend,

	/// <summary>Adds light.</summary>
	Add,

	/// <summary>The larger of the two stays.</summary>
	Max,

	/// <summary>Leaves the colour alone: only depth is drawn.</summary>
	DepthOnly,
}
