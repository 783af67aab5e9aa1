using System.Numerics;

namespace Engine;

/// <summary>Draws a ribbon along the path of its node.</summary>
public sealed class Trail : SceneEffect
{
	/// <summary>The default texture of a trail: white, with soft edges.</summary>
	static readonly Texture softEdges = new(8, 1,
		[.. new byte[] { 0, 120, 220, 255, 255, 220, 120, 0 }.SelectMany(static cover => new byte[] { 255, 255, 255, cover })]);

	readonly List<(Vector3 At, float Time)> points = [];

	/// <summary>How long each part of the trail is visible, in seconds.</summary>
	public float Life { get; set; } = 0.5f;

	public float StartWidth { get; set; } = 0.2f;

	public float EndWidth { get; set; }

	public Colour StartColour { get; set; } = Colour.White;

	public Colour EndColour { get; set; } = Colour.White.WithAlpha(0);

	/// <summary>How far the node moves before a new segment is added to the trail, in metres.</summary>
	public float MinSegmentLength { get; set; } = 0.1f;

	public bool IsAdditive { get; set; }

	public Texture? Texture { get; set; }

	/// <summary>Whether the trail grows as its node moves. If this is switched off, the existing part still fades out normally.</summary>
	public bool Emitting { get; set; } = true;

	public void Clear() => points.Clear();

	protected internal override void OnDisabled() => points.Clear();

	protected internal override void OnLateUpdate()
	{
		var expiredCount = 0;
		while (expiredCount < points.Count && Clock.Now - points[expiredCount].Time > Life)
			expiredCount++;
		points.RemoveRange(0, expiredCount);
		var position = Node.InterpolatedPosition;
		if (Emitting && (points.Count == 0 || Vector3.DistanceSquared(points[^1].At, position) >= MinSegmentLength * MinSegmentLength))
			points.Add((position, Clock.Now));
	}

	protected override void Paint(Camera camera, List<SceneQuad> into)
	{
		if (points.Count == 0)
			return;
		var (eye, position) = (camera.Node.Position, Emitting ? Node.InterpolatedPosition : points[^1].At);
		(Vector3 Left, Vector3 Right, Colour Colour)? last = null;
		for (var i = points.Count; i >= 0; i--)
		{
			var at = i == points.Count ? position : points[i].At;
			var age = i == points.Count ? 0 : Math.Clamp((Clock.Now - points[i].Time) / Life, 0, 1);
			var along = (i == points.Count ? position : points[Math.Min(i + 1, points.Count - 1)].At)
				- (i == 0 ? points[0].At : points[i - 1].At);
			var side = Vector3.Cross(along, eye - at);
			if (side.LengthSquared() < 1e-10f)
				continue;
			side = Vector3.Normalize(side) * ((StartWidth + (EndWidth - StartWidth) * age) / 2);
			var colour = Colour.Lerp(StartColour, EndColour, age);
			if (last is { } before)
				into.Add(new(before.Left, before.Right, at + side, at - side, new(0, 0, 1, 1), before.Colour, IsAdditive, Texture ?? softEdges)
				{
					UpperColour = colour
				});
			last = (at - side, at + side, colour);
		}
	}
}
