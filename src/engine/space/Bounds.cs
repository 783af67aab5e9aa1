using System.Numerics;

namespace Engine;

/// <summary>An axis-aligned bounding box.</summary>
public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
	public static Bounds None { get; } = new(new(float.MaxValue), new(float.MinValue));

	public bool Empty => Min.X > Max.X;

	public Vector3 Center => (Min + Max) / 2;

	public Vector3 Size => Max - Min;

	public Bounds With(Vector3 point) => new(Vector3.Min(Min, point), Vector3.Max(Max, point));

	public Bounds With(Bounds other) => other.Empty ? this : new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

	public bool Contains(Vector3 p) => p.X >= Min.X && p.X <= Max.X && p.Y >= Min.Y && p.Y <= Max.Y && p.Z >= Min.Z && p.Z <= Max.Z;

	/// <summary>Returns one of the eight corners of the box, by its index.</summary>
	public Vector3 Corner(int number) => new((number & 1) == 0 ? Min.X : Max.X, (number & 2) == 0 ? Min.Y : Max.Y, (number & 4) == 0 ? Min.Z : Max.Z);

	/// <summary>Returns a copy of the box that is enlarged by the same distance on each side.</summary>
	public Bounds Grown(float by) => Empty ? this : new(Min - new Vector3(by), Max + new Vector3(by));

	/// <summary>Applies a transformation to the corners of the box, and returns their new bounding box.</summary>
	public Bounds Transform(in Matrix4x4 space)
	{
		var result = None;
		for (var i = 0; i < 8 && !Empty; i++)
			result = result.With(Vector3.Transform(Corner(i), space));
		return result;
	}

	public static Bounds Of(ReadOnlySpan<Vector3> points)
	{
		var bounds = None;
		foreach (var point in points)
			bounds = new(Vector3.MinNative(bounds.Min, point), Vector3.MaxNative(bounds.Max, point));
		return bounds;
	}
}
