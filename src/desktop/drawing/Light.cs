using System.Numerics;
using System.Text.Json;

namespace Desktop;

/// <summary>The lighting of a stadium, as used by the shaders.</summary>
/// <param name="Haze">The colour of the haze, from 0 to 1 for red, green and blue</param>
/// <param name="HazeRange">
/// The distance from the camera at which the haze starts, and the additional distance at which it hides half of an object's colour, in
/// metres
/// </param>
/// <param name="Shadow">The darkness of the shadows from each light in <see cref="ShadowDirs"/></param>
/// <param name="LampBrightness">The brightness of the floodlights</param>
/// <param name="StandBrightness">The brightness of the stands, relative to the pitch</param>
sealed record Light(Vector3 KeyDir, Vector3 Key, Vector3 Sky, Vector3 Ground, Vector3 Rim, Vector3 Haze, Vector2 HazeRange,
	Vector4 Shadow, float LampBrightness, float StandBrightness)
{
	public static readonly Light Night = new(new(0.42f, 0.78f, -0.46f), new(1.00f, 0.98f, 0.92f), new(0.25f, 0.33f, 0.58f), new(0.12f, 0.20f, 0.10f),
		new(0.62f, 0.74f, 1.05f), new(0.13f, 0.21f, 0.52f), new(28, 190), new(0.40f, 0.30f, 0.24f, 0.42f), 1, 0.52f);

	public static Light Read(JsonElement e)
	{
		float[] Numbers(string name) => [.. e.GetProperty(name).EnumerateArray().Select(x => x.GetSingle())];
		Vector3 Vector(string name) => Numbers(name) is [var x, var y, var z] ? new(x, y, z) : default;
		float[] range = Numbers("hazeRange"), shadow = Numbers("shadow");
		return new(Engine.GlbFile.Mirror(Vector("keyDir")), Vector("key"), Vector("sky"), Vector("ground"), Vector("rim"), Vector("haze"),
			new(range[0], range[1]), new(shadow[0], shadow[1], shadow[2], shadow[3]),
			e.GetProperty("lamps").GetSingle(), e.GetProperty("stands").GetSingle());
	}

	/// <summary>
	/// The directions towards the lights that cast shadows. The last light is directly above and only creates contact shadows.
	/// </summary>
	public Vector3[] ShadowDirs { get; } = [KeyDir, new(-0.55f, 0.75f, -0.40f), new(-0.10f, 0.72f, 0.56f), Vector3.UnitY];

	public Raylib_cs.Color HazeColour => MeshPainter.ToRaylibColor(new(Haze.X, Haze.Y, Haze.Z));

	/// <summary>How strongly the image is darkened towards its corners (vignette).</summary>
	public float Vignette => 0.05f + 0.09f * LampBrightness;
}
