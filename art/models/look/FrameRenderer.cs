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
	readonly Lawn lawn = new(renderer);
	TexturedMesh? ballMesh;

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
			lawn.Draw();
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
}
