using System.Numerics;
using System.Text.Json;
using Engine;

namespace Desktop;

/// <summary>The parts of a stadium that aren't in its model file: lighting, sky, the glow of the floodlights, and spectators.</summary>
sealed class Stadium
{
	static HashSet<string>? stadiumNames;

	public Stadium(Node node)
	{
		Node = node;
		var settings = AllSettings.GetProperty(node.Name.Replace("(Clone)", ""));
		Light = Light.Read(settings.GetProperty("light"));
		SkyTexture = Assets.Load<Texture>("Scenes/Textures/" + settings.GetProperty("horizon").GetString());
		Lamps = [.. node.Tree().Where(static n => n.Name.StartsWith("lamp") && n.Get<MeshRenderer>() == null).Select(static n => n.Position)];
		if (settings.TryGetProperty("seats", out var seats))
			Crowd = new(seats.GetString()!, settings);
	}

	static JsonElement AllSettings => JsonDocument.Parse(Assets.Load<string>("Scenes/scenes") ?? "{}").RootElement;

	public static MeshPart SkyMesh { get; } = CreateHorizon();

	public Node Node { get; }

	public Light Light { get; }

	public Texture? SkyTexture { get; }

	public Texture? Flare { get; } = Assets.Load<Texture>("Scenes/Textures/flare");

	public Texture? Beam { get; } = Assets.Load<Texture>("Scenes/Textures/beam");

	/// <summary>
	/// The sprite sheet for all particle effects. It's loaded with the stadium, so that the first effect in a match isn't delayed.
	/// </summary>
	public Texture? ParticleTexture { get; } = Assets.Load<Texture>("Effects/particles");

	/// <summary>The positions of the floodlights.</summary>
	public Vector3[] Lamps { get; }

	public CrowdMesh? Crowd { get; }

	/// <summary>The fraction of seats that are empty, from 0 to 1. If the game changes it, the stadium must be created again.</summary>
	public float EmptySeatShare { get; } = Engine.Crowd.EmptySeatShare;

	/// <summary>Returns the root node of the stadium to which a node belongs, or null if there is none.</summary>
	public static Node? FindRoot(Node? node)
	{
		stadiumNames ??= [.. AllSettings.EnumerateObject().SelectMany(static s => new[] { s.Name, s.Name + "(Clone)" })];
		while (node != null && !stadiumNames.Contains(node.Name))
			node = node.Parent;
		return node;
	}

	/// <summary>
	/// Creates a cylinder around the stadium that shows the image of the horizon. The image is repeated twice around the cylinder.
	/// </summary>
	static MeshPart CreateHorizon()
	{
		const int Steps = 40;
		const float Radius = 85, EyeHeight = 2.6f, Distance = Radius - 11.7f;
		(float RadiusScale, float Angle)[] rows = [(0.3f, -2.1f), (1, -2.0f), (1, 4), (1, 10), (1, 18), (1, 30), (1, 45), (0, 62)];
		List<Vector3> positions = [];
		List<Vector2> uv = [];
		List<ushort> triangles = [];
		for (var j = 0; j < rows.Length; j++)
			for (var i = 0; i <= Steps; i++)
			{
				var (radiusScale, angle) = rows[j];
				var a = i * MathF.Tau / Steps;
				positions.Add(new(-MathF.Sin(a) * Radius * radiusScale, EyeHeight + Distance * MathF.Tan(angle * MathF.PI / 180),
					MathF.Cos(a) * Radius * radiusScale));
				uv.Add(new(0.5f - i * 2f / Steps, 1 - Math.Clamp((angle + 4) / 49, 0.01f, 0.995f)));
				if (i == Steps || j == rows.Length - 1)
					continue;
				ushort k = (ushort)(j * (Steps + 1) + i), m = (ushort)(k + Steps + 1);
				triangles.AddRange([k, (ushort)(k + 1), m, (ushort)(k + 1), (ushort)(m + 1), m]);
			}
		return new() { Material = "sky", Positions = [.. positions], Uv = [.. uv], Indices = [.. triangles] };
	}
}
