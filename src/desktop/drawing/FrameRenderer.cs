using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;
using Camera = Engine.Camera;

namespace Desktop;

/// <summary>Draws a frame: first the cameras that render to textures, then those of the window, then the canvas.</summary>
sealed class FrameRenderer
{
	/// <summary>
	/// The vertical resolution of a slightly blurred scene, in pixels. The blur hides small details, so a low resolution is enough.
	/// </summary>
	const int WeakBlurImageHeight = 540;

	/// <summary>The vertical resolution of a strongly blurred scene, in pixels.</summary>
	const int StrongBlurImageHeight = 270;

	/// <summary>With software rendering, portraits with more pixels than this aren't antialiased, because it would take too long.</summary>
	const int MaxAntialiasedPixels = 512 * 512;

	readonly RenderQueue queue = new();
	readonly MeshPainter painter;
	readonly SceneRenderer scene;
	readonly CanvasRenderer canvas;
	readonly CanvasCache canvasCache;
	readonly Blur sceneBlur, textureBlur;
	readonly WarmUp warmUp = new();
	readonly List<Camera> cameras = [];
	bool drewTextures;

	readonly Surface windowSurface = new(Surface.Format.Window);

	readonly Surface multisampledSurface = new(Surface.Format.Multisampled);

	/// <summary>
	/// The image of the scene before it's scaled to the size of the window. Not used if the scene is drawn directly to the window.
	/// </summary>
	readonly Surface sceneImage = new(Surface.Format.Texture);

	/// <summary>The image of a blurred scene. It has a low resolution and is enlarged when it's drawn.</summary>
	readonly Surface blurredImage = new(Surface.Format.Texture);

	public FrameRenderer()
	{
		painter = new(Gpu);
		(scene, canvas, sceneBlur, textureBlur) = (new(painter, queue, multisampledSurface), new(Gpu), new(painter), new(painter));
		canvasCache = new(canvas);
		Gl.ReleaseCompiler();
	}

	public Gpu Gpu { get; } = new();

	/// <summary>Whether the next frame will be used to compile shaders in advance.</summary>
	public bool IsWarmUpDue => warmUp.IsDue;

	/// <summary>Draws a complete frame, but doesn't show it yet.</summary>
	public void Draw()
	{
		DrawTextures();
		// On Windows, a minimised window has a size of 0.
		if (GetRenderWidth() == 0 || GetRenderHeight() == 0)
			return;
		var quads = Canvas.Main?.Paint() ?? [];
		var coverIndex = canvas.FindCover(quads);
		BeginDrawing();
		if (coverIndex < 0)
			DrawScenes(GetRenderWidth(), GetRenderHeight());
		else if (warmUp.NextCamera() is { } warmUpCamera)
		{
			ReserveMultisampled();
			cameras.Clear();
			cameras.Add(warmUpCamera);
			DrawScenes(WarmUp.Width, WarmUp.Height);
			if (!Gpu.IsHardware)
				canvasCache.WarmUp(quads);
		}
		if (coverIndex < 0 && !Gpu.IsHardware)
			canvasCache.Draw(quads, texturesChanged: drewTextures);
		else
		{
			canvasCache.Reset();
			canvas.Draw(quads, Math.Max(0, coverIndex));
		}
		drewTextures = false;
	}

	/// <summary>Allocates the memory that software rendering needs for antialiasing. Doing this later would delay a visible frame.</summary>
	void ReserveMultisampled()
	{
		const float MaxHeightShare = 0.85f;
		if (!Gpu.IsHardware && Screen.HighQuality)
			multisampledSurface.Reserve((int)(GetRenderWidth() * Screen.RenderScale / 2),
				(int)(GetRenderHeight() * Screen.RenderScale * MaxHeightShare));
	}

	/// <summary>
	/// Renders portraits and other textures. Don't skip this in any frame, because the camera for a portrait is only active for one frame.
	/// </summary>
	public void DrawTextures()
	{
		Gpu.FreeUnused();
		queue.Collect();
		queue.PreloadTextures(Gpu);
		World.Collect(cameras);
		cameras.RemoveAll(static c => !c.Active || c.Node.Name == "UICamera");
		cameras.Sort(static (a, b) => a.Depth.CompareTo(b.Depth));
		drewTextures |= cameras.Exists(static c => c.Target != null);
		foreach (var camera in cameras)
			if (camera.Target is { } target)
				DrawImage(camera, Gpu.GetSurface(target), textureBlur,
					antialias: Gpu.IsHardware || !camera.Sees("Default") && target.Width * target.Height <= MaxAntialiasedPixels);
		cameras.RemoveAll(static c => c.Target != null);
		MeshPainter.Reset();
	}

	void DrawImage(Camera camera, Surface image, Blur imageBlur, bool antialias)
	{
		if (antialias && Screen.HighQuality)
		{
			scene.Draw(camera, multisampledSurface.ResizeLike(image));
			multisampledSurface.CopyTo(image, image.FullArea);
		}
		else
			scene.Draw(camera, image);
		if (camera.Blur > 0)
			imageBlur.Apply(image, image,
				Math.Min(Blur.MaxRadius, Blur.MaxRadius * camera.Blur * image.FullArea.Height / StrongBlurImageHeight), image.FullArea);
	}

	/// <summary>Draws what the window's cameras see. The first camera fills the window, and the others are drawn on top.</summary>
	void DrawScenes(int windowWidth, int windowHeight)
	{
		windowSurface.Resize(windowWidth, windowHeight);
		if (cameras.Count == 0)
		{
			ClearBackground(Color.Black);
			return;
		}

		var scale = cameras[0].Blur > 0 ? 1 : Screen.RenderScale;
		var antialias = Gpu.IsHardware && Screen.HighQuality;
		var surface = !antialias && scale == 1 ? windowSurface : (antialias ? multisampledSurface : sceneImage);
		int width = (int)(windowSurface.FullArea.Width * scale), height = (int)(windowSurface.FullArea.Height * scale);
		if (cameras[0].Blur > 0)
		{
			var blurredHeight = cameras[0].Blur < 0.5f ? WeakBlurImageHeight : StrongBlurImageHeight;
			DrawImage(cameras[0], blurredImage.Resize(blurredHeight * width / height, blurredHeight), sceneBlur, Gpu.IsHardware);
			surface.Resize(width, height).Begin();
			painter.Blit(blurredImage);
		}
		else
			scene.DrawMain(cameras[0], surface.Resize(width, height));
		for (var i = 1; i < cameras.Count; i++)
			scene.DrawOver(cameras[i], surface);

		if (surface == multisampledSurface)
			multisampledSurface.CopyTo(sceneImage.ResizeLike(multisampledSurface), multisampledSurface.FullArea);
		if (surface != windowSurface)
		{
			windowSurface.Begin();
			painter.Blit(sceneImage);
		}
		MeshPainter.Reset();
	}
}
