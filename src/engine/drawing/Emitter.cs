using System.Text.Json;

namespace Engine;

/// <summary>The settings for one kind of particle in a particle effect. Read from the effect's JSON file.</summary>
sealed class Emitter
{
	public string Cell { get; set; } = "glow";

	/// <summary>Whether the particles are blended additively, so that they look like light.</summary>
	public bool Add { get; set; }

	/// <summary>
	/// The number of particles that are emitted together as soon as <see cref="Delay"/> has passed. <see cref="Rate"/> sets how many more are
	/// emitted per second.
	/// </summary>
	public int Burst { get; set; }

	public float Rate { get; set; }

	public float Delay { get; set; }

	/// <summary>
	/// How long particles are emitted after the delay, in seconds, or null for the whole length of the effect. Looping effects ignore this
	/// value.
	/// </summary>
	public float? Length { get; set; }

	public float[] Life { get; set; } = [1, 1];

	public float[] At { get; set; } = [0, 0, 0];

	/// <summary>Half the size of the box in which particles start, along x, y and z.</summary>
	public float[] Box { get; set; } = [0, 0, 0];

	public float Ringed { get; set; }

	public float[] Speed { get; set; } = [0, 0];

	/// <summary>
	/// The maximum angle between a particle's direction and the vertical axis, in degrees. If <see cref="Forward"/> is set, the angle is
	/// measured from the z axis.
	/// </summary>
	public float Cone { get; set; }

	public bool Forward { get; set; }

	/// <summary>Whether particles move away from the centre of the effect, almost horizontally.</summary>
	public bool Outward { get; set; }

	public float Gravity { get; set; }

	public float Drag { get; set; }

	/// <summary>The speed at which particles circle around the vertical axis of the effect, in degrees per second.</summary>
	public float Orbit { get; set; }

	public float[] Size { get; set; } = [1, 1];

	/// <summary>
	/// How the size of a particle changes over its lifetime. Each pair contains the age (from 0 to 1) and the factor by which the size is
	/// multiplied.
	/// </summary>
	public float[][] Grow { get; set; } = [[0, 1]];

	public float[][] Alpha { get; set; } = [[0, 1]];

	/// <summary>The colours that a particle passes through during its lifetime.</summary>
	public string[] Colour { get; set; } = ["#ffffff"];

	/// <summary>If this list isn't empty, each particle has a random colour from it, and <see cref="Colour"/> is ignored.</summary>
	public string[] Pick { get; set; } = [];

	public float[] Turn { get; set; } = [0, 0];

	public float[] Spin { get; set; } = [0, 0];

	/// <summary>The maximum random rotation that is added to <see cref="Turn"/>, in degrees. It can be in either direction.</summary>
	public float Lean { get; set; }

	/// <summary>How much a particle is stretched in the direction in which it moves. Faster particles are stretched more.</summary>
	public float Stretch { get; set; }

	public float Wide { get; set; } = 1;

	public float Tall { get; set; } = 1;

	/// <summary>Whether the images of the particles stay vertical when the camera is tilted.</summary>
	public bool Upright { get; set; }

	/// <summary>Whether the position of a particle refers to its lower edge instead of its centre.</summary>
	public bool Root { get; set; }

	/// <summary>
	/// The orientation of the particles: "ground" for horizontal, "front" for parallel to the goal line, or empty to face the camera.
	/// </summary>
	public string Flat { get; set; } = "";

	/// <summary>Whether particles stay at their position in the world when the effect moves, like a trail of smoke.</summary>
	public bool Trail { get; set; }

	/// <summary>
	/// How particles with several images are animated. "life" plays all images once during the particle's lifetime. A number is the frame
	/// rate, in images per second. Without a value, each particle shows one random image.
	/// </summary>
	public JsonElement Frames { get; set; }

	internal Colour[] Colours = [], Picks = [];
	internal float FramesPerSecond;
	internal bool FramesOverLife;

	/// <summary>
	/// Prepares the settings of a particle effect after its JSON file was read. Parses the colours, and mirrors the x axis, because effect
	/// files use right-handed coordinates, but the scene uses left-handed ones.
	/// </summary>
	internal Emitter Prepare()
	{
		Colours = [.. Colour.Select(Engine.Colour.Parse)];
		Picks = [.. Pick.Select(Engine.Colour.Parse)];
		FramesOverLife = Frames.ValueKind == JsonValueKind.String;
		FramesPerSecond = Frames.ValueKind == JsonValueKind.Number ? Frames.GetSingle() : 0;
		At = [-At[0], At[1], At[2]];
		Orbit = -Orbit;
		return this;
	}

	public static float Interpolate(float[][] keys, float age)
	{
		for (var i = 1; i < keys.Length; i++)
			if (age <= keys[i][0])
				return keys[i - 1][1] + (keys[i][1] - keys[i - 1][1]) * (age - keys[i - 1][0]) / (keys[i][0] - keys[i - 1][0]);
		return keys[^1][1];
	}
}
