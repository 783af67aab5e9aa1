using System.Numerics;

namespace ZT4.Client;

/// <summary>Small tests between lines, points and rounded shapes.</summary>
public static class MathExtesion
{
	/// <summary>Whether two lines meet, their ends included. Parallel ones never do.</summary>
	public static bool FasterLineSegmentIntersection(Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p4)
	{
		Vector2 a = p2 - p1, b = p3 - p4, c = p1 - p3;
		var whole = a.Y * b.X - a.X * b.Y;
		if (whole == 0)
			return false;

		float first = b.Y * c.X - b.X * c.Y, second = a.X * c.Y - a.Y * c.X;
		return whole > 0 ? first >= 0 && first <= whole && second >= 0 && second <= whole
			: first <= 0 && first >= whole && second <= 0 && second >= whole;
	}

	/// <summary>Squared distance from c to the line from a to b.</summary>
	public static float SqDistPointSegment(Vector3 a, Vector3 b, Vector3 c)
	{
		Vector3 ab = b - a, ac = c - a, bc = c - b;
		var along = Vector3.Dot(ac, ab);
		if (along <= 0)
			return Vector3.Dot(ac, ac);
		var whole = Vector3.Dot(ab, ab);
		return along >= whole ? Vector3.Dot(bc, bc) : Vector3.Dot(ac, ac) - along * along / whole;
	}

	/// <summary>Whether they touch or overlap.</summary>
	public static bool TestSphreCapuse(Sphere sphere, Capsule capsule)
	{
		var reach = sphere.Radius + capsule.Radius;
		return SqDistPointSegment(capsule.Top, capsule.Bottom, sphere.Center) <= reach * reach;
	}
}
