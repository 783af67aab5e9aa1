/*
 * Loads one scene of the game and draws it in two passes around the players. The constructor reads
 * the scene's entry in scenes.json, then loads the match model shared by the scenes and the
 * scene's own model; AddModel turns their visible meshes into one list of parts with world
 * matrices and bounding boxes. Per frame, DrawBehindPlayers must run first, then the players are
 * drawn, then DrawInFrontOfPlayers adds what is see-through. Both passes pick parts from that list
 * by kind through DrawParts, and both depend on the order of their depth, culling and blending
 * switches, which they restore at the end.
 */
using System.Numerics;
using System.Text.Json;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Look;

/// <summary>The stadium: pitch, goal, stands, crowd and sky, and the named positions of the match file.</summary>
public sealed unsafe class Stadium
{
	/// <summary>The name of a part to leave out, to measure how long it takes to render.</summary>
	public static string SkippedPart = "";

	/// <summary>
	/// Kind is the name of the mesh's material, which decides in which pass the part is drawn. Min
	/// and Max are the corners of its box in world space, for skipping parts out of view.
	/// </summary>
	sealed record Part(TexturedMesh Mesh, Matrix4x4 WorldMatrix, string Kind, float Glow, Vector3 Min, Vector3 Max);

	public readonly Rig MatchRig;
	public readonly Crowd? Crowd;
	public readonly Net Net;
	readonly Renderer renderer;
	readonly List<Part> parts = [];
	readonly List<Vector3> lampPositions = [];
	readonly TexturedMesh sky, flare, beam, shadowSquare;

	/// <summary>
	/// The drawing methods here take their light values from renderer.Light, not from this field.
	/// </summary>
	public readonly Light Light;

	/// <param name="scene">Art01 to Art08 or a location of the career. 01 to 08 also work</param>
	public Stadium(Renderer renderer, string scene)
	{
		if (char.IsDigit(scene[0]))
			scene = "Art" + scene;
		// Must be set before the first AddModel call, which loads and uploads through it.
		this.renderer = renderer;
		var settings = JsonDocument.Parse(File.ReadAllText(Path.Combine(renderer.ContentFolder, "Scenes/scenes.json")))
			.RootElement.GetProperty(scene);
		string ReadText(string name) => settings.GetProperty(name).GetString()!;
		Light = Light.Read(settings.GetProperty("light"));
		MatchRig = AddModel("Scenes/GameDesign.glb");
		var stands = AddModel($"Scenes/{scene}.glb");
		// Only lamp nodes without a mesh mark a light; a lamp node with a mesh is ordinary
		// scenery.
		foreach (var node in stands.File.Nodes)
			if (node.Name.StartsWith("lamp") && node.Mesh < 0)
				lampPositions.Add(stands[node.Name].Translation);
		// Throws if neither model has a part with the material "net". The match model was added
		// first, so its parts are found first.
		var net = parts.First(part => part.Kind == "net");
		Net = new(net.Mesh, MatchRig.File.Meshes.First(m => m.Name == "goalnet-new").Parts[0], net.WorldMatrix.Translation,
			GetExtra(MatchRig.File.Nodes.First(node => node.Name == "goalnet-new"), "grid")!.Value);
		sky = renderer.Upload(CreateHorizon(), renderer.UnlitShader,
			renderer.GetTexture("Scenes/Textures/" + ReadText("horizon"), TextureFilter.Bilinear));
		TexturedMesh CreateSquare(string textureName, float bottom) => renderer.Upload(
			new(textureName, Vector4.One, [-1, bottom, 0, 1, bottom, 0, 1, 1, 0, -1, 1, 0], [0, 0, 1, 0, 0, 1, 0, 0, 1, 0, 0, 1],
				[0, 1, 1, 1, 1, 0, 0, 0], null, null, null, [0, 1, 2, 0, 2, 3]),
			renderer.UnlitShader, renderer.GetTexture("Scenes/Textures/" + textureName));
		flare = CreateSquare("flare", -1);
		beam = CreateSquare("beam", -1);
		shadowSquare = renderer.Upload(
			new("shadow", Vector4.One, [-1, 0, -1, -1, 0, 1, 1, 0, 1, 1, 0, -1], [0, 1, 0, 0, 1, 0, 0, 1, 0, 0, 1, 0],
				[0, 0, 0, 1, 1, 1, 1, 0], null, null, null, [0, 1, 2, 0, 2, 3]),
			renderer.UnlitShader, renderer.ShadowTexture);
		// Scenes without a "seats" setting have no crowd, and Crowd stays null.
		if (settings.TryGetProperty("seats", out var seats))
			Crowd = new(renderer, Path.Combine(renderer.ContentFolder, $"SpectatorCustomization/{seats.GetString()}.json"), settings);
	}

	Rig AddModel(string path)
	{
		var file = Avatar.ReadFile(Path.Combine(renderer.ContentFolder, path));
		var rig = new Rig(file);
		foreach (var node in file.Nodes)
		{
			// Skipped nodes aren't drawn, but they stay in the rig, so their positions can still
			// be looked up by name.
			if (node.Mesh < 0 || GetExtra(node, "hidden") is { ValueKind: JsonValueKind.True })
				continue;
			var texture = GetExtra(node, "texture") is { ValueKind: JsonValueKind.String } t
				? renderer.GetTexture(t.GetString()!)
				: (Texture2D?)null;
			var glow = GetExtra(node, "glow") is { ValueKind: JsonValueKind.Number } g ? g.GetSingle() : 0;
			foreach (var part in file.Meshes[node.Mesh].Parts)
			{
				// The box starts inside out, so the first vertex replaces both corners. It is
				// computed only once, from the node's matrix at loading.
				Vector3 low = new(float.MaxValue), high = new(float.MinValue);
				for (var i = 0; i < part.Positions.Length; i += 3)
				{
					var vertex = Vector3.Transform(new(part.Positions[i], part.Positions[i + 1], part.Positions[i + 2]), rig[node.Name]);
					(low, high) = (Vector3.Min(low, vertex), Vector3.Max(high, vertex));
				}
				parts.Add(new(renderer.Upload(part, renderer.SceneryShader, texture), rig[node.Name], part.Material, glow, low, high));
			}
		}
		return rig;
	}

	static JsonElement? GetExtra(GlbFile.Node node, string name) =>
		node.Extras.ValueKind == JsonValueKind.Object && node.Extras.TryGetProperty(name, out var v) ? v : null;

	/// <summary>
	/// The horizon surrounds the stadium like a wall, so it stays above the stands wherever the camera moves. The image is repeated once
	/// and drawn for the shooter's position. Above and below it, its top and bottom colours continue.
	/// </summary>
	static GlbFile.MeshPart CreateHorizon()
	{
		const int Steps = 40;
		// Distance is measured from the shooter to the wall, 85 - 11.7 = 73.3. A row's angle is
		// its elevation seen from eye height there, so 45 degrees lies at 2.6 + 73.3 = 75.9.
		const float Radius = 85, EyeHeight = 2.6f, Distance = Radius - 11.7f;
		(float RadiusScale, float Angle)[] rows = [(0.3f, -2.1f), (1, -2.0f), (1, 4), (1, 10), (1, 18), (1, 30), (1, 45), (0, 62)];
		List<float> positions = [], uv = [];
		List<ushort> triangles = [];
		for (var j = 0; j < rows.Length; j++)
			for (var i = 0; i <= Steps; i++)
			{
				var (radiusScale, angle) = rows[j];
				// The last column repeats the position of the first, because the two need
				// different texture coordinates.
				var azimuth = i * MathF.Tau / Steps;
				positions.AddRange([MathF.Sin(azimuth) * Radius * radiusScale, EyeHeight + Distance * MathF.Tan(angle * MathF.PI / 180),
					MathF.Cos(azimuth) * Radius * radiusScale]);
				// Horizontally the coordinate runs from 0.5 down to -1.5, two image widths, so the
				// texture has to wrap. Vertically, -4 to 45 degrees span the image: 18 degrees
				// gives 1 - 22/49 = 0.55. Higher angles are clamped to 0.005, which stretches the
				// top colour up to the zenith.
				uv.AddRange([0.5f - i * 2f / Steps, 1 - Math.Clamp((angle + 4) / 49, 0.01f, 0.995f)]);
				if (i == Steps || j == rows.Length - 1)
					continue;
				// Each row has 41 vertices, so the vertex above number 41 is number 82.
				ushort lower = (ushort)(j * (Steps + 1) + i), upper = (ushort)(lower + Steps + 1);
				triangles.AddRange([lower, (ushort)(lower + 1), upper, (ushort)(lower + 1), (ushort)(upper + 1), upper]);
			}
		return new("sky", Vector4.One, [.. positions], [.. positions], [.. uv], null, null, null, [.. triangles]);
	}

	/// <summary>Returns a camera of the match file. It looks along its node's own +z.</summary>
	public Camera3D GetCamera(string name)
	{
		var matrix = MatchRig[name];
		var fov = GetExtra(MatchRig.File.Nodes.First(x => x.Name == name), "fov")!.Value.GetSingle();
		return new(matrix.Translation, matrix.Translation + Vector3.TransformNormal(Vector3.UnitZ, matrix), Vector3.UnitY, fov,
			CameraProjection.Perspective);
	}

	void DrawParts(Func<string, bool> isDrawn)
	{
		foreach (var part in parts)
		{
			// Parts of the stands are recognised by their untransformed node, so a moved node
			// doesn't count as one.
			var isStand = part.WorldMatrix == Matrix4x4.Identity && part.Kind is not ("ground" or "track" or "lines");
			if (!isDrawn(part.Kind) || part.Kind == SkippedPart || SkippedPart == "stands" && isStand || !renderer.Sees(part.Min, part.Max))
				continue;
			// The parts share one shader whose values persist between draws, so each value is set
			// again for every part.
			renderer.Set(renderer.SceneryShader, "glow", part.Glow);
			renderer.Set(renderer.SceneryShader, "stands",
				part.Kind is "ground" or "track" or "lines" or "net" or "frame" ? 1 : renderer.Light.Stands);
			renderer.Set(renderer.SceneryShader, "isNet", part.Kind is "net" or "wire" ? 1f : 0f);
			renderer.Set(renderer.SceneryShader, "vignette", part.Kind is "lines" or "frame" or "net" ? 0 : renderer.Vignette);
			renderer.Draw(part.Mesh, part.WorldMatrix);
		}
	}

	/// <summary>
	/// Draws lines and shadows on the grass without depth, then the crowd, the stands behind it, and the sky in all remaining places.
	/// </summary>
	public void DrawBehindPlayers()
	{
		// The ground comes first, with depth. The flat layers on it would flicker against it in a
		// depth test, so they rely on drawing order alone, and nothing upright may be drawn before
		// them.
		DrawParts(k => k == "ground");
		Rlgl.DisableDepthTest();
		Rlgl.DisableBackfaceCulling();
		DrawParts(k => k == "track");
		DrawParts(k => k == "lines");
		if (SkippedPart != "shadow")
			renderer.Draw(shadowSquare, Matrix4x4.CreateScale(Renderer.ShadowHalfSize)
				* Matrix4x4.CreateTranslation(renderer.ShadowCentre.X, 0, renderer.ShadowCentre.Y));
		Rlgl.EnableDepthTest();
		Rlgl.EnableBackfaceCulling();
		if (SkippedPart != "crowd")
			Crowd?.Draw();
		DrawParts(k => k is not ("ground" or "track" or "lines" or "net" or "wire" or "flag"));
		Rlgl.DisableBackfaceCulling();
		DrawParts(k => k == "flag");
		// Drawn last, so that the depth test rejects the sky wherever something already covers it.
		if (SkippedPart != "sky")
			renderer.Draw(sky, Matrix4x4.Identity);
		Rlgl.EnableBackfaceCulling();
	}

	/// <summary>Draws the net and the glow of the floodlights. Call it after drawing the players.</summary>
	public void DrawInFrontOfPlayers()
	{
		Rlgl.DisableBackfaceCulling();
		// The depth test stays on, so players still hide the net behind them, but the net and the
		// glow don't block each other.
		Rlgl.DisableDepthMask();
		DrawParts(k => k is "net" or "wire");
		if (renderer.Light.Lamps > 0 && SkippedPart != "lamps")
		{
			Rlgl.DrawRenderBatchActive();
			BeginBlendMode(BlendMode.Additive);
			flare.Colour = new(1, 1, 1, renderer.Light.Lamps);
			foreach (var lampPosition in lampPositions)
			{
				if (!renderer.Sees(lampPosition, lampPosition))
					continue;
				// The flare grows with distance, from 3.4 at 20 units to 7.4 at 100, so distant
				// lamps shrink more slowly on screen.
				var size = 2.4f + 0.05f * Vector3.Distance(lampPosition, renderer.Camera.Position);
				renderer.Draw(flare, Matrix4x4.CreateScale(size)
					* Matrix4x4.CreateBillboard(lampPosition, renderer.Camera.Position, Vector3.UnitY, Vector3.UnitZ));
				beam.Colour = new(1, 1, 1, renderer.Light.Lamps);
				// The square becomes 10 wide and reaches from 0.3 above the lamp to 10.7 below it.
				// Taking the camera at the lamp's height turns the beam only around the vertical
				// axis, so it stays upright.
				renderer.Draw(beam, Matrix4x4.CreateScale(5, 5.5f, 1) * Matrix4x4.CreateTranslation(0, -5.2f, 0)
					* Matrix4x4.CreateBillboard(lampPosition, renderer.Camera.Position with { Y = lampPosition.Y }, Vector3.UnitY,
						Vector3.UnitZ));
			}
			EndBlendMode();
		}
		Rlgl.EnableDepthMask();
		Rlgl.EnableBackfaceCulling();
	}
}
