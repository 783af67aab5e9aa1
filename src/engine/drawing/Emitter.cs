using System.Text.Json;
using System.Text.Json.Serialization;

namespace Engine;

/// <summary>The settings for one kind of particle in a particle effect. Read from the effect's JSON file.</summary>
sealed class Emitter
{
	public string Cell { get; set; } = "glow";

	/// <summary>Whether the particles are blended additively, so that they look like light.</summary>
	[JsonPropertyName("add")]
	public bool IsAdditive { get; set; }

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

	[JsonPropertyName("at")]
	public float[] Position { get; set; } = [0, 0, 0];

	/// <summary>Half the size of the box in which particles start, along x, y and z.</summary>
	[JsonPropertyName("box")]
	public float[] BoxHalfSize { get; set; } = [0, 0, 0];

	[JsonPropertyName("ringed")]
	public float RingRadius { get; set; }

	public float[] Speed { get; set; } = [0, 0];

	/// <summary>
	/// The maximum angle between a particle's direction and the vertical axis, in degrees. If <see cref="MovesForward"/> is set, the angle
	/// is measured from the z axis.
	/// </summary>
	[JsonPropertyName("cone")]
	public float MaxAngle { get; set; }

	[JsonPropertyName("forward")]
	public bool MovesForward { get; set; }

	/// <summary>Whether particles move away from the centre of the effect, almost horizontally.</summary>
	[JsonPropertyName("outward")]
	public bool MovesOutward { get; set; }

	public float Gravity { get; set; }

	public float Drag { get; set; }

	/// <summary>The speed at which particles circle around the vertical axis of the effect, in degrees per second.</summary>
	public float Orbit { get; set; }

	public float[] Size { get; set; } = [1, 1];

	/// <summary>
	/// How the size of a particle changes over its lifetime. Each pair contains the age (from 0 to 1) and the factor by which the size is
	/// multiplied.
	/// </summary>
	[JsonPropertyName("grow")]
	public float[][] ScaleOverLife { get; set; } = [[0, 1]];

	[JsonPropertyName("alpha")]
	public float[][] AlphaOverLife { get; set; } = [[0, 1]];

	/// <summary>The colours that a particle passes through during its lifetime.</summary>
	[JsonPropertyName("colour")]
	public string[] ColourCodes { get; set; } = ["#ffffff"];

	/// <summary>If this list isn't empty, each particle has a random colour from it, and <see cref="ColourCodes"/> is ignored.</summary>
	[JsonPropertyName("pick")]
	public string[] RandomColourCodes { get; set; } = [];

	[JsonPropertyName("turn")]
	public float[] Rotation { get; set; } = [0, 0];

	public float[] Spin { get; set; } = [0, 0];

	/// <summary>The maximum random rotation that is added to <see cref="Rotation"/>, in degrees. It can be in either direction.</summary>
	[JsonPropertyName("lean")]
	public float RotationSpread { get; set; }

	/// <summary>How much a particle is stretched in the direction in which it moves. Faster particles are stretched more.</summary>
	public float Stretch { get; set; }

	[JsonPropertyName("wide")]
	public float WidthScale { get; set; } = 1;

	[JsonPropertyName("tall")]
	public float HeightScale { get; set; } = 1;

	/// <summary>Whether the images of the particles stay vertical when the camera is tilted.</summary>
	[JsonPropertyName("upright")]
	public bool StaysUpright { get; set; }

	/// <summary>Whether the position of a particle refers to its lower edge instead of its centre.</summary>
	[JsonPropertyName("root")]
	public bool IsAnchoredAtBottom { get; set; }

	/// <summary>
	/// The orientation of the particles: "ground" for horizontal, "front" for parallel to the goal line, or empty to face the camera.
	/// </summary>
	[JsonPropertyName("flat")]
	public string Orientation { get; set; } = "";

	/// <summary>Whether particles stay at their position in the world when the effect moves, like a trail of smoke.</summary>
	[JsonPropertyName("trail")]
	public bool StaysInWorld { get; set; }

	/// <summary>
	/// How particles with several images are animated. "life" plays all images once during the particle's lifetime. A number is the frame
	/// rate, in images per second. Without a value, each particle shows one random image.
	/// </summary>
	[JsonPropertyName("frames")]
	public JsonElement FrameAnimation { get; set; }

	internal Colour[] ColoursOverLife = [], RandomColours = [];
	internal float FramesPerSecond;
	internal bool PlaysFramesOnce;

	/// <summary>
	/// Prepares the settings of a particle effect after its JSON file was read. Parses the colours, and mirrors the x axis, because effect
	/// files use right-handed coordinates, but the scene uses left-handed ones.
	/// </summary>
	internal Emitter Prepare()
	{
		ColoursOverLife = [.. ColourCodes.Select(Engine.Colour.Parse)];
		RandomColours = [.. RandomColourCodes.Select(Engine.Colour.Parse)];
		PlaysFramesOnce = FrameAnimation.ValueKind == JsonValueKind.String;
		FramesPerSecond = FrameAnimation.ValueKind == JsonValueKind.Number ? FrameAnimation.GetSingle() : 0;
		Position = [-Position[0], Position[1], Position[2]];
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
