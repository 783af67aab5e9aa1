using System.Numerics;
using Engine;
using ZT4.Client;
using Zt4Proto;
using Appearance = ZT4.Client.Appearance;

namespace Tests;

/// <summary>
/// Shows the game's stadium with a free camera and without any user interface. Tests use it to take screenshots of objects.
/// </summary>
sealed class Studio : IDisposable
{
	readonly SceneUnderTest scene = new();

	/// <param name="isHardware">Whether to draw as on a graphics card, without the simplifications for software rendering</param>
	public Studio(bool isHardware = false)
	{
		Canvas.Main!.Node.Active = false;
		CameraManager.Instance!.CloseAllCamera();
		// Hide the match ball, because tests place their own ball at the same position.
		ZT4.Client.Ball.GetBall()?.Node.Active = false;
		Camera = Node.Create("StudioCamera").Add<Camera>();
		(Screen.RenderScale, Screen.HighQuality, Crowd.EmptySeatShare) = (1, true, 0);
		Screenshots.UseWindow(w => w.Renderer.Gpu.IsHardware = isHardware);
	}

	public Camera Camera { get; }

	public void MoveCamera(Vector3 from, Vector3 target, float fieldOfView = 38)
	{
		(Camera.Node.Position, Camera.FieldOfView) = (from, fieldOfView);
		Camera.Node.LookAt(target);
	}

	public void ShowStadium(int stadium)
	{
		MonoHelper.StartRoutine(GameSceneManager.Instance.SwitchArtScene(stadium)!);
		Wait(0.2);
	}

	public void Wait(double seconds) => scene.Wait(seconds);

	public static Node Striker() => CreatePlayer(62110, "cloth_default", "skin02", "eye00",
		new(Part.HairDecorate, "mesh_hair01", "mesh_hair00_black"), new(Part.Gloves, "mesh_handmale", "skin02"));

	public static Node Keeper() => CreatePlayer(62101, "cloth_keeper", "skin04", "eye01",
		new(Part.HairDecorate, "mesh_hair02", "mesh_hair00_brown"), new(Part.Gloves, "mesh_glove502", "glove_default"));

	static Node CreatePlayer(uint numberId, string kit, string skin, string eyes, params Appearance[] extraParts)
	{
		var avatar = new BuildAvatarCharacter("CharacterCustomization/Player/Prefab/player", "Bip01");
		avatar.Build([new(Part.Jersey, "", kit), new(Part.Shorts, "", kit), new(Part.Boots, "", ""), new(Part.SkinColor, "", skin),
			new(Part.Eyes, "", eyes), new(Part.Mouth, "", "mouth00"), .. extraParts], null, true, false);
		avatar.PrintNumber([numberId, numberId]);
		avatar.SetNumberFX(-1, -1, false, false);
		return avatar.skeleton!;
	}

	/// <summary>Places a player model in the scene, in a pose from an animation clip.</summary>
	public static Node Pose(Node player, string clip, float second, Vector3 position, Vector3 rotation = default)
	{
		player.SetPose(position, Rotations.FromEuler(rotation));
		var animator = player.Get<Animator>()!;
		animator.Play(clip);
		animator.Update(second);
		return player;
	}

	public static Node Ball(Vector3 position)
	{
		var ball = EntityGenerator.Instance.BuildBall(null);
		ball.Position = position;
		return ball;
	}

	/// <summary>Draws the window and saves a screenshot, which can also be checked by a person.</summary>
	public Screenshot TakeScreenshot(string name, int width = 1280, int height = 720)
	{
		var file = Path.Combine(Screenshots.Folder, "drawing", name + ".png");
		Screen.SetSize(width, height);
		Screenshots.SaveWindow(file, width, height);
		return new(file);
	}

	public void Dispose()
	{
		Screenshots.UseWindow(w => w.Renderer.Gpu.IsHardware = !Desktop.Gl.IsSoftwareRenderer);
		Screen.RenderScale = 1;
		Screen.SetSize(1280, 720);
		scene.Dispose();
	}
}
