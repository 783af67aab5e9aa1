using System.Numerics;
using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;
using Camera = Engine.Camera;

namespace Desktop;

/// <summary>Draws one frame: what cameras put into textures, the cameras of the window, then the canvas.</summary>
sealed class FrameView
{
	readonly Card card = new();
	readonly SceneView scene;
	readonly CanvasView canvas;
	readonly Blur blur;
	readonly List<Camera> cameras = [];

	/// <summary>Scenes drawn with fewer pixels than the window has: blurred ones, and all of them on weak machines.</summary>
	readonly RenderTexture rough = new(8, 8);

	public FrameView() => (scene, canvas, blur) = (new(card), new(card), new(card));

	/// <summary>Everything up to the moment when the frame can be shown.</summary>
	public void Draw()
	{
		DrawTextures();
		var pieces = Canvas.Main?.Paint() ?? [];
		var cover = canvas.Cover(pieces);
		BeginDrawing();
		if (cover < 0)
			DrawScenes();
		canvas.Draw(pieces, Math.Max(0, cover));
	}

	/// <summary>Portraits and the like. Their cameras are on for one frame only, so none may be left out.</summary>
	public void DrawTextures()
	{
		Card.FreeDropped();
		scene.Gather();
		World.Collect(cameras);
		cameras.RemoveAll(static c => !c.Active || c.Node.Name == "UICamera");
		cameras.Sort(static (a, b) => a.Depth.CompareTo(b.Depth));
		foreach (var camera in cameras)
			if (camera.Target != null)
				DrawPicture(camera);
	}

	void DrawScenes()
	{
		ClearBackground(Color.Black);
		var first = true;
		foreach (var camera in cameras)
		{
			if (camera.Target != null)
				continue;
			DrawScene(camera, clear: first);
			first = false;
		}
	}

	void DrawScene(Camera camera, bool clear)
	{
		const float Blurred = 0.35f;
		var share = camera.Blur > 0 ? Blurred : Engine.Screen.Sharpness;
		if (share >= 1)
		{
			scene.Draw(camera, clear);
			return;
		}
		rough.Resize((int)(Engine.Screen.Width * share), (int)(Engine.Screen.Height * share));
		camera.Target = rough;
		DrawPicture(camera);
		camera.Target = null;
		DrawTexturePro(card.Target(rough).Texture, new(0, 0, rough.Width, -rough.Height), new(0, 0, Engine.Screen.Width, Engine.Screen.Height), Vector2.Zero, 0, Color.White);
	}

	void DrawPicture(Camera camera)
	{
		scene.Draw(camera, clear: true);
		if (camera.Blur > 0)
			blur.Soften(card.Target(camera.Target!));
	}
}
