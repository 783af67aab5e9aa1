namespace Desktop;

/// <summary>The blend mode: how a drawn colour is combined with the existing colour of a pixel.</summary>
enum Blending
{
	Replace,

	/// <summary>Mixes both colours according to the alpha value of the drawn colour.</summary>
	AlphaBlend,

	/// <summary>Adds both colours, like light.</summary>
	Add,

	/// <summary>Keeps the higher value of each channel.</summary>
	Max,

	/// <summary>Only writes to the depth buffer.</summary>
	DepthOnly,
}
