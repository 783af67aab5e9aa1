using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Returns the main colour of a jersey. It helps to tell the two players apart, on the pitch and on their name bars.</summary>
public static class KitColours
{
	/// <summary>Two jersey colours with a smaller distance than this look alike. The largest possible distance is 1.7.</summary>
	const float MaxAlikeDistance = 0.33f;

	/// <summary>The colour for players without a jersey, and for jerseys that the table doesn't list.</summary>
	public static readonly Colour Unknown = new(0.5f, 0.56f, 0.65f);

	static Dictionary<string, Colour>? colours;

	/// <param name="hue">The hue that the jersey is dyed in, or 0 for its original colours</param>
	public static Colour Of(Appearance? shirt, float hue = 0)
	{
		colours ??= ReadExcel.Rows("DataDesign/KitColours").ToDictionary(static row => row.Text("shirt"), static row => row.Read("colour", Colour.Parse));
		return hue > 0 ? Dye.ColourOf(hue) : colours.GetValueOrDefault(shirt?.texture.Split('|')[0] ?? "", Unknown);
	}

	public static float Distance(Colour a, Colour b) => Vector4.Distance(a.Vector, b.Vector);

	public static bool Alike(Colour a, Colour b) => Distance(a, b) < MaxAlikeDistance;
}
