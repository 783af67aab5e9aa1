namespace Desktop;

/// <summary>How a colour that is drawn meets the one that is there.</summary>
enum Mix
{
	Replace,

	/// <summary>Covers it as far as its own cover says.</summary>
	Over,

	/// <summary>Adds light.</summary>
	Add,

	/// <summary>The larger of the two stays.</summary>
	Larger,

	/// <summary>Leaves the colour alone: only depth is drawn.</summary>
	Keep,
}
