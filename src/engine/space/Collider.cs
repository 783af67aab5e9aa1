using System.Numerics;

namespace Engine;

public enum ColliderShape { Box, Outline, Sphere, Capsule }

/// <summary>A simple shape for ray casts and collision tests. There is no physics simulation.</summary>
public sealed class Collider : Component
{
	public ColliderShape Shape { get; set; }

	/// <summary>The centre of the shape, relative to the node.</summary>
	public Vector3 Center { get; set; }

	public Vector3 Size { get; set; } = Vector3.One;

	/// <summary>If the collider is a flat polygon, its corners in the node's xy plane.</summary>
	public Vector2[] Outline { get; set; } = [];

	public float Radius { get; set; } = 0.5f;

	public float Height { get; set; } = 2;

	/// <summary>Whether the collider only detects the ball and other objects, instead of blocking them.</summary>
	public bool Trigger { get; set; }

	public Bounds WorldBounds
	{
		get
		{
			var (half, bounds, matrix) = (HalfSize, Bounds.None, Node.Matrix);
			for (var i = 0; i < 8; i++)
			{
				Vector3 corner = new((i & 1) == 0 ? -half.X : half.X, (i & 2) == 0 ? -half.Y : half.Y, (i & 4) == 0 ? -half.Z : half.Z);
				bounds = bounds.With(Vector3.Transform(Center + corner, matrix));
			}
			return bounds;
		}
	}

	Vector3 HalfSize => Shape switch
	{
		ColliderShape.Sphere => new(Radius),
		ColliderShape.Capsule => new(Radius, Height / 2, Radius),
		ColliderShape.Outline => new(Outline.Max(p => MathF.Abs(p.X)), Outline.Max(p => MathF.Abs(p.Y)), 0),
		_ => Size / 2,
	};

	/// <summary>
	/// Calculates where a ray hits the box around the collider's shape. If the ray starts inside the box, this is the start of the ray.
	/// </summary>
	internal bool Hit(Ray ray, out float distance, out Vector3 normal)
	{
		(distance, normal) = (0, default);
		if (!Matrix4x4.Invert(Node.Matrix, out var toLocal))
			return false;

		Vector3 origin = Vector3.Transform(ray.Origin, toLocal) - Center, direction = Vector3.TransformNormal(ray.Direction, toLocal),
			half = HalfSize;
		float enter = float.MinValue, leave = float.MaxValue;
		var side = 0;
		for (var i = 0; i < 3; i++)
		{
			var halfLength = MathF.Max(half[i], 1e-5f);
			if (MathF.Abs(direction[i]) < 1e-9f)
			{
				if (MathF.Abs(origin[i]) > halfLength)
					return false;
				continue;
			}
			float a = (-halfLength - origin[i]) / direction[i], b = (halfLength - origin[i]) / direction[i];
			if (a > b)
				(a, b) = (b, a);
			if (a > enter)
				(enter, side) = (a, i);
			leave = MathF.Min(leave, b);
		}
		if (enter > leave || leave < 0)
			return false;

		distance = MathF.Max(enter, 0);
		var face = Vector3.Zero;
		face[side] = direction[side] > 0 ? -1 : 1;
		normal = Vector3.Normalize(Vector3.TransformNormal(face, Node.Matrix));
		return true;
	}
}
