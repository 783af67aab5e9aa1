using System.Numerics;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// Flattens each figure onto the ground, one colour channel a light, and softens the result. Each has a patch of one
/// picture to itself, so that shadows are as sharp wherever they fall and only the grass near them is drawn over.
/// </summary>
sealed class Shadows(Pen pen, Stage stage)
{
	const int Size = 512, Rim = 5, LargestPatch = 240;
	const float PixelsAMetre = 28;

	/// <summary>Heights at which the shadow of a lamp has faded, and that straight below a thing.</summary>
	const float LampReach = 9, ContactReach = 0.55f;

	/// <summary>Just above the grass.</summary>
	const float Height = 0.02f;

	readonly Surface sharp = new(Surface.Sort.Flat), soft = new(Surface.Sort.Flat);

	/// <summary>A plain body of few triangles: it throws the shadow of every figure.</summary>
	readonly MeshPart? standIn = Assets.Load<GlbFile>("CharacterCustomization/Player/Models/mesh_shadow")?.Meshes[0].Parts[0];

	readonly List<(Area Patch, Vector2 From, Vector2 Size)> plates = [];

	/// <summary>The row of patches that is being filled, and all of them.</summary>
	Area row, taken;

	Vector4 strength;

	/// <summary>For the camera that the stage has chosen for. It leaves another surface begun.</summary>
	public void Cast(in Eye eye)
	{
		plates.Clear();
		row = taken = default;
		if (stage.Stadium == null || !eye.SeesStadium || eye.Camera.Blur > 0 || stage.Casters.Count == 0)
			return;

		strength = stage.Light.Shadow * (Engine.Screen.HighQuality ? Vector4.One : new(1, 0, 0, 1));
		sharp.Sized(Size, Size).Begin();
		Surface.Clear(Color.Blank);
		// Limbs that overlap must not darken twice.
		Pen.Use(Mix.Larger, hidden: false, bothSides: true);
		foreach (var caster in stage.Casters)
			Cast(caster);

		soft.Sized(Size, Size);
		pen.Set(pen.Shaders.Soften, "strength", strength);
		pen.Set(pen.Shaders.Soften, "texel", 1f / Size);
		soft.Begin();
		foreach (var (patch, _, _) in plates)
			pen.Lay(sharp, pen.Shaders.Soften, patch.ShareOf(soft.Whole));
	}

	void Cast(MeshRenderer caster)
	{
		if (caster is not SkinnedRenderer figure)
		{
			var at = caster.Node.InterpolatedMatrix;
			if (Reserve(caster.Mesh!.Bounds.In(at)))
				foreach (var part in caster.Mesh.Parts)
					Flatten(part, at);
		}
		else if (standIn != null && stage.Pose(figure, standIn) is var body && Reserve(body.Bounds))
		{
			stage.Shape(body, pen.Card);
			Flatten(standIn, Matrix4x4.Identity);
		}
	}

	/// <summary>Finds a patch for the ground that a thing darkens. False when there is no room or no shadow.</summary>
	bool Reserve(Bounds thing)
	{
		if (thing.Min.Y >= LampReach || thing.Max.Y < 0)
			return false;
		var ground = Bounds.None;
		for (var light = 0; light < 4; light++)
			for (var i = 0; i < 8 && strength[light] > 0; i++)
				ground = ground.With(thing.Corner(i) - stage.Light.ShadowDirs[light] * (Math.Max(0, thing.Corner(i).Y) / stage.Light.ShadowDirs[light].Y));
		var scale = Math.Min(PixelsAMetre, LargestPatch / Math.Max(ground.Size.X, ground.Size.Z));
		// On a grid that stays with the ground, or a shadow would shimmer as its thing moves.
		var from = Vector2.Round(new Vector2(ground.Min.X, ground.Min.Z) * scale) - new Vector2(Rim);
		int width = (int)(ground.Size.X * scale) + 2 * Rim, height = (int)(ground.Size.Z * scale) + 2 * Rim;
		if (row.Right + width > Size)
			row = new(0, taken.Top, 0, taken.Top);
		Area patch = new(row.Right, row.Bottom, row.Right + width, row.Bottom + height);
		if (patch.Top > Size)
			return false;

		(row, taken) = (row.With(patch), taken.With(patch));
		plates.Add((patch, from / scale, new Vector2(width, height) / scale));
		var offset = (new Vector2(patch.Left, patch.Bottom) - from) * 2 / Size - Vector2.One;
		pen.Set(pen.Shaders.Shadow, "place", new Vector4(new Vector2(scale * 2 / Size), offset.X, offset.Y));
		return true;
	}

	void Flatten(MeshPart part, in Matrix4x4 at)
	{
		var shader = pen.Shaders.Shadow;
		for (var light = 0; light < 4; light++)
			if (strength[light] > 0)
			{
				pen.Set(shader, "lightDir", stage.Light.ShadowDirs[light]);
				pen.Set(shader, "channel", Vector4.Zero.WithElement(light, 1));
				pen.Set(shader, "reach", light == 3 ? ContactReach : LampReach);
				pen.Draw(part, shader, at, Colour.White);
			}
	}

	/// <summary>Lays what was cast onto the ground.</summary>
	public void Draw()
	{
		Pen.Use(Mix.Over, hides: false, bothSides: true);
		foreach (var (patch, from, size) in plates)
		{
			// Half a pixel further in, so that nothing of a neighbour shines in.
			pen.Set(pen.Shaders.Plain, "part", patch.ShareOf(soft.Whole) + new Vector4(1, 1, -1, -1) * (0.5f / Size));
			pen.Draw(Pen.Square, pen.Shaders.Plain, new(size.X, 0, 0, 0, 0, 0, size.Y, 0, 0, 1, 0, 0, from.X, Height, from.Y, 1), Colour.White, soft.Finished());
		}
	}
}
