using System.Numerics;

namespace Engine;

/// <summary>
/// Collects the quads that make up the user interface, in drawing order. Widgets use their local coordinates, which are converted to
/// pixels.
/// </summary>
public sealed class CanvasPainter
{
	readonly List<UIQuad> quads = [];
	readonly Stack<(float Alpha, Vector4 Clip, float Gray)> stateStack = [];
	Matrix4x4 matrix;

	public IReadOnlyList<UIQuad> Quads => quads;

	/// <summary>
	/// The resolution at which the current widget's images and texts are rendered, in pixels per local unit. It stays the same during scale
	/// animations.
	/// </summary>
	public float Scale { get; internal set; } = 1;

	/// <summary>How many pixels one canvas unit has.</summary>
	internal float CanvasScale { get; private set; } = 1;

	/// <summary>
	/// The current node's scale on the canvas. The value is rounded, because rotating a node causes small floating-point errors.
	/// </summary>
	internal float Zoom => MathF.Round(MathF.Sqrt(matrix.M21 * matrix.M21 + matrix.M22 * matrix.M22) / CanvasScale * 1000) / 1000;

	public float Alpha { get; private set; } = 1;

	public float Gray { get; set; }

	/// <summary>Whether quads are aligned to whole pixels. False while a widget is moving, because it would jitter.</summary>
	public bool SnapsToPixels { get; internal set; }

	/// <summary>The rectangle outside of which nothing is drawn, in pixels: left, bottom, right, top.</summary>
	public Vector4 Clip { get; private set; }

	internal Matrix4x4 ToScreen { get; private set; }

	internal void Begin(Matrix4x4 toScreen, float scale)
	{
		quads.Clear();
		(ToScreen, CanvasScale, Alpha, Gray) = (toScreen, scale, 1, 0);
		Clip = new(0, 0, Screen.Width, Screen.Height);
	}

	internal void SetNode(Node node) => matrix = node.Matrix * ToScreen;

	internal void Push() => stateStack.Push((Alpha, Clip, Gray));

	internal void Pop() => (Alpha, Clip, Gray) = stateStack.Pop();

	public void Fade(float alpha) => Alpha *= Math.Clamp(alpha, 0, 1);

	/// <summary>Clips the current node and its children to a rectangle in the node's local coordinates.</summary>
	public void ClipTo(Vector2 min, Vector2 max)
	{
		Vector2 a = Pixel(min), b = Pixel(max), low = Vector2.Min(a, b), high = Vector2.Max(a, b);
		Clip = new(MathF.Max(Clip.X, low.X), MathF.Max(Clip.Y, low.Y), MathF.Min(Clip.Z, high.X), MathF.Min(Clip.W, high.Y));
	}

	public Vector2 Pixel(Vector2 local)
	{
		var p = Vector3.Transform(new(local, 0), matrix);
		return new(p.X, p.Y);
	}

	public void DrawRectangle(Texture texture, Vector2 min, Vector2 max, Colour colour) =>
		DrawRectangle(texture, min, max, Vector2.Zero, Vector2.One, colour);

	/// <param name="uvMin">The upper left corner of the texture area to draw, from 0 to 1</param>
	public void DrawRectangle(Texture texture, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Colour colour) =>
		DrawQuad(texture, min, new(min.X, max.Y), max, new(max.X, min.Y), uvMin, uvMax, colour);

	/// <summary>Draws a quad with any four corners.</summary>
	public void DrawQuad(Texture texture, Vector2 lowerLeft, Vector2 upperLeft, Vector2 upperRight, Vector2 lowerRight,
		Vector2 uvMin, Vector2 uvMax, Colour colour)
	{
		var alpha = MathF.Min(1, colour.A) * Alpha;
		if (alpha <= 0.002f || Clip.X >= Clip.Z || Clip.Y >= Clip.W)
			return;
		UIQuad quad = new()
		{
			Texture = texture,
			LowerLeft = Pixel(lowerLeft),
			UpperLeft = Pixel(upperLeft),
			UpperRight = Pixel(upperRight),
			LowerRight = Pixel(lowerRight),
			UvMin = uvMin,
			UvMax = uvMax,
			Colour = colour.WithAlpha(alpha),
			Clip = Clip,
			Gray = Gray,
		};
		if (SnapsToPixels && quad.LowerLeft.X == quad.UpperLeft.X && quad.LowerLeft.Y == quad.LowerRight.Y)
			(quad.LowerLeft, quad.UpperLeft, quad.UpperRight, quad.LowerRight) =
				(RoundToPixels(quad.LowerLeft), RoundToPixels(quad.UpperLeft), RoundToPixels(quad.UpperRight), RoundToPixels(quad.LowerRight));
		Vector2 low = Vector2.Min(Vector2.Min(quad.LowerLeft, quad.UpperLeft), Vector2.Min(quad.UpperRight, quad.LowerRight)),
			high = Vector2.Max(Vector2.Max(quad.LowerLeft, quad.UpperLeft), Vector2.Max(quad.UpperRight, quad.LowerRight));
		if (high.X <= Clip.X || low.X >= Clip.Z || high.Y <= Clip.Y || low.Y >= Clip.W)
			return;
		// The shader can only draw in full colour or in gray. For a partly
		// gray image, draw a transparent gray copy over the coloured image.
		if (Gray is > 0 and < 1)
		{
			quads.Add(quad with { Gray = 0 });
			(quad.Gray, quad.Colour) = (1, colour.WithAlpha(alpha * Gray));
		}
		quads.Add(quad);
	}

	// Rounds a position to whole pixels. Many edges are exactly between two pixels, so a small offset prevents floating-point errors from
	// changing the result.
	static Vector2 RoundToPixels(Vector2 p) => new(MathF.Floor(p.X + 0.513f), MathF.Floor(p.Y + 0.513f));
}
