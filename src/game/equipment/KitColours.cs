using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>The colour that a shirt has from afar. By it one tells two players apart, on the grass and on their name bars.</summary>
public static class KitColours
{
	/// <summary>Two shirts whose colours lie closer, of a greatest distance of 1.7, look like one team's.</summary>
	const float MaxAlikeDistance = 0.33f;

	/// <summary>Of a shirt that the table leaves out, and of nobody.</summary>
	public static readonly Colour Unknown = new(0.5f, 0.56f, 0.65f);

	static Dictionary<string, Colour>? colours;

	/// <param name="hue">what the shirt is dyed in; 0 for its own colours</param>
	public static Colour Of(Appearance? shirt, float hue = 0)
	{
		colours ??= ReadExcel.Rows("DataDesign/KitColours").ToDictionary(static row => row.Text("shirt"), static row => row.Read("colour", Colour.Parse));
		return hue > 0 ? Dye.ColourOf(hue) : colours.GetValueOrDefault(shirt?.texture.Split('|')[0] ?? "", Unknown);
	}

	public static float Distance(Colour a, Colour b) => Vector4.Distance(a.Vector, b.Vector);

	public static bool Alike(Colour a, Colour b) => Distance(a, b) < MaxAlikeDistance;
}
