using System.Numerics;
using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Flattens the figures onto the ground, one colour channel a light, and softens the result.</summary>
sealed class Shadows
{
	/// <summary>Half the side of the ground that catches them, in metres.</summary>
	public const float Half = 9;

	readonly Card card;
	readonly RenderTexture2D sharp = LoadRenderTexture(512, 512), soft = LoadRenderTexture(256, 256);
	readonly MeshPart standIn = Assets.Load<GlbFile>("CharacterCustomization/Player/Models/mesh_shadow")!.Meshes[0].Parts[0];

	readonly Shader[] shaders;

	/// <summary>Middle of that ground (x, z), mirrored for drawing.</summary>
	public Vector2 Centre { get; set; }

	public Texture2D Picture => soft.Texture;

	public Shadows(Card card)
	{
		this.card = card;
		shaders = [card.FigureShadow, card.SolidShadow];
		foreach (var target in new[] { sharp, soft })
		{
			SetTextureFilter(target.Texture, TextureFilter.Bilinear);
			SetTextureWrap(target.Texture, TextureWrap.Clamp);
		}
	}

	/// <param name="figures">one skinned mesh of each figure; its skeleton moves the stand-in</param>
	public void Cast(Camera3D camera, Light light, List<SkinnedRenderer> figures, List<MeshRenderer> solids)
	{
		BeginTextureMode(sharp);
		ClearBackground(Color.Blank);
		BeginMode3D(camera);
		Rlgl.DisableDepthTest();
		Rlgl.DisableBackfaceCulling();
		// Keep the larger value, so that overlapping limbs do not darken twice.
		Rlgl.SetBlendFactors(1, 1, 0x8008);
		Rlgl.SetBlendMode(BlendMode.Custom);
		var directions = light.ShadowDirs;
		for (var i = 0; i < 4; i++)
		{
			if (light.Shadow[i] <= 0)
				continue;
			foreach (var shader in shaders)
			{
				card.Set(shader, "lightDir", Vector3.Normalize(directions[i]));
				card.Set(shader, "place", new Vector3(Centre.X, Centre.Y, Half));
				card.Set(shader, "channel", new Vector4(i == 0 ? 1 : 0, i == 1 ? 1 : 0, i == 2 ? 1 : 0, i == 3 ? 1 : 0));
				card.Set(shader, "reach", i == 3 ? 0.55f : 9f);
			}
			foreach (var figure in figures)
				card.Draw(card.Upload(standIn), card.FigureShadow, figure, Colour.White, []);
			foreach (var solid in solids)
				foreach (var part in solid.Mesh!.Parts)
					card.Draw(card.Upload(part), card.SolidShadow, GlbFile.Mirror(solid.Node.Matrix), Colour.White, []);
		}
		EndMode3D();
		EndTextureMode();

		BeginTextureMode(soft);
		Rlgl.SetBlendFactors(1, 0, 0x8006);
		Rlgl.SetBlendMode(BlendMode.Custom);
		card.Set(card.Soften, "strength", light.Shadow);
		card.Set(card.Soften, "texel", 1f / sharp.Texture.Width);
		BeginShaderMode(card.Soften);
		DrawTexturePro(sharp.Texture, new(0, 0, 512, -512), new(0, 0, 256, 256), Vector2.Zero, 0, Color.White);
		EndShaderMode();
		Rlgl.SetBlendMode(BlendMode.Alpha);
		Rlgl.EnableBackfaceCulling();
		Rlgl.EnableDepthTest();
		EndTextureMode();
	}
}
