using System.Numerics;
using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Draws meshes and images on the current surface.</summary>
sealed unsafe class MeshPainter(Gpu gpu)
{
	const int Zero = 0, One = 1, SrcAlpha = 0x302, OneMinusSrcAlpha = 0x303, FuncAdd = 0x8006, Max = 0x8008;

	/// <summary>The area that covers a whole texture or surface: its left, bottom, right and top edges, as fractions of the size.</summary>
	public static readonly Vector4 WholeImage = new(0, 0, 1, 1);

	/// <summary>A square with corners from (0, 0) to (1, 1), with the same texture coordinates.</summary>
	public static readonly MeshPart Square = new()
	{
		Positions = [new(0, 0, 0), new(1, 0, 0), new(1, 1, 0), new(0, 1, 0)],
		Uv = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)],
		Indices = [0, 1, 2, 0, 2, 3],
	};

	readonly Dictionary<(uint, string), int> uniformLocations = [];
	Material material = LoadMaterialDefault();

	public Gpu Gpu => gpu;

	public Shaders Shaders { get; } = new();

	void Set<T>(Shader shader, string name, T value, ShaderUniformDataType type) where T : unmanaged
	{
		if (!uniformLocations.TryGetValue((shader.Id, name), out var location))
			uniformLocations[(shader.Id, name)] = location = GetShaderLocation(shader, name);
		if (location >= 0)
			SetShaderValue(shader, location, value, type);
	}

	public void Set(Shader shader, string name, float value) => Set(shader, name, value, ShaderUniformDataType.Float);

	public void Set(Shader shader, string name, Vector2 value) => Set(shader, name, value, ShaderUniformDataType.Vec2);

	public void Set(Shader shader, string name, Vector3 value) => Set(shader, name, value, ShaderUniformDataType.Vec3);

	public void Set(Shader shader, string name, Vector4 value) => Set(shader, name, value, ShaderUniformDataType.Vec4);

	/// <summary>Passes the camera and the stadium's lighting to the shaders.</summary>
	public void SetCamera(in CameraView eye, Light light)
	{
		Rlgl.SetMatrixProjection(Matrix4x4.Transpose(eye.Projection));
		Rlgl.SetMatrixModelView(Matrix4x4.Transpose(eye.View));
		foreach (var shader in Shaders.Lit)
		{
			Set(shader, "eye", eye.Position);
			Set(shader, "pixel", 2 / (eye.Projection.M22 * eye.FullArea.Height));
			Set(shader, "keyDir", Vector3.Normalize(light.KeyDir));
			Set(shader, "keyColour", light.Key);
			Set(shader, "skyColour", light.Sky);
			Set(shader, "groundColour", light.Ground);
			Set(shader, "rimColour", light.Rim);
			Set(shader, "hazeColour", light.Haze);
			Set(shader, "haze", light.HazeRange);
		}
	}

	/// <summary>Sets the blend mode and the depth test for the next meshes.</summary>
	/// <param name="depthTest">Whether the mesh is hidden by closer objects</param>
	/// <param name="depthMask">Whether the mesh hides objects that are drawn later</param>
	public static void SetState(Blending blending, bool depthTest = true, bool depthMask = true, bool bothSides = false)
	{
		Rlgl.DrawRenderBatchActive();
		var (sourceColour, destinationColour, sourceAlpha, destinationAlpha, equation) = blending switch
		{
			Blending.Add => (SrcAlpha, One, Zero, One, FuncAdd),
			Blending.Max => (One, One, One, One, Max),
			_ => (SrcAlpha, OneMinusSrcAlpha, One, OneMinusSrcAlpha, FuncAdd),
		};
		Rlgl.SetBlendFactorsSeparate(sourceColour, destinationColour, sourceAlpha, destinationAlpha, equation, equation);
		Rlgl.SetBlendMode(BlendMode.CustomSeparate);
		var colourMask = blending != Blending.DepthOnly;
		Rlgl.ColorMask(colourMask, colourMask, colourMask, colourMask);
		Switch(blending is not (Blending.Replace or Blending.DepthOnly), &Rlgl.EnableColorBlend, &Rlgl.DisableColorBlend);
		Switch(depthTest, &Rlgl.EnableDepthTest, &Rlgl.DisableDepthTest);
		Switch(depthMask, &Rlgl.EnableDepthMask, &Rlgl.DisableDepthMask);
		Switch(!bothSides, &Rlgl.EnableBackfaceCulling, &Rlgl.DisableBackfaceCulling);

		static void Switch(bool value, delegate*<void> on, delegate*<void> off) => (value ? on : off)();
	}

	/// <summary>Restores Raylib's default drawing state, and selects the window as the drawing target.</summary>
	public static void Reset()
	{
		SetState(Blending.AlphaBlend, depthTest: false);
		Rlgl.SetBlendMode(BlendMode.Alpha);
		Rlgl.DisableScissorTest();
		Fences.SwitchTo(0);
		EndTextureMode();
	}

	/// <param name="textures">The colour texture of the mesh, and up to three textures to draw over it</param>
	public void Draw(MeshPart part, Shader shader, in Matrix4x4 worldMatrix, Colour colour, params ReadOnlySpan<Texture2D> textures)
	{
		material.Shader = shader;
		for (var i = 0; i < 4; i++)
			material.Maps[i].Texture = i < textures.Length ? textures[i] : default;
		material.Maps[0].Color = ToRaylibColor(colour);
		DrawMesh(gpu.Upload(part).Mesh, material, Matrix4x4.Transpose(worldMatrix));
	}

	public static Color ToRaylibColor(Colour colour) =>
		Vector4.Clamp(colour.Vector, Vector4.Zero, Vector4.One) * 255 is var c ? new((byte)c.X, (byte)c.Y, (byte)c.Z, (byte)c.W) : default;

	/// <summary>Fills the current surface with an image.</summary>
	public void Blit(Surface image) => Blit(image, Shaders.Blit, WholeImage);

	/// <param name="area">
	/// The area of the source image to copy: its left, bottom, right and top edges, as fractions of the image's size. The area is drawn at the
	/// same position on the current surface
	/// </param>
	public void Blit(Surface image, Shader shader, Vector4 area) => Blit(image, shader, area, area);

	/// <summary>Copies an area of an image to another area of the current surface. Both are given as fractions of the complete size.</summary>
	public void Blit(Surface image, Shader shader, Vector4 from, Vector4 to)
	{
		SetState(Blending.Replace, depthTest: false, bothSides: true);
		Set(shader, "target", to);
		Set(shader, "source", from);
		Draw(Square, shader, Matrix4x4.Identity, Colour.White, image.GetTexture());
	}
}
