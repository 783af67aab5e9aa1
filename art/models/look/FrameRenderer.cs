using System.Numerics;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Look;

/// <summary>Renders one frame of a match, in the same order as the game.</summary>
public sealed unsafe class FrameRenderer(Renderer renderer)
{
	public Camera3D Camera;
	public Light Light = Light.Night;
	public Stadium? Stadium;
	public List<Avatar> Avatars = [];
	public Vector3? BallPosition;
	public Quaternion BallRotation = Quaternion.CreateFromYawPitchRoll(0.6f, 0.5f, 0);
	/// <summary>The centre of the area that can receive shadows (x, z). By default, this is below the camera's target.</summary>
	public Vector2? ShadowCentre;

	readonly TexturedMesh shadowCaster = renderer.Upload(
		Avatar.ReadFile(Path.Combine(renderer.ContentFolder, "CharacterCustomization/Player/Models/mesh_shadow.glb")).Meshes[0].Parts[0],
		renderer.FigureShader);
	TexturedMesh? lawn, shadowSquare, ballMesh;

	/// <summary>Renders the shadows and sets the light. Call it before opening the render target.</summary>
	public void RenderShadows()
	{
		renderer.ShadowCentre = ShadowCentre ?? new(Camera.Target.X, Camera.Target.Z);
		renderer.SetCamera(Camera, Light);
		renderer.CastShadows((figureShader, rigidShader) =>
		{
			shadowCaster.Material.Shader = figureShader;
			foreach (var avatar in Avatars)
				avatar.Draw(shadowCaster);
			DrawBall(rigidShader);
		});
	}

	public void Draw()
	{
		BeginMode3D(Camera);
		if (Stadium != null)
			Stadium.DrawBehindPlayers();
		else
			DrawLawn();
		foreach (var avatar in Avatars)
			avatar.Draw();
		DrawBall(renderer.RigidShader);
		Stadium?.DrawInFrontOfPlayers();
		EndMode3D();
	}

	void DrawBall(Shader shader)
	{
		if (BallPosition is not { } position)
			return;
		ballMesh ??= renderer.Upload(
			Avatar.ReadFile(Path.Combine(renderer.ContentFolder, "CharacterCustomization/Ball/Models/ball00.glb")).Meshes[0].Parts[0],
			renderer.RigidShader, renderer.GetTexture("CharacterCustomization/Ball/Textures/ball_default"));
		ballMesh.Material.Shader = shader;
		renderer.Draw(ballMesh, Matrix4x4.CreateFromQuaternion(BallRotation) * Matrix4x4.CreateTranslation(position));
	}

	/// <summary>Draws plain grass for players who stand alone on a sheet.</summary>
	void DrawLawn()
	{
		GlbFile.MeshPart CreateSquare(float halfSize, float repeat, byte r, byte g, byte b) => new("lawn", Vector4.One,
			[-halfSize, 0, -halfSize, -halfSize, 0, halfSize, halfSize, 0, halfSize, halfSize, 0, -halfSize],
			[0, 1, 0, 0, 1, 0, 0, 1, 0, 0, 1, 0],
			[0, 0, 0, repeat, repeat, repeat, repeat, 0], [r, g, b, 255, r, g, b, 255, r, g, b, 255, r, g, b, 255], null, null,
			[0, 1, 2, 0, 2, 3]);
		lawn ??= renderer.Upload(CreateSquare(60, 60, 70, 156, 54), renderer.SceneryShader, renderer.GetTexture("Scenes/Textures/grass"));
		shadowSquare ??= renderer.Upload(CreateSquare(1, 1, 255, 255, 255), renderer.UnlitShader, renderer.ShadowTexture);
		renderer.Set(renderer.SceneryShader, "glow", 0f);
		renderer.Set(renderer.SceneryShader, "isNet", 0f);
		renderer.Set(renderer.SceneryShader, "stands", 1f);
		Rlgl.DisableDepthTest();
		renderer.Draw(lawn, Matrix4x4.Identity);
		renderer.Draw(shadowSquare,
			Matrix4x4.CreateScale(Renderer.ShadowHalfSize)
			* Matrix4x4.CreateTranslation(renderer.ShadowCentre.X, 0, renderer.ShadowCentre.Y));
		Rlgl.EnableDepthTest();
	}
}
