using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;
using Camera = Engine.Camera;

namespace Desktop;

/// <summary>Draws one frame: what cameras put into textures, the cameras of the window, then the canvas.</summary>
sealed class FrameView
{
	/// <summary>Pixels from bottom to top of a blurred scene, in any window: when the blur begins, and when it is strong.</summary>
	const int LittleBlurred = 540, Blurred = 270;

	/// <summary>Up to so many pixels even a processor has the time to smooth a picture without a stadium.</summary>
	const int SmallPicture = 512 * 512;

	readonly Stage stage = new();
	readonly Pen pen;
	readonly SceneView scene;
	readonly CanvasView canvas;
	readonly StillCanvas stillCanvas;
	readonly Blur blur, textureBlur;
	readonly Rehearsal rehearsal = new();
	readonly List<Camera> cameras = [];
	bool drewTextures;

	/// <summary>Scenes go to <see cref="whole"/> where they have other pixels than the window.</summary>
	readonly Surface window = new(Surface.Sort.Window), smooth = new(Surface.Sort.Smooth), whole = new(Surface.Sort.Picture), small = new(Surface.Sort.Picture);

	public FrameView()
	{
		pen = new(Card);
		(scene, canvas, blur, textureBlur) = (new(pen, stage, smooth), new(Card), new(pen), new(pen));
		stillCanvas = new(canvas);
	}

	public Card Card { get; } = new();

	/// <summary>The next frame draws something hidden.</summary>
	public bool Rehearses => rehearsal.IsDue;

	/// <summary>Everything up to the moment when the frame can be shown.</summary>
	public void Draw()
	{
		DrawTextures();
		// So it is on Windows while it is minimised.
		if (GetRenderWidth() == 0 || GetRenderHeight() == 0)
			return;
		var pieces = Canvas.Main?.Paint() ?? [];
		var cover = canvas.Cover(pieces);
		BeginDrawing();
		if (cover < 0)
			DrawScenes(GetRenderWidth(), GetRenderHeight());
		else if (rehearsal.Next() is { } hidden)
		{
			ReserveSheet();
			cameras.Clear();
			cameras.Add(hidden);
			DrawScenes(Rehearsal.Width, Rehearsal.Height);
			if (!Card.Strong)
				stillCanvas.Rehearse(pieces);
		}
		if (cover < 0 && !Card.Strong)
			stillCanvas.Draw(pieces, changed: drewTextures);
		else
		{
			stillCanvas.Forget();
			canvas.Draw(pieces, Math.Max(0, cover));
		}
		drewTextures = false;
	}

	/// <summary>As much as a processor smooths at once in a usual screen: new room later would hold up the frame that asks for it.</summary>
	void ReserveSheet()
	{
		const float Tallest = 0.85f;
		if (!Card.Strong && Screen.HighQuality)
			smooth.Reserve((int)(GetRenderWidth() * Screen.RenderScale / 2), (int)(GetRenderHeight() * Screen.RenderScale * Tallest));
	}

	/// <summary>Portraits and the like. Their cameras are on for one frame only, so none may be left out.</summary>
	public void DrawTextures()
	{
		Card.Tidy();
		stage.Gather();
		stage.Announce(Card);
		World.Collect(cameras);
		cameras.RemoveAll(static c => !c.Active || c.Node.Name == "UICamera");
		cameras.Sort(static (a, b) => a.Depth.CompareTo(b.Depth));
		drewTextures |= cameras.Exists(static c => c.Target != null);
		foreach (var camera in cameras)
			if (camera.Target is { } target)
				DrawPicture(camera, Card.Target(target), textureBlur, smoothly: Card.Strong || !camera.Sees("Default") && target.Width * target.Height <= SmallPicture);
		cameras.RemoveAll(static c => c.Target != null);
		Pen.PutDown();
	}

	void DrawPicture(Camera camera, Surface picture, Blur by, bool smoothly)
	{
		if (smoothly && Screen.HighQuality)
		{
			scene.Draw(camera, smooth.SizedAs(picture));
			smooth.CopyTo(picture, picture.Whole);
		}
		else
			scene.Draw(camera, picture);
		if (camera.Blur > 0)
			by.Soften(picture, picture, Math.Min(Blur.Wide, Blur.Wide * camera.Blur * picture.Whole.Height / Blurred), picture.Whole);
	}

	/// <summary>The first camera fills so much of the window, and each further one draws in front of it.</summary>
	void DrawScenes(int pixelsWide, int pixelsHigh)
	{
		window.Sized(pixelsWide, pixelsHigh);
		if (cameras.Count == 0)
		{
			ClearBackground(Color.Black);
			return;
		}

		var share = cameras[0].Blur > 0 ? 1 : Screen.RenderScale;
		var smoothly = Card.Strong && Screen.HighQuality;
		var surface = !smoothly && share == 1 ? window : (smoothly ? smooth : whole);
		int width = (int)(window.Whole.Width * share), height = (int)(window.Whole.Height * share);
		if (cameras[0].Blur > 0)
		{
			var high = cameras[0].Blur < 0.5f ? LittleBlurred : Blurred;
			DrawPicture(cameras[0], small.Sized(high * width / height, high), blur, Card.Strong);
			surface.Sized(width, height).Begin();
			pen.Lay(small);
		}
		else
			scene.DrawMain(cameras[0], surface.Sized(width, height));
		for (var i = 1; i < cameras.Count; i++)
			scene.DrawOver(cameras[i], surface);

		if (surface == smooth)
			smooth.CopyTo(whole.SizedAs(smooth), smooth.Whole);
		if (surface != window)
		{
			window.Begin();
			pen.Lay(whole);
		}
		Pen.PutDown();
	}
}
