using Engine;

namespace ZT4.Client;

/// <summary>Small helps for screens.</summary>
public static class UITools
{
	/// <summary>Sets a text and shrinks it until it fits.</summary>
	public static void AdaptText(Text textCop, string text, float? width = null, float? height = null)
	{
		textCop.Value = text;
		textCop.Node.LocalScale = System.Numerics.Vector3.One;
		var size = textCop.NaturalSize;
		if (width < size.X)
			textCop.Node.LocalScale = new(width.Value / size.X);
		else if (height < size.Y)
			textCop.Node.LocalScale = new(height.Value / size.Y);
	}
}
