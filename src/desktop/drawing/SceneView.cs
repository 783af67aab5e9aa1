using System.Numerics;
using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;
using Camera = Engine.Camera;

namespace Desktop;

/// <summary>Draws what a camera of the game sees: ground, shadows, spectators, stands, horizon, figures, net, lamps.</summary>
sealed class SceneView(Card card)
{
	const int Strips = 3;

	readonly Shadows shadows = new(card);
	readonly Piece shadowPlate = card.Upload(Square("shadow", new(-1, 0, -1), new(-1, 0, 1), new(1, 0, 1), new(1, 0, -1)));
	readonly Piece flare = card.Upload(Square("flare", new(-1, -1, 0), new(1, -1, 0), new(1, 1, 0), new(-1, 1, 0)));
	readonly Piece beam = card.Upload(Square("beam", new(-1, 0, 0), new(1, 0, 0), new(1, 1, 0), new(-1, 1, 0)));
	readonly Shader[] lit = [card.Figure, card.Face, card.Solid, card.Scenery, card.Crowd];
	readonly List<MeshRenderer> all = [], scenery = [], inView = [], solids = [];
	readonly List<SkinnedRenderer> figures = [], oneEach = [];
	readonly HashSet<Node?> skeletons = [];
	readonly Texture2D[] maps = new Texture2D[4];
	Stadium? stadium;
	Node? stadiumNode;
	Camera3D eye;
	Light light = Light.Night;
	float aspect;
	Func<Vector3, Vector3, bool>? sees;

	/// <summary>Ground, stands and spectators as the still camera sees them; a third of its height is renewed each frame.</summary>
	RenderTexture2D backdrop;
	(Vector3, Vector3, float, Stadium?, int, int) backdropOf;
	int strip = -1;

	/// <summary>The stadium behind figures that stand out from it, in half as many pixels each way.</summary>
	readonly RenderTexture far = new(8, 8), farSoft = new(8, 8);
	(Vector3, Vector3, float, Stadium?, int, int) farOf;
	int farStrip = -1;

	static MeshPart Square(string name, params Vector3[] corners) => new()
	{
		Material = name,
		Positions = corners,
		Uv = name == "shadow" ? [new(1, 0), new(1, 1), new(0, 1), new(0, 0)] : [new(1, 1), new(0, 1), new(0, 0), new(1, 0)],
		Indices = [0, 1, 2, 0, 2, 3],
	};

	/// <summary>Sorts what is in the world; once a frame, before the cameras draw.</summary>
	public void Gather()
	{
		scenery.Clear();
		solids.Clear();
		figures.Clear();
		World.Collect(all);
		foreach (var renderer in all)
			if (renderer is { Active: true, Visible: true, Mesh: not null } && renderer.Colour.A > 0)
			{
				Prepare(renderer);
				if (renderer is SkinnedRenderer skinned)
					figures.Add(skinned);
				else
					(renderer.Scenery ? scenery : solids).Add(renderer);
			}
		var found = Stadium.Find();
		if (found != stadiumNode || stadium != null && stadium.Empty != Engine.Crowd.Empty)
		{
			stadiumNode = found;
			stadium = found == null ? null : new(found, card);
		}
		light = stadium?.Light ?? Light.Night;
	}

	public void Draw(Camera camera, bool clear)
	{
		var at = GlbFile.Mirror(camera.Node.Position);
		eye = new(at, at + GlbFile.Mirror(camera.Node.Forward), GlbFile.Mirror(camera.Node.Up), camera.FieldOfView, CameraProjection.Perspective);
		aspect = camera.Aspect;
		inView.Clear();
		foreach (var renderer in scenery)
			if (camera.Sees(renderer.Node.Layer) && Sees(renderer))
				inView.Add(renderer);
		Aim();
		CastShadows(camera);

		var soft = clear && camera.SoftFar;
		if (soft)
			DrawFar(camera);
		var still = !soft && clear && camera.Target == null && RenewBackdrop(camera);
		if (camera.Target != null)
			BeginTextureMode(card.Target(camera.Target));
		if (still || soft)
		{
			var picture = soft ? card.Target(farSoft).Texture : backdrop.Texture;
			Rlgl.DisableDepthTest();
			Rlgl.SetBlendFactors(1, 0, 0x8006);
			Rlgl.SetBlendMode(BlendMode.Custom);
			DrawTexturePro(picture, new(0, 0, picture.Width, -picture.Height), new(Vector2.Zero, camera.Target?.Size ?? Engine.Screen.Size), Vector2.Zero, 0, Color.White);
			Rlgl.DrawRenderBatchActive();
		}
		else if (clear)
			ClearBackground(camera.Target != null ? Color.Blank : HazeColour);
		BeginMode3D(eye);
		Rlgl.SetBlendMode(BlendMode.Alpha);
		if (!still && !soft)
			DrawBack(camera);
		DrawShadows(camera);
		if (!soft)
			DrawScenery(Kind.Frame);
		DrawFigures(camera);
		if (!soft)
			DrawFront(camera);
		else
			DrawEffects(camera);
		EndMode3D();
		if (camera.Target != null)
			EndTextureMode();
	}

	void Aim()
	{
		foreach (var shader in lit)
		{
			card.Set(shader, "eye", eye.Position);
			card.Set(shader, "keyDir", Vector3.Normalize(light.KeyDir));
			card.Set(shader, "keyColour", light.Key);
			card.Set(shader, "skyColour", light.Sky);
			card.Set(shader, "groundColour", light.Ground);
			card.Set(shader, "rimColour", light.Rim);
			card.Set(shader, "hazeColour", light.Haze);
			card.Set(shader, "haze", light.HazeRange);
			card.Set(shader, "corner", 0f);
		}
	}

	void CastShadows(Camera camera)
	{
		oneEach.Clear();
		skeletons.Clear();
		var centre = Vector3.Zero;
		foreach (var figure in figures)
			if (camera.Sees(figure.Node.Layer) && figure.Bones is [{ } bone, ..] && skeletons.Add(bone))
			{
				oneEach.Add(figure);
				centre += bone.Position;
			}
		// The ground that matters lies round what the camera looks at, as far as figures stand there.
		var target = eye.Position + Vector3.Normalize(eye.Target - eye.Position) * 11;
		shadows.Centre = new(target.X, target.Z);
		if (oneEach.Count > 0 && GlbFile.Mirror(centre / oneEach.Count) is var middle && MathF.Abs(middle.X) < 100)
			shadows.Centre = new(middle.X, middle.Z);
		shadows.Cast(eye, light, oneEach, solids);
	}

	bool Sees(Vector3 low, Vector3 high)
	{
		var forward = Vector3.Normalize(eye.Target - eye.Position);
		var side = Vector3.Normalize(Vector3.Cross(forward, eye.Up));
		var up = Vector3.Cross(side, forward);
		float y = MathF.Tan(eye.FovY * MathF.PI / 360), x = y * aspect;
		int behind = 0, left = 0, right = 0, below = 0, above = 0;
		for (var i = 0; i < 8; i++)
		{
			var p = new Vector3((i & 1) == 0 ? low.X : high.X, (i & 2) == 0 ? low.Y : high.Y, (i & 4) == 0 ? low.Z : high.Z) - eye.Position;
			float d = Vector3.Dot(p, forward), h = Vector3.Dot(p, side), v = Vector3.Dot(p, up);
			if (d < 0)
				behind++;
			if (h < -x * d)
				left++;
			if (h > x * d)
				right++;
			if (v < -y * d)
				below++;
			if (v > y * d)
				above++;
		}
		return behind < 8 && left < 8 && right < 8 && below < 8 && above < 8;
	}

	bool Sees(MeshRenderer renderer)
	{
		var bounds = renderer.WorldBounds;
		return Sees(new(-bounds.Max.X, bounds.Min.Y, bounds.Min.Z), new(-bounds.Min.X, bounds.Max.Y, bounds.Max.Z));
	}

	void DrawScenery(Kind kinds)
	{
		const Kind Pitch = Kind.Ground | Kind.Track | Kind.Lines | Kind.Net | Kind.Frame;
		foreach (var renderer in inView)
			foreach (var part in renderer.Mesh!.Parts)
			{
				var piece = card.Upload(part);
				if ((piece.Kind & kinds) == 0)
					continue;
				maps[0] = Surface(renderer);
				card.Set(card.Scenery, "glow", renderer.Glow);
				card.Set(card.Scenery, "stands", (piece.Kind & Pitch) != 0 ? 1 : light.Stands);
				card.Set(card.Scenery, "veil", piece.Kind is Kind.Net or Kind.Wire ? 1f : 0f);
				card.Set(card.Scenery, "corner", piece.Kind is Kind.Lines or Kind.Frame or Kind.Net ? 0 : light.Corner);
				card.Draw(piece, card.Scenery, GlbFile.Mirror(renderer.Node.Matrix), part.Colour * renderer.Colour, maps.AsSpan(0, 1));
			}
	}

	// All begin to be read at once: the first figure's pictures are there when the last one's are begun.
	static void Prepare(MeshRenderer renderer)
	{
		if (renderer.Texture == null && renderer.TexturePath is { } path)
			renderer.Texture = Assets.Load<Engine.Texture>(path);
		renderer.Texture?.Prepare();
		foreach (var (_, layer) in renderer.Textures)
			layer.Prepare();
	}

	Texture2D Surface(MeshRenderer renderer) => renderer.Texture is { } texture ? card.Picture(texture) : card.White;

	/// <summary>All of it while the camera moves, a third of its height in each frame while it stands.</summary>
	void DrawFar(Camera camera)
	{
		var size = (camera.Target?.Size ?? Engine.Screen.Size) / 2;
		far.Resize((int)size.X, (int)size.Y);
		farSoft.Resize(far.Width, far.Height);
		var now = (eye.Position, eye.Target, eye.FovY, stadium, far.Width, far.Height);
		farStrip = now == farOf ? (farStrip + 1) % Strips : -1;
		farOf = now;
		var (from, to) = farStrip < 0 ? (0, far.Height) : (far.Height * farStrip / Strips, far.Height * (farStrip + 1) / Strips);

		BeginTextureMode(card.Target(far));
		BeginScissorMode(0, from, far.Width, to - from);
		ClearBackground(HazeColour);
		BeginMode3D(eye);
		Rlgl.SetBlendMode(BlendMode.Alpha);
		DrawBack(camera);
		DrawScenery(Kind.Frame);
		DrawNet(camera);
		EndMode3D();
		EndScissorMode();
		EndTextureMode();
		Blur.Spread(card.Target(far), card.Target(farSoft), from, to);
	}

	Color HazeColour => new((byte)(light.Haze.X * 255), (byte)(light.Haze.Y * 255), (byte)(light.Haze.Z * 255), (byte)255);

	/// <summary>True when the camera stands and its background is ready to be laid down.</summary>
	bool RenewBackdrop(Camera camera)
	{
		var now = (eye.Position, eye.Target, eye.FovY, stadium, Engine.Screen.Width, Engine.Screen.Height);
		if (now != backdropOf)
		{
			(backdropOf, strip) = (now, -1);
			return false;
		}
		int width = Engine.Screen.Width, height = Engine.Screen.Height;
		if ((backdrop.Texture.Width, backdrop.Texture.Height) != (width, height))
		{
			if (backdrop.Id != 0)
				UnloadRenderTexture(backdrop);
			backdrop = LoadRenderTexture(width, height);
		}
		BeginTextureMode(backdrop);
		if (strip >= 0)
			BeginScissorMode(0, height * strip / Strips, width, height * (strip + 1) / Strips - height * strip / Strips);
		ClearBackground(HazeColour);
		BeginMode3D(eye);
		Rlgl.SetBlendMode(BlendMode.Alpha);
		DrawBack(camera);
		EndMode3D();
		if (strip >= 0)
			EndScissorMode();
		EndTextureMode();
		strip = (strip + 1) % Strips;
		return true;
	}

	void DrawShadows(Camera camera)
	{
		if (stadium == null || !camera.Sees("Default"))
			return;
		Rlgl.DisableDepthTest();
		Rlgl.DisableBackfaceCulling();
		card.Draw(shadowPlate, card.Plain, Matrix4x4.CreateScale(Shadows.Half) * Matrix4x4.CreateTranslation(shadows.Centre.X, 0, shadows.Centre.Y), Colour.White, [shadows.Picture]);
		Rlgl.EnableDepthTest();
		Rlgl.EnableBackfaceCulling();
	}

	/// <summary>Lines lie in the grass and need no depth; then the crowd, the stands behind it, and the sky where nothing is.</summary>
	void DrawBack(Camera camera)
	{
		DrawScenery(Kind.Ground);
		Rlgl.DisableDepthTest();
		Rlgl.DisableBackfaceCulling();
		DrawScenery(Kind.Track);
		DrawScenery(Kind.Lines);
		Rlgl.EnableDepthTest();
		Rlgl.EnableBackfaceCulling();
		if (Engine.Crowd.Visible && camera.Sees("Default"))
			stadium?.Crowd?.Draw(card, light, sees ??= Sees);
		DrawScenery(Kind.Solid);
		Rlgl.DisableBackfaceCulling();
		DrawScenery(Kind.Flag);
		if (stadium != null && camera.Sees("Default"))
			card.Draw(stadium.Sky, card.Plain, Matrix4x4.Identity, Colour.White, [card.Picture(stadium.SkyPicture)]);
		Rlgl.EnableBackfaceCulling();
	}

	void DrawFigures(Camera camera)
	{
		foreach (var renderer in figures)
		{
			if (!camera.Sees(renderer.Node.Layer))
				continue;
			maps[0] = Surface(renderer);
			foreach (var part in renderer.Mesh!.Parts)
			{
				var face = part.Material == "head";
				if (face)
					(maps[1], maps[2], maps[3]) = (Layer(renderer, "eye"), Layer(renderer, "mouth"), Layer(renderer, "paint"));
				SetSpecial(face ? card.Face : card.Figure, renderer);
				card.Draw(card.Upload(part), face ? card.Face : card.Figure, renderer, part.Colour * renderer.Colour, maps.AsSpan(0, face ? 4 : 1));
			}
		}
		foreach (var renderer in solids)
		{
			if (!camera.Sees(renderer.Node.Layer) || !Sees(renderer))
				continue;
			maps[0] = Surface(renderer);
			SetSpecial(card.Solid, renderer);
			foreach (var part in renderer.Mesh!.Parts)
				card.Draw(card.Upload(part), card.Solid, GlbFile.Mirror(renderer.Node.Matrix), part.Colour * renderer.Colour, maps.AsSpan(0, 1));
		}
	}

	/// <summary>What shows off a thing: a coloured edge, light that flows over it or sweeps across once.</summary>
	void SetSpecial(Shader shader, MeshRenderer renderer)
	{
		var any = renderer.Colours.Count > 0 || renderer.Floats.Count > 0;
		card.Set(shader, "special", any ? 1f : 0f);
		if (!any)
			return;
		card.Set(shader, "halo", renderer.Colours.GetValueOrDefault("halo").Vector);
		card.Set(shader, "flow", renderer.Colours.GetValueOrDefault("flow").Vector);
		card.Set(shader, "now", Clock.Now % 1000);
		card.Set(shader, "sweep", renderer.Floats.GetValueOrDefault("sweep", -9));
	}

	Texture2D Layer(MeshRenderer renderer, string name) => renderer.Textures.TryGetValue(name, out var texture) ? card.Picture(texture) : card.Clear;

	/// <summary>After the figures: the net, then the lamps' glow.</summary>
	void DrawFront(Camera camera)
	{
		DrawNet(camera);
		DrawEffects(camera);
	}

	void DrawNet(Camera camera)
	{
		Rlgl.DisableBackfaceCulling();
		Rlgl.DisableDepthMask();
		DrawScenery(Kind.Net | Kind.Wire);
		if (stadium != null && light.Lamps > 0 && camera.Sees("Default"))
			DrawLamps(stadium);
		Rlgl.EnableDepthMask();
		Rlgl.EnableBackfaceCulling();
	}

	void DrawLamps(Stadium from)
	{
		Rlgl.DrawRenderBatchActive();
		BeginBlendMode(BlendMode.Additive);
		var glow = Colour.White.Fade(light.Lamps);
		Texture2D flarePicture = card.Picture(Assets.Load<Engine.Texture>("Scenes/Textures/flare")!), beamPicture = card.Picture(Assets.Load<Engine.Texture>("Scenes/Textures/beam")!);
		foreach (var at in from.Lamps)
		{
			if (!Sees(at, at))
				continue;
			var size = 2.4f + 0.05f * Vector3.Distance(at, eye.Position);
			card.Draw(flare, card.Plain, Matrix4x4.CreateScale(size) * Matrix4x4.CreateBillboard(at, eye.Position, Vector3.UnitY, Vector3.UnitZ), glow, [flarePicture]);
			card.Draw(beam, card.Plain, Matrix4x4.CreateScale(5, 5.5f, 1) * Matrix4x4.CreateTranslation(0, -5.2f, 0) * Matrix4x4.CreateBillboard(at, eye.Position with { Y = at.Y }, Vector3.UnitY, Vector3.UnitZ), glow, [beamPicture]);
		}
		EndBlendMode();
	}

	/// <summary>Sparks, smoke and trails, already in their order.</summary>
	void DrawEffects(Camera camera)
	{
		var quads = SpaceEffect.PaintAll(camera);
		if (quads.Count == 0)
			return;
		Rlgl.DrawRenderBatchActive();
		Rlgl.DisableBackfaceCulling();
		Rlgl.DisableDepthMask();
		var add = false;
		BeginBlendMode(BlendMode.Alpha);
		foreach (var quad in quads)
		{
			if (quad.Add != add)
			{
				add = quad.Add;
				BeginBlendMode(add ? BlendMode.Additive : BlendMode.Alpha);
			}
			Rlgl.SetTexture((quad.Texture is { } texture ? card.Picture(texture) : card.White).Id);
			Rlgl.Begin(DrawMode.Quads);
			Rlgl.Color4f(quad.Colour.R, quad.Colour.G, quad.Colour.B, quad.Colour.A);
			Corner(quad.LowerLeft, quad.Uv.X, quad.Uv.W);
			Corner(quad.LowerRight, quad.Uv.Z, quad.Uv.W);
			Corner(quad.UpperRight, quad.Uv.Z, quad.Uv.Y);
			Corner(quad.UpperLeft, quad.Uv.X, quad.Uv.Y);
			Rlgl.End();
		}
		Rlgl.SetTexture(0);
		EndBlendMode();
		Rlgl.EnableDepthMask();
		Rlgl.EnableBackfaceCulling();

		static void Corner(Vector3 at, float u, float v)
		{
			Rlgl.TexCoord2f(u, v);
			Rlgl.Vertex3f(-at.X, at.Y, at.Z);
		}
	}
}
