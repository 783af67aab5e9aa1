using System.Numerics;
using System.Text.Json;
using Engine;

namespace Desktop;

/// <summary>The parts of a stadium that aren't in its model file: lighting, sky, the glow of the floodlights, and spectators.</summary>
sealed class Stadium
{
	static HashSet<string>? names;

	public Stadium(Node node)
	{
		Node = node;
		var own = Facts.GetProperty(node.Name.Replace("(Clone)", ""));
		Light = Light.Read(own.GetProperty("light"));
		SkyPicture = Assets.Load<Texture>("Scenes/Textures/" + own.GetProperty("horizon").GetString());
		Lamps = [.. node.Tree().Where(static n => n.Name.StartsWith("lamp") && n.Get<MeshRenderer>() == null).Select(static n => n.Position)];
		if (own.TryGetProperty("seats", out var seats))
			Crowd = new(seats.GetString()!, own);
	}

	static JsonElement Facts => JsonDocument.Parse(Assets.Load<string>("Scenes/scenes") ?? "{}").RootElement;

	public static MeshPart Sky { get; } = Horizon();

	public Node Node { get; }

	public Light Light { get; }

	public Texture? SkyPicture { get; }

	public Texture? Flare { get; } = Assets.Load<Texture>("Scenes/Textures/flare");

	public Texture? Beam { get; } = Assets.Load<Texture>("Scenes/Textures/beam");

	/// <summary>
	/// The sprite sheet for all particle effects. It's loaded with the stadium, so that the first effect in a match isn't delayed.
	/// </summary>
	public Texture? Effects { get; } = Assets.Load<Texture>("Effects/particles");

	/// <summary>The positions of the floodlights.</summary>
	public Vector3[] Lamps { get; }

	public CrowdMesh? Crowd { get; }

	/// <summary>The fraction of seats that are empty, from 0 to 1. If the game changes it, the stadium must be created again.</summary>
	public float EmptySeatShare { get; } = Engine.Crowd.EmptySeatShare;

	/// <summary>Returns the root node of the stadium to which a node belongs, or null if there is none.</summary>
	public static Node? Of(Node? node)
	{
		names ??= [.. Facts.EnumerateObject().SelectMany(static s => new[] { s.Name, s.Name + "(Clone)" })];
		while (node != null && !names.Contains(node.Name))
			node = node.Parent;
		return node;
	}

	/// <summary>
	/// Creates a cylinder around the stadium that shows the image of the horizon. The image is repeated twice around the cylinder.
	/// </summary>
	static MeshPart Horizon()
	{
		const int Steps = 40;
		const float Radius = 85, Eye = 2.6f, Away = Radius - 11.7f;
		(float Out, float Angle)[] rows = [(0.3f, -2.1f), (1, -2.0f), (1, 4), (1, 10), (1, 18), (1, 30), (1, 45), (0, 62)];
		List<Vector3> corners = [];
		List<Vector2> uv = [];
		List<ushort> triangles = [];
		for (var j = 0; j < rows.Length; j++)
			for (var i = 0; i <= Steps; i++)
			{
				var (share, angle) = rows[j];
				var a = i * MathF.Tau / Steps;
				corners.Add(new(-MathF.Sin(a) * Radius * share, Eye + Away * MathF.Tan(angle * MathF.PI / 180), MathF.Cos(a) * Radius * share));
				uv.Add(new(0.5f - i * 2f / Steps, 1 - Math.Clamp((angle + 4) / 49, 0.01f, 0.995f)));
				if (i == Steps || j == rows.Length - 1)
					continue;
				ushort k = (ushort)(j * (Steps + 1) + i), m = (ushort)(k + Steps + 1);
				triangles.AddRange([k, (ushort)(k + 1), m, (ushort)(k + 1), (ushort)(m + 1), m]);
			}
		return new() { Material = "sky", Positions = [.. corners], Uv = [.. uv], Indices = [.. triangles] };
	}
}
