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

	/// <summary>The number of groups for each kind of spectator: one behind each goal, and one on each long side of the pitch.</summary>
	const int Sides = 4;

	/// <summary>
	/// The distances from the centre of the pitch to the stands, in metres. They decide to which side a seat in a corner belongs.
	/// </summary>
	const float DistanceBehindGoal = 38, DistanceBesidePitch = 31;

	/// <summary>The fans of the away team sit in the corner beyond this position, in metres.</summary>
	const float AwayCornerX = 9.5f, AwayCornerZ = 20;

	const double MinEmptySeatShare = 0.05, ClubShirtShare = 0.72;

	readonly List<(int Number, MeshPart Mesh, Texture? Colour, Texture? Shape)> groups = [];
	readonly Vector4 spriteSheet;
	readonly Vector4[] clips = new Vector4[Crowd.Groups.Length];

	/// <param name="stadium">The stadium's entry in scenes.json, which contains the shirt colours of the spectators</param>
	public CrowdMesh(string seatFile, JsonElement stadium)
	{
		var sprites = JsonDocument.Parse(Assets.Load<string>(SpriteFolder + "crowd")!).RootElement;
		float Number(string name) => sprites.GetProperty(name).GetSingle();
		spriteSheet = new(Number("columns"), Number("rows"), Number("width"), Number("height"));
		var kinds = sprites.GetProperty("kinds").EnumerateArray().Select(static k => k.GetString()!).ToArray();
		var spectators = PlaceSpectators(seatFile, stadium, kinds.Length);
		for (var i = 0; i < spectators.Length; i++)
			if (spectators[i].Count > 0)
				groups.Add((i, BuildMesh(spectators[i]),
					LoadSprites($"{kinds[i / Sides]}_color&mask"), LoadSprites($"{kinds[i / Sides]}_alpha")));
	}

	static Texture? LoadSprites(string name) => Assets.Load<Texture>(SpriteFolder + name);

	/// <summary>Fills the seats with random spectators, who are the same each time, and returns them by group.</summary>
	static List<(Vector3 Seat, byte[] Tint)>[] PlaceSpectators(string seatFile, JsonElement stadium, int kindCount)
	{
		var (home, away, neutral) = (ReadShirts(stadium, "home"), ReadShirts(stadium, "guests"), ReadShirts(stadium, "plain"));
		var coordinates = JsonSerializer.Deserialize<float[]>(Assets.Load<string>("SpectatorCustomization/" + seatFile) ?? "[]")!;
		var random = new Random(5);
		var spectators = new List<(Vector3, byte[])>[kindCount * Sides];
		for (var i = 0; i < spectators.Length; i++)
			spectators[i] = [];
		for (var i = 0; i + 2 < coordinates.Length; i += 3)
		{
			if (random.NextDouble() < Math.Max(MinEmptySeatShare, Crowd.EmptySeatShare))
				continue;
			Vector3 seat = new(coordinates[i], coordinates[i + 1], coordinates[i + 2]);
			var clubShirts = seat is { X: > AwayCornerX, Z: > AwayCornerZ } ? away : home;
			var shirts = random.NextDouble() < ClubShirtShare ? clubShirts : neutral;
			var shirt = shirts[random.Next(shirts.Length)];
			// The alpha value is the spectator's random number, from which the shader derives their size and animation.
			spectators[random.Next(kindCount) * Sides + SideOf(seat)].Add((seat, [shirt.R, shirt.G, shirt.B, (byte)random.Next(1, 255)]));
		}
		return spectators;
	}

	static (byte R, byte G, byte B)[] ReadShirts(JsonElement stadium, string name) =>
		[.. stadium.GetProperty(name).EnumerateArray()
			.Select(static c => Convert.FromHexString(c.GetString()![1..])).Select(static c => (c[0], c[1], c[2]))];

	static int SideOf(Vector3 seat) => Math.Abs(seat.Z) / DistanceBehindGoal > Math.Abs(seat.X) / DistanceBesidePitch
		? seat.Z > 0 ? 0 : 1
		: seat.X > 0 ? 2 : 3;

	/// <summary>
	/// Builds a mesh of spectators, starting with the front rows. Drawing them first is faster, because the GPU skips the hidden parts of the
	/// rows behind.
	/// </summary>
	static MeshPart BuildMesh(List<(Vector3 Seat, byte[] Tint)> spectators)
	{
		List<Vector3> positions = [];
		List<Vector2> uv = [];
		List<byte> colours = [];
		List<ushort> triangles = [];
		foreach (var (seat, tint) in spectators.OrderBy(static s => s.Seat.Y))
		{
			var first = positions.Count;
			foreach (var corner in new Vector2[] { new(0, 0), new(1, 0), new(1, 1), new(0, 1) })
			{
				positions.Add(GlbFile.Mirror(seat));
				uv.Add(corner);
				colours.AddRange(tint);
			}
			foreach (var i in new[] { 0, 2, 1, 0, 3, 2 })
				triangles.Add((ushort)(first + i));
		}
		return new() { Positions = [.. positions], Uv = [.. uv], Colours = [.. colours], Indices = [.. triangles] };
	}

	public void PreloadTextures(Gpu gpu)
	{
		foreach (var (_, _, colourTexture, opacityTexture) in groups)
		{
			gpu.Preload(colourTexture);
			gpu.Preload(opacityTexture);
		}
	}

	/// <summary>Updates the animations of the spectators. They keep their pose until the next call.</summary>
	public void UpdateAnimations()
	{
		for (var i = 0; i < clips.Length; i++)
			clips[i] = new(Crowd.Groups[i].First, Crowd.Groups[i].Count, Crowd.IsAnimated ? Crowd.Groups[i].Frame : 0, Crowd.StandingShare);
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
		painter.Set(shader, "stands", light.StandBrightness);
		MeshPainter.SetState(Blending.Replace, bothSides: true);
		// Don't write to the alpha channel. The shader only uses alpha to smooth the edges of the spectators.
		Raylib_cs.Rlgl.ColorMask(true, true, true, false);
		Gl.SetAlphaToCoverage(multisampled);
		foreach (var (number, mesh, colourTexture, opacityTexture) in groups)
			if (number < Crowd.VisibleGroups && eye.Sees(mesh.Bounds.Grown(ReachAboveSeat)))
			{
				painter.Set(shader, "clip", clips[number]);
				painter.Draw(mesh, shader, Matrix4x4.Identity, Colour.White, gpu.GetTexture(colourTexture ?? gpu.White),
					gpu.GetTexture(opacityTexture ?? gpu.White));
			}
		Gl.SetAlphaToCoverage(false);
	}
}
