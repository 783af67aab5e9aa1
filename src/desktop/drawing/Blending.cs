namespace Desktop;

/// <summary>How a new colour is combined with the existing one.</summary>
enum Blending
{
	Replace,

	/// <summary>Covers the existing colour according to the alpha value.</summary>
	AlphaBlend,

	/// <summary>Adds both colours, like light.</summary>
	Add,

	/// <summary>Keeps the higher value of each channel.</summary>
	Max,

	/// <summary>Only writes to the depth buffer.</summary>
	DepthOnly,
}
