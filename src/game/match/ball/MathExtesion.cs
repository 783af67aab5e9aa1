using System.Numerics;

namespace ZT4.Client;

/// <summary>Distance and intersection tests for simple shapes.</summary>
public static class MathExtesion
{
	/// <summary>Returns the squared distance from point c to the line segment from a to b.</summary>
	public static float SqDistPointSegment(Vector3 a, Vector3 b, Vector3 c)
	{
		Vector3 ab = b - a, ac = c - a, bc = c - b;
		var along = Vector3.Dot(ac, ab);
		if (along <= 0)
			return Vector3.Dot(ac, ac);
		var lengthSquared = Vector3.Dot(ab, ab);
		return along >= lengthSquared ? Vector3.Dot(bc, bc) : Vector3.Dot(ac, ac) - along * along / lengthSquared;
	}

	/// <summary>Whether a sphere and a capsule touch or overlap.</summary>
	public static bool TestSphreCapuse(Sphere sphere, Capsule capsule)
	{
		var reach = sphere.Radius + capsule.Radius;
		return SqDistPointSegment(capsule.Top, capsule.Bottom, sphere.Center) <= reach * reach;
	}
}
