using System.Text.Json;

namespace Engine;

/// <summary>The settings for one kind of particle, as stored in an effect file.</summary>
sealed class Emitter
{
	public string Cell { get; set; } = "glow";

	/// <summary>Whether particles are blended additively, like light.</summary>
	public bool Add { get; set; }

	/// <summary>How many particles are emitted at the same time after the delay. <see cref="Rate"/> emits more, per second.</summary>
	public int Burst { get; set; }

	public float Rate { get; set; }

	public float Delay { get; set; }

	/// <summary>How long particles are emitted, in seconds. Null uses the length of the effect.</summary>
	public float? Length { get; set; }

	public float[] Life { get; set; } = [1, 1];

	public float[] At { get; set; } = [0, 0, 0];

	/// <summary>
	/// Half the size of the box in which particles start. <see cref="Ringed"/> moves them outwards by a radius around the vertical axis.
	/// </summary>
	public float[] Box { get; set; } = [0, 0, 0];

	public float Ringed { get; set; }

	public float[] Speed { get; set; } = [0, 0];

	/// <summary>
	/// The maximum angle between a particle's direction and the vertical axis, in degrees. With <see cref="Forward"/>, the z axis is used
	/// instead.
	/// </summary>
	public float Cone { get; set; }

	public bool Forward { get; set; }

	/// <summary>Whether particles move horizontally away from the centre.</summary>
	public bool Outward { get; set; }

	public float Gravity { get; set; }

	public float Drag { get; set; }

	/// <summary>The rotation of the particles around the vertical axis, in degrees per second.</summary>
	public float Orbit { get; set; }

	public float[] Size { get; set; } = [1, 1];

	/// <summary>How the size changes over the lifetime of a particle, as pairs of age (0 to 1) and factor.</summary>
	public float[][] Grow { get; set; } = [[0, 1]];

	public float[][] Alpha { get; set; } = [[0, 1]];

	/// <summary>The colours that a particle passes through during its lifetime.</summary>
	public string[] Colour { get; set; } = ["#ffffff"];

	/// <summary>A list of colours, of which each particle keeps a random one. If it isn't empty, <see cref="Colour"/> is ignored.</summary>
	public string[] Pick { get; set; } = [];

	public float[] Turn { get; set; } = [0, 0];

	public float[] Spin { get; set; } = [0, 0];

	/// <summary>The maximum random rotation at the start, in degrees.</summary>
	public float Lean { get; set; }

	/// <summary>How much a particle is stretched along its direction of movement. The effect increases with its speed.</summary>
	public float Stretch { get; set; }

	public float Wide { get; set; } = 1;

	public float Tall { get; set; } = 1;

	/// <summary>Whether particles stay vertical when the camera is tilted.</summary>
	public bool Upright { get; set; }

	/// <summary>Whether the position of a particle is its lower edge instead of its centre.</summary>
	public bool Root { get; set; }

	/// <summary>
	/// The fixed orientation of the particles: "ground" for horizontal, "front" for parallel to the goal. By default, they face the camera.
	/// </summary>
	public string Flat { get; set; } = "";

	/// <summary>Whether particles stay where they are when the effect moves.</summary>
	public bool Trail { get; set; }

	/// <summary>
	/// How the images of an animated particle change. "life" plays them once during its lifetime, and a number is the frame rate.
	/// Otherwise, each particle shows a random image.
	/// </summary>
	public JsonElement Frames { get; set; }

	internal Colour[] Colours = [], Picks = [];
	internal float FramesPerSecond;
	internal bool FramesOverLife;

	/// <summary>
	/// Parses the colours and the frame rate once, because they are needed in every frame. The x axis is mirrored, because effect files use
	/// right-handed coordinates.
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

	public static float Over(float[][] keys, float age)
	{
		for (var i = 1; i < keys.Length; i++)
			if (age <= keys[i][0])
				return keys[i - 1][1] + (keys[i][1] - keys[i - 1][1]) * (age - keys[i - 1][0]) / (keys[i][0] - keys[i - 1][0]);
		return keys[^1][1];
	}
}
