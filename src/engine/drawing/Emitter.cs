using System.Text.Json;

namespace Engine;

/// <summary>One kind of particle in an effect, as its file holds it.</summary>
sealed class Emitter
{
	public string Cell { get; set; } = "glow";

	/// <summary>Adds light instead of covering.</summary>
	public bool Add { get; set; }

	/// <summary>This many at once after the delay, and <see cref="Rate"/> more each second.</summary>
	public int Burst { get; set; }

	public float Rate { get; set; }

	public float Delay { get; set; }

	/// <summary>How long it gives, if shorter than the effect.</summary>
	public float? Length { get; set; }

	public float[] Life { get; set; } = [1, 1];

	public float[] At { get; set; } = [0, 0, 0];

	/// <summary>Half sizes of the space where they start, widened by a circle round the upright axis.</summary>
	public float[] Box { get; set; } = [0, 0, 0];

	public float Ringed { get; set; }

	public float[] Speed { get; set; } = [0, 0];

	/// <summary>Degrees away from straight up, or from +z if <see cref="Forward"/>.</summary>
	public float Cone { get; set; }

	public bool Forward { get; set; }

	/// <summary>Away from the upright axis instead.</summary>
	public bool Outward { get; set; }

	public float Gravity { get; set; }

	public float Drag { get; set; }

	/// <summary>Degrees a second round the upright axis.</summary>
	public float Orbit { get; set; }

	public float[] Size { get; set; } = [1, 1];

	/// <summary>Pairs of age, 0 to 1, and factor.</summary>
	public float[][] Grow { get; set; } = [[0, 1]];

	public float[][] Alpha { get; set; } = [[0, 1]];

	/// <summary>One after the other over its life.</summary>
	public string[] Colour { get; set; } = ["#ffffff"];

	/// <summary>Or one of these for good.</summary>
	public string[] Pick { get; set; } = [];

	public float[] Turn { get; set; } = [0, 0];

	public float[] Spin { get; set; } = [0, 0];

	/// <summary>Turned by up to so many degrees.</summary>
	public float Lean { get; set; }

	/// <summary>Lies along its way and grows with its speed.</summary>
	public float Stretch { get; set; }

	public float Wide { get; set; } = 1;

	public float Tall { get; set; } = 1;

	/// <summary>Does not tilt with the camera.</summary>
	public bool Upright { get; set; }

	/// <summary>Turns about its foot.</summary>
	public bool Root { get; set; }

	/// <summary>"ground" lies down, "front" stands in the goal's plane.</summary>
	public string Flat { get; set; } = "";

	/// <summary>Stays behind when the effect moves.</summary>
	public bool Trail { get; set; }

	/// <summary>"life": the cell's pictures once through; a number: so many a second; else any one of them.</summary>
	public JsonElement Frames { get; set; }

	internal Colour[] Colours = [], Picks = [];
	internal float FramesPerSecond;
	internal bool FramesOverLife;

	/// <summary>Works out once what each frame needs. Files are right-handed, hence the mirrored x.</summary>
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
