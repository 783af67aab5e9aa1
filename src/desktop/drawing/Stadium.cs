using System.Numerics;
using System.Text.Json;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>What a stadium has beside its model: light, horizon, lamps and spectators.</summary>
sealed class Stadium
{
	static readonly Lazy<JsonElement> facts = new(() => JsonDocument.Parse(Assets.Load<string>("Scenes/scenes")!).RootElement);

	public string Name { get; }

	public Light Light { get; }

	public Piece Sky { get; }

	public Engine.Texture SkyPicture { get; }

	/// <summary>Where lamps glow, mirrored for drawing.</summary>
	public List<Vector3> Lamps { get; } = [];

	public CrowdPieces? Crowd { get; }

	/// <summary>The share of empty seats that its spectators were placed for.</summary>
	public float Empty { get; } = Engine.Crowd.Empty;

	/// <summary>The stadium that stands in the world now; null where none does.</summary>
	public static Node? Find()
	{
		foreach (var root in World.AllRoots)
		{
			if (root.Active && Known(root.Name))
				return root;
			foreach (var child in root.Children)
				if (child.ActiveInTree && Known(child.Name))
					return child;
		}
		return null;
	}

	static bool Known(string name) => facts.Value.TryGetProperty(Bare(name), out _);

	static string Bare(string name) => name.EndsWith("(Clone)") ? name[..^7] : name;

	public Stadium(Node node, Card card)
	{
		Name = node.Name;
		var own = facts.Value.GetProperty(Bare(node.Name));
		Light = Light.Read(own.GetProperty("light"));
		Sky = card.Upload(Horizon());
		SkyPicture = Assets.Load<Engine.Texture>("Scenes/Textures/" + own.GetProperty("horizon").GetString())!;
		foreach (var lamp in node.Tree())
			if (lamp.Name.StartsWith("lamp") && lamp.Get<MeshRenderer>() == null)
				Lamps.Add(GlbFile.Mirror(lamp.Position));
		if (own.TryGetProperty("seats", out var seats))
			Crowd = new(card, seats.GetString()!, own);
	}

	/// <summary>
	/// The horizon stands round the ground like a wall, so that it keeps to the top of the stands wherever the camera goes.
	/// Its picture goes round twice and is drawn for the shooter's eye; overhead its top colour goes on, on the ground its lowest.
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
