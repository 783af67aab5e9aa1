using System.Numerics;

namespace ZT4.Client;

/// <summary>Corners of an outline: sideways, then up.</summary>
public sealed class Polygon
{
	public readonly List<Vector2> Points = [];
}
