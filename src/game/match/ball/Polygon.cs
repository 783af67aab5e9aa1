using System.Numerics;

namespace ZT4.Client;

/// <summary>The corners of a flat outline. X is sideways and Y is up.</summary>
public sealed class Polygon
{
	public readonly List<Vector2> Points = [];
}
