using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Finds the main colour of a jersey, and compares the colours of two jerseys.</summary>
public static class KitColours
{
	/// <summary>
	/// Two jersey colours look too similar if the distance between them is below this value. Black and white have a distance of 1.7.
	/// </summary>
	const float MaxSimilarDistance = 0.33f;

	/// <summary>The colour that is used if a player has no jersey, or if its colour is unknown.</summary>
	public static readonly Colour Unknown = new(0.5f, 0.56f, 0.65f);

	static Dictionary<string, Colour>? colours;

	/// <param name="hue">The hue in which the jersey is dyed, in degrees, or 0 for its original colour</param>
	public static Colour Of(Appearance? shirt, float hue = 0)
	{
		colours ??= ReadExcel.Rows("DataDesign/KitColours")
			.ToDictionary(static row => row.Text("shirt"), static row => row.Read("colour", Colour.Parse));
		return hue > 0 ? Dye.ColourOf(hue) : colours.GetValueOrDefault(shirt?.texture.Split('|')[0] ?? "", Unknown);
	}

	public static float Distance(Colour a, Colour b) => Vector4.Distance(a.Vector, b.Vector);

	public static bool AreSimilar(Colour a, Colour b) => Distance(a, b) < MaxSimilarDistance;
}
