using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Draws the path of a swipe as a row of dots on a soft shadow. The dots change their colour along the path.</summary>
public sealed class SwipeTrail : Graphic
{
	readonly List<Vector3> points = [];

	/// <summary>The diameter of a dot, in canvas units.</summary>
	public float DotSize { get; set; } = 11;

	public float DotDistance { get; set; } = 27;

	public float ShadeWidth { get; set; } = 20;

	public Colour Start { get; set; } = Colour.White;

	public Colour End { get; set; } = Colour.White;

	public Sprite? Dot { get; set; }

	/// <summary>An optional node that marks the end of a swipe's trail.</summary>
	public Node? Tip { get; set; }

	/// <summary>The points of a swipe's trail, in world coordinates on the canvas plane.</summary>
	public IReadOnlyList<Vector3> Points => points;

	public void Clear()
	{
		points.Clear();
		PlaceTip();
	}

	public void Add(Vector3 point)
	{
		if (points.Count == 0 || points[^1] != point)
			points.Add(point);
		PlaceTip();
	}

	public void SetPoints(IReadOnlyList<Vector3> path)
	{
		points.Clear();
		points.AddRange(path);
		PlaceTip();
	}

	void PlaceTip()
	{
		if (Tip.Live() == null)
			return;
		Tip!.Active = points.Count > 1;
		if (points.Count > 1)
			Tip.Position = points[^1];
	}

	protected override void Draw(CanvasPainter painter)
	{
		if (points.Count < 2)
			return;

		Span<Vector2> path = stackalloc Vector2[Math.Min(points.Count, 256)];
		for (var i = 0; i < path.Length; i++)
		{
			var local = Node.ToLocal(points[i * (points.Count - 1) / (path.Length - 1)]);
			path[i] = new(local.X, local.Y);
		}
		DrawShade(painter, path);
		if (Dot != null)
			DrawDots(painter, path);
	}

	// Draws the shadow of a swipe's trail. Neighbouring segments share an edge. If they overlapped, the shadow would be darker there.
	void DrawShade(CanvasPainter painter, ReadOnlySpan<Vector2> path)
	{
		var shade = new Colour(0.02f, 0.05f, 0.1f, 0.25f * Colour.A);
		var lastEdge = GetEdge(path, 0);
		for (var i = 1; i < path.Length; i++)
		{
			var nextEdge = GetEdge(path, i);
			painter.DrawQuad(Image.White, path[i - 1] - lastEdge, path[i - 1] + lastEdge, path[i] + nextEdge, path[i] - nextEdge,
				Vector2.Zero, Vector2.One, shade);
			lastEdge = nextEdge;
		}
	}

	Vector2 GetEdge(ReadOnlySpan<Vector2> path, int i)
	{
		var direction = path[Math.Min(i + 1, path.Length - 1)] - path[Math.Max(i - 1, 0)];
		return direction == Vector2.Zero ? Vector2.Zero : Vector2.Normalize(new(-direction.Y, direction.X)) * ShadeWidth / 2;
	}

	void DrawDots(CanvasPainter painter, ReadOnlySpan<Vector2> path)
	{
		var textureSize = (int)MathF.Ceiling(DotSize * painter.Scale);
		var texture = Dot!.GetTexture(textureSize, textureSize);
		var length = 0f;
		for (var i = 1; i < path.Length; i++)
			length += Vector2.Distance(path[i - 1], path[i]);

		var halfDot = new Vector2(DotSize / 2);
		float distance = 0, nextDot = 0;
		for (var i = 1; i < path.Length; i++)
		{
			var segmentLength = Vector2.Distance(path[i - 1], path[i]);
			for (; nextDot <= distance + segmentLength && segmentLength > 0; nextDot += DotDistance)
			{
				var centre = Vector2.Lerp(path[i - 1], path[i], (nextDot - distance) / segmentLength);
				painter.DrawRectangle(texture, centre - halfDot, centre + halfDot, Colour.Lerp(Start, End, nextDot / length) * Colour);
			}
			distance += segmentLength;
		}
	}
}
