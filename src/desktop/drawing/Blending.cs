namespace Desktop;

/// <summary>The blend mode: how a drawn colour is combined with the existing colour of a pixel.</summary>
enum Blending
{
	Replace,

	/// <summary>Blends the drawn colour with the pixel's existing colour, according to the alpha value of the drawn colour.</summary>
	AlphaBlend,

	/// <summary>Adds the drawn colour to the pixel's existing colour, like light.</summary>
	Add,

	/// <summary>Compares the drawn colour with the pixel's existing colour, and keeps the higher value of each colour channel.</summary>
	Max,

	/// <summary>Only writes to the depth buffer.</summary>
	DepthOnly,
}
