using System.Numerics;
using System.Text.Json;
using Engine;

namespace Desktop;

/// <summary>
/// Draws thousands of spectators as flat images. Each side of the pitch has one mesh for each of the four kinds of spectators.
/// </summary>
sealed class CrowdMesh
{
	const string SpriteFolder = "SpectatorCustomization/AnimationsEx/";

	/// <summary>How far the raised arms and flags of spectators reach above their seats, in metres.</summary>
	const float ReachAboveSeat = 2.6f;

	readonly List<(int Number, MeshPart People, Texture? Colour, Texture? Shape)> groups = [];
	readonly Vector4 spriteSheet;
	readonly Vector4[] clips = new Vector4[Crowd.Groups.Length];

	/// <param name="colours">The stadium's entry in scenes.json, which contains the shirt colours of the spectators</param>
	public CrowdMesh(string seatFile, JsonElement colours)
	{
		(byte R, byte G, byte B)[] Shirts(string name) =>
			[.. colours.GetProperty(name).EnumerateArray().Select(c => Convert.FromHexString(c.GetString()![1..])).Select(c => (c[0], c[1], c[2]))];
		var (home, guests, plain) = (Shirts("home"), Shirts("guests"), Shirts("plain"));
		var seats = JsonSerializer.Deserialize<float[]>(Assets.Load<string>("SpectatorCustomization/" + seatFile) ?? "[]")!;
		var info = JsonDocument.Parse(Assets.Load<string>(SpriteFolder + "crowd")!).RootElement;
		float Number(string name) => info.GetProperty(name).GetSingle();
		spriteSheet = new(Number("columns"), Number("rows"), Number("width"), Number("height"));
		var kinds = info.GetProperty("kinds").EnumerateArray().Select(k => k.GetString()!).ToArray();

		var random = new Random(5);
		var people = new List<(Vector3 At, byte[] Shirt)>[kinds.Length * 4];
		for (var i = 0; i < people.Length; i++)
			people[i] = [];
		for (var i = 0; i + 2 < seats.Length; i += 3)
		{
			if (random.NextDouble() < Math.Max(0.05, Crowd.EmptySeatShare))
				continue;
			Vector3 at = new(seats[i], seats[i + 1], seats[i + 2]);
			var side = Math.Abs(at.Z) / 38 > Math.Abs(at.X) / 31 ? (at.Z > 0 ? 0 : 1) : at.X > 0 ? 2 : 3;
			var fans = at.X > 9.5f && at.Z > 20 ? guests : home;
			var wear = random.NextDouble() < 0.72 ? fans : plain;
			var shirt = wear[random.Next(wear.Length)];
			people[random.Next(kinds.Length) * 4 + side].Add((at, [shirt.R, shirt.G, shirt.B, (byte)random.Next(1, 255)]));
		}
		for (var g = 0; g < people.Length; g++)
			if (people[g].Count > 0)
				groups.Add((g, Build(people[g]), Sheet($"{kinds[g / 4]}_color&mask"), Sheet($"{kinds[g / 4]}_alpha")));
	}

	static Texture? Sheet(string name) => Assets.Load<Texture>(SpriteFolder + name);

	/// <summary>
	/// Builds a mesh of spectators, starting with the front rows. Drawing them first is faster, because the GPU skips the hidden parts of the
	/// rows behind.
	/// </summary>
	static MeshPart Build(List<(Vector3 At, byte[] Shirt)> seats)
	{
		List<Vector3> corners = [];
		List<Vector2> uv = [];
		List<byte> tint = [];
		List<ushort> triangles = [];
		foreach (var (at, shirt) in seats.OrderBy(s => s.At.Y))
		{
			var first = corners.Count;
			foreach (var corner in new Vector2[] { new(0, 0), new(1, 0), new(1, 1), new(0, 1) })
			{
				corners.Add(GlbFile.Mirror(at));
				uv.Add(corner);
				tint.AddRange(shirt);
			}
			foreach (var i in new[] { 0, 2, 1, 0, 3, 2 })
				triangles.Add((ushort)(first + i));
		}
		return new() { Positions = [.. corners], Uv = [.. uv], Colours = [.. tint], Indices = [.. triangles] };
	}

	public void PreloadTextures(Gpu gpu)
	{
		foreach (var (_, _, colour, shape) in groups)
		{
			gpu.Preload(colour);
			gpu.Preload(shape);
		}
	}

	/// <summary>Updates the animations of the spectators. They keep their pose until the next call.</summary>
	public void UpdateAnimations()
	{
		for (var i = 0; i < clips.Length; i++)
			clips[i] = new(Crowd.Groups[i].First, Crowd.Groups[i].Count, Crowd.Moves ? Crowd.Groups[i].Frame : 0, Crowd.Standing);
	}

	/// <summary>Returns the area of the image that contains the spectators. The area always spans the full width of the image.</summary>
	public PixelRect GetScreenArea(CameraView eye)
	{
		PixelRect area = default;
		foreach (var (_, mesh, _, _) in groups)
			for (var i = 0; i < mesh.Positions.Length; i += 4)
				area = area.Union(eye.AreaOf(new(mesh.Positions[i] - new Vector3(1, 0.2f, 1),
					mesh.Positions[i] + new Vector3(1, ReachAboveSeat, 1))));
		return area.Empty ? area : area with { Left = 0, Right = eye.FullArea.Right };
	}

	/// <param name="multisampled">Whether the target surface is multisampled</param>
	public void Draw(MeshPainter painter, CameraView eye, Light light, bool multisampled)
	{
		var (shader, gpu) = (multisampled ? painter.Shaders.SmoothCrowd : painter.Shaders.Crowd, painter.Gpu);
		painter.Set(shader, "vignette", light.Vignette);
		painter.Set(shader, "sheet", spriteSheet);
		painter.Set(shader, "stands", light.Stands);
		MeshPainter.SetState(Blending.Replace, bothSides: true);
		// Don't write to the alpha channel. The shader only uses alpha to smooth the edges of the spectators.
		Raylib_cs.Rlgl.ColorMask(true, true, true, false);
		Gl.SetAlphaToCoverage(multisampled);
		foreach (var (number, mesh, colour, shape) in groups)
			if (number < Crowd.VisibleGroups && eye.Sees(mesh.Bounds.Grown(ReachAboveSeat)))
			{
				painter.Set(shader, "clip", clips[number]);
				painter.Draw(mesh, shader, Matrix4x4.Identity, Colour.White, gpu.GetTexture(colour ?? gpu.White),
					gpu.GetTexture(shape ?? gpu.White));
			}
		Gl.SetAlphaToCoverage(false);
	}
}
