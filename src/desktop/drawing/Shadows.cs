using System.Numerics;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// Draws the shadows of players and objects on the ground. A shared texture has one colour channel for the shadows from each light. The
/// channels are then blurred and combined.
/// </summary>
sealed class Shadows(MeshPainter painter, RenderQueue queue)
{
	const int Size = 512, Margin = 5, MaxPatchSize = 240;
	const float PixelsPerMetre = 28;

	/// <summary>The maximum height above the ground at which an object casts shadows from the floodlights, in metres.</summary>
	const float MaxLampHeight = 9;

	/// <summary>The maximum height above the ground at which an object darkens the grass directly below it, in metres.</summary>
	const float MaxContactHeight = 0.55f;

	/// <summary>The height at which shadows are drawn, slightly above the grass, in metres.</summary>
	const float Height = 0.02f;

	readonly Surface sharpShadows = new(Surface.Format.ColourOnly), softShadows = new(Surface.Format.ColourOnly);

	/// <summary>A simple body mesh that is used for the shadows of all players.</summary>
	readonly MeshPart? bodyMesh = Assets.Load<GlbFile>("CharacterCustomization/Player/Models/mesh_shadow")?.Meshes[0].Parts[0];

	readonly List<(PixelRect Patch, Vector2 From, Vector2 Size)> patches = [];

	/// <summary>
	/// The area of the shadow texture that the current row of shadows uses. The next shadow is placed to the right of this area.
	/// </summary>
	PixelRect currentRow;

	/// <summary>The area of the shadow texture that is already in use. The next row of shadows starts above this area.</summary>
	PixelRect usedArea;

	Vector4 strengths;

	/// <summary>
	/// Renders the shadow texture for a camera. This changes the drawing target, so the caller must select its own surface again.
	/// </summary>
	public void Cast(in CameraView eye)
	{
		patches.Clear();
		currentRow = usedArea = default;
		if (queue.Stadium == null || !eye.SeesStadium || eye.Camera.Blur > 0 || queue.ShadowCasters.Count == 0)
			return;

		strengths = queue.Light.Shadow * (Engine.Screen.HighQuality ? Vector4.One : new(1, 0, 0, 1));
		sharpShadows.Resize(Size, Size).Begin();
		Surface.Clear(Color.Blank);
		// Blend with the maximum, so that overlapping parts of a player don't make the shadow darker.
		MeshPainter.SetState(Blending.Max, depthTest: false, bothSides: true);
		foreach (var caster in queue.ShadowCasters)
			Cast(caster);

		softShadows.Resize(Size, Size);
		painter.Set(painter.Shaders.Soften, "strength", strengths);
		painter.Set(painter.Shaders.Soften, "texel", 1f / Size);
		softShadows.Begin();
		foreach (var (patch, _, _) in patches)
			painter.Blit(sharpShadows, painter.Shaders.Soften, patch.RelativeTo(softShadows.FullArea));
	}

	void Cast(MeshRenderer caster)
	{
		if (caster is not SkinnedRenderer figure)
		{
			var worldMatrix = caster.Node.InterpolatedMatrix;
			if (Reserve(caster.Mesh!.Bounds.Transform(worldMatrix)))
				foreach (var part in caster.Mesh.Parts)
					Project(part, worldMatrix);
		}
		else if (bodyMesh != null && queue.Pose(figure, bodyMesh) is var body && Reserve(body.Bounds))
		{
			queue.UploadPose(body, painter.Gpu);
			Project(bodyMesh, Matrix4x4.Identity);
		}
	}

	/// <summary>
	/// Reserves an area of the shadow texture for an object. Returns false if the texture is full or the object has no shadow.
	/// </summary>
	bool Reserve(Bounds bounds)
	{
		if (bounds.Min.Y >= MaxLampHeight || bounds.Max.Y < 0)
			return false;
		var groundArea = Bounds.None;
		for (var light = 0; light < 4; light++)
			for (var i = 0; i < 8 && strengths[light] > 0; i++)
				groundArea = groundArea.With(
					bounds.Corner(i) - queue.Light.ShadowDirs[light] * (Math.Max(0, bounds.Corner(i).Y) / queue.Light.ShadowDirs[light].Y));
		var scale = Math.Min(PixelsPerMetre, MaxPatchSize / Math.Max(groundArea.Size.X, groundArea.Size.Z));
		// Align the area to a fixed grid on the ground. Otherwise, the shadow would flicker when the object moves.
		var from = Vector2.Round(new Vector2(groundArea.Min.X, groundArea.Min.Z) * scale) - new Vector2(Margin);
		int width = (int)(groundArea.Size.X * scale) + 2 * Margin, height = (int)(groundArea.Size.Z * scale) + 2 * Margin;
		if (currentRow.Right + width > Size)
			currentRow = new(0, usedArea.Top, 0, usedArea.Top);
		PixelRect patch = new(currentRow.Right, currentRow.Bottom, currentRow.Right + width, currentRow.Bottom + height);
		if (patch.Top > Size)
			return false;

		(currentRow, usedArea) = (currentRow.Union(patch), usedArea.Union(patch));
		patches.Add((patch, from / scale, new Vector2(width, height) / scale));
		var offset = (new Vector2(patch.Left, patch.Bottom) - from) * 2 / Size - Vector2.One;
		painter.Set(painter.Shaders.Shadow, "groundToClip", new Vector4(new Vector2(scale * 2 / Size), offset.X, offset.Y));
		return true;
	}

	void Project(MeshPart part, in Matrix4x4 worldMatrix)
	{
		var shader = painter.Shaders.Shadow;
		for (var light = 0; light < 4; light++)
			if (strengths[light] > 0)
			{
				painter.Set(shader, "lightDir", queue.Light.ShadowDirs[light]);
				painter.Set(shader, "channel", Vector4.Zero.WithElement(light, 1));
				painter.Set(shader, "maxHeight", light == 3 ? MaxContactHeight : MaxLampHeight);
				painter.Draw(part, shader, worldMatrix, Colour.White);
			}
	}

	/// <summary>Draws all shadows on the ground.</summary>
	public void Draw()
	{
		MeshPainter.SetState(Blending.AlphaBlend, depthMask: false, bothSides: true);
		foreach (var (patch, from, size) in patches)
		{
			// All shadows are stored next to each other in one texture. Leave out half a pixel at
			// each edge, because texture filtering would mix in parts of the neighbouring shadows.
			painter.Set(painter.Shaders.Unlit, "uvRect",
				patch.RelativeTo(softShadows.FullArea) + new Vector4(1, 1, -1, -1) * (0.5f / Size));
			painter.Draw(MeshPainter.Square, painter.Shaders.Unlit,
				new(size.X, 0, 0, 0, 0, 0, size.Y, 0, 0, 1, 0, 0, from.X, Height, from.Y, 1), Colour.White, softShadows.GetTexture());
		}
	}
}
