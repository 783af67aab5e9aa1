/*
 * Fills the seats with random people once, in the constructor, and draws them group by group in
 * each frame. A group's number is its kind times 4 plus its side. The same number selects the
 * animation in Engine.Crowd.Groups, which therefore needs an entry for each group that is drawn.
 * Empty groups get no mesh.
 */
using System.Numerics;
using System.Text.Json;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>Thousands of flat spectators: one mesh for each of four kinds of people on each side of the ground.</summary>
sealed class CrowdPieces
{
	const string Sheets = "SpectatorCustomization/AnimationsEx/";

	readonly List<(int Number, Piece Piece, Engine.Texture Colour, Engine.Texture Shape, Vector3 Low, Vector3 High)> groups = [];
	readonly Vector4 sheet;

	/// <param name="colours">the stadium's entry: shirts of the home side, of the guests (in one corner), and plain ones everywhere</param>
	public CrowdPieces(Card card, string seatFile, JsonElement colours)
	{
		(byte R, byte G, byte B)[] Shirts(string name) => [.. colours.GetProperty(name).EnumerateArray().Select(c => Convert.FromHexString(c.GetString()![1..])).Select(c => (c[0], c[1], c[2]))];
		// The first character of each colour is dropped and the rest read as hexadecimal:
		// "#FF8000" gives 255, 128, 0.
		var (home, guests, plain) = (Shirts("home"), Shirts("guests"), Shirts("plain"));
		var seats = JsonSerializer.Deserialize<float[]>(Assets.Load<string>("SpectatorCustomization/" + seatFile)!)!;
		var info = JsonDocument.Parse(Assets.Load<string>(Sheets + "crowd")!).RootElement;
		float Number(string name) => info.GetProperty(name).GetSingle();
		sheet = new(Number("columns"), Number("rows"), Number("width"), Number("height"));
		var kinds = info.GetProperty("kinds").EnumerateArray().Select(k => k.GetString()!).ToArray();

		// The fixed seed makes the crowd repeatable. Adding, removing or reordering random calls
		// below changes everyone who follows.
		var random = new Random(5);
		var people = new List<(Vector3 At, byte[] Shirt)>[kinds.Length * 4];
		for (var i = 0; i < people.Length; i++)
			people[i] = [];
		for (var i = 0; i + 2 < seats.Length; i += 3)
		{
			// At least 5% of the seats stay empty, even if Empty is 0.
			if (random.NextDouble() < Math.Max(0.05, Engine.Crowd.Empty))
				continue;
			Vector3 at = new(seats[i], seats[i + 1], seats[i + 2]);
			// Picks the side by comparing scaled distances: for X = 20 and Z = 30, 30 / 38 = 0.79
			// exceeds 20 / 31 = 0.65, so the side is 0.
			var side = Math.Abs(at.Z) / 38 > Math.Abs(at.X) / 31 ? (at.Z > 0 ? 0 : 1) : at.X > 0 ? 2 : 3;
			var fans = at.X > 9.5f && at.Z > 20 ? guests : home;
			var wear = random.NextDouble() < 0.72 ? fans : plain;
			var shirt = wear[random.Next(wear.Length)];
			// The fourth byte is a random number from 1 to 254, as the upper limit is exclusive.
			people[random.Next(kinds.Length) * 4 + side].Add((at, [shirt.R, shirt.G, shirt.B, (byte)random.Next(1, 255)]));
		}
		for (var g = 0; g < people.Length; g++)
			if (people[g].Count > 0)
			{
				var (name, group) = (kinds[g / 4], people[g]);
				// The box spans the unmirrored seat positions, and its top is raised by 2 for the
				// people above their seats.
				groups.Add((g, card.Upload(Build(name, group)), Sheet($"{name}_color&mask"), Sheet($"{name}_alpha"),
					group.Aggregate(new Vector3(1e9f), (a, s) => Vector3.Min(a, s.At)), group.Aggregate(new Vector3(-1e9f), (a, s) => Vector3.Max(a, s.At)) + new Vector3(0, 2, 0)));
			}
	}

	static Engine.Texture Sheet(string name) => Assets.Load<Engine.Texture>(Sheets + name)!;

	/// <summary>Front rows come first, so that they hide the others before those are coloured.</summary>
	static MeshPart Build(string name, List<(Vector3 At, byte[] Shirt)> seats)
	{
		List<Vector3> corners = [];
		List<Vector2> uv = [];
		List<byte> tint = [];
		List<ushort> triangles = [];
		foreach (var (at, shirt) in seats.OrderBy(s => s.At.Y))
		{
			var first = corners.Count;
			// All four corners lie at the seat itself. Only their uv differs, so spreading them
			// into an image is left to the shader.
			foreach (var corner in new Vector2[] { new(0, 0), new(1, 0), new(1, 1), new(0, 1) })
			{
				corners.Add(GlbFile.Mirror(at));
				uv.Add(corner);
				tint.AddRange(shirt);
			}
			// Card.Upload swaps the last two corners of each triangle. Indices have 16 bits, so a
			// group may hold at most 65536 / 4 = 16384 people.
			foreach (var i in new[] { 0, 2, 1, 0, 3, 2 })
				triangles.Add((ushort)(first + i));
		}
		return new() { Material = name, Positions = [.. corners], Uv = [.. uv], Colours = [.. tint], Indices = [.. triangles] };
	}

	public void Draw(Card card, Light light, Func<Vector3, Vector3, bool> sees)
	{
		card.Set(card.Crowd, "corner", light.Corner);
		card.Set(card.Crowd, "sheet", sheet);
		card.Set(card.Crowd, "stands", light.Stands);
		foreach (var (number, piece, colour, shape, low, high) in groups)
		{
			if (!sees(low, high))
				continue;
			var move = Engine.Crowd.Groups[number];
			card.Set(card.Crowd, "clip", new Vector4(move.First, move.Count, move.Frame, Engine.Crowd.Standing));
			// The second picture reaches the sampler "shape", as set up in Card's constructor.
			card.Draw(piece, card.Crowd, Matrix4x4.Identity, Colour.White, [card.Picture(colour), card.Picture(shape)]);
		}
	}
}
