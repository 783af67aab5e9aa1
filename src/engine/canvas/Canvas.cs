using System.Numerics;

namespace Engine;

/// <summary>
/// The root of the user interface. It's 1920 canvas units wide and 1080 high, or larger in one direction if the window has another aspect
/// ratio. In the scene, the canvas is in front of a camera called "UICamera".
/// </summary>
public sealed class Canvas : Component, INeedRect
{
	public const float UnitsPerWorld = 108;

	public static readonly Vector2 Reference = new(1920, 1080);

	/// <summary>The current canvas, or null before it's created.</summary>
	public static Canvas? Main { get; private set; }

	public CanvasPainter Painter { get; } = new();

	/// <summary>If set, only nodes on this layer are drawn.</summary>
	public string? OnlyLayer { get; set; }

	/// <summary>How many pixels one canvas unit has.</summary>
	public float PixelScale { get; private set; } = 1;

	public static Canvas Create()
	{
		var canvas = Node.Create("Canvas").Add<Canvas>();
		canvas.Node.Tag = "MainCanvas";
		return canvas;
	}

	protected internal override void OnCreated()
	{
		Main = this;
		Node.LocalScale = new(1 / UnitsPerWorld);
		FitToScreen();
		Screen.Resized += FitToScreen;
	}

	protected internal override void OnDestroyed()
	{
		Screen.Resized -= FitToScreen;
		if (Main == this)
			Main = null;
	}

	/// <summary>
	/// Whether the canvas scales with the window's width (0), its height (1) or a mix of both (values in between). If null, the canvas scales
	/// so that 1920 × 1080 units always fit into the window.
	/// </summary>
	public float? Match
	{
		get;
		set
		{
			field = value;
			FitToScreen();
		}
	}

	void FitToScreen()
	{
		var (scaleX, scaleY) = (Screen.Width / Reference.X, Screen.Height / Reference.Y);
		PixelScale = Match is { } match ? MathF.Pow(scaleX, 1 - match) * MathF.Pow(scaleY, match) : MathF.Min(scaleX, scaleY);
		Node.Rect!.SizeDelta = Screen.Size / PixelScale;
		if (World.Find("UICamera")?.Get<Camera>() is { } camera)
			camera.OrthographicSize = Node.Rect.SizeDelta.Y / UnitsPerWorld / 2;
	}

	/// <summary>The matrix that converts positions on the canvas from world coordinates to pixels.</summary>
	Matrix4x4 ToScreen => Matrix4x4.CreateTranslation(-Node.Position) * Matrix4x4.CreateScale(UnitsPerWorld * PixelScale)
		* Matrix4x4.CreateTranslation(Screen.Width / 2f, Screen.Height / 2f, 0);

	public Vector2 WorldToScreen(Vector3 world) => Vector3.Transform(world, ToScreen) is var p ? new(p.X, p.Y) : default;

	public Vector3 ScreenToWorld(Vector2 screen) => Node.Position + new Vector3((screen - Screen.Size / 2) / (UnitsPerWorld * PixelScale), 0);

	/// <summary>Returns everything that is visible on the canvas as a list of quads.</summary>
	/// <param name="layer">The layer to draw, or null to use <see cref="OnlyLayer"/></param>
	public IReadOnlyList<UIQuad> Paint(string? layer = null)
	{
		Painter.Begin(ToScreen, PixelScale);
		if (Node.ActiveInTree)
			Paint(Node, layer ?? OnlyLayer);
		return Painter.Quads;
	}

	void Paint(Graphic graphic)
	{
		try
		{
			graphic.Paint(Painter);
		}
		catch (Exception e)
		{
			graphic.Report(e, "Draw");
		}
	}

	void Paint(Node node, string? layer)
	{
		Painter.Push();
		Painter.SetNode(node);
		foreach (var component in node.ComponentList)
			if (component is ICanvasEffect { } effect && component.Enabled)
				effect.Begin(Painter);
		if (Painter.Alpha > 0.002f)
		{
			if (layer == null || node.Layer == layer)
				foreach (var component in node.ComponentList)
					if (component is Graphic { Enabled: true } graphic)
						Paint(graphic);
					else if (component is Particles { Enabled: true } particles)
						particles.Paint(Painter);
			node.Rect?.Arrange();
			for (var i = 0; i < node.ChildList.Count; i++)
				if (node.ChildList[i] is { Active: true, LocalScale: { X: not 0, Y: not 0 } })
					Paint(node.ChildList[i], layer);
		}
		Painter.Pop();
	}
}
