using System.Numerics;

namespace Engine;

/// <summary>A box along the axes.</summary>
public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
	public static Bounds None { get; } = new(new(float.MaxValue), new(float.MinValue));

	public bool Empty => Min.X > Max.X;

	public Vector3 Center => (Min + Max) / 2;

	public Vector3 Size => Max - Min;

	public Bounds With(Vector3 point) => new(Vector3.Min(Min, point), Vector3.Max(Max, point));

	public Bounds With(Bounds other) => other.Empty ? this : new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

	public bool Contains(Vector3 p) => p.X >= Min.X && p.X <= Max.X && p.Y >= Min.Y && p.Y <= Max.Y && p.Z >= Min.Z && p.Z <= Max.Z;

	public static Bounds Of(IEnumerable<Vector3> points) => points.Aggregate(None, (b, p) => b.With(p));
}
