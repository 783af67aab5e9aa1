using System.Numerics;

namespace ZT4.Client;

// Tests whether an entity, usually the ball, touches a collision shape.
partial class Entity
{
	/// <summary>How far the ball can move beyond the net's panels before the net stops it, in centimetres.</summary>
	const float NetMargin = 30;

	static readonly Polygon outline = new();

	/// <summary>The back panel of the net, in pitch coordinates.</summary>
	public static WorldSquare? cageBoundary;

	/// <summary>
	/// Whether the ball has hit the flat collision shape of an obstacle or a target in the last logic frame. If the ball's centre went through
	/// the shape, <paramref name="collideInside"/> is set to true. If the ball only touched the edge, <paramref name="normal"/> is set to the
	/// vector from the edge to the ball.
	/// </summary>
	public bool Collide(Polygon2D rect, float radius, ref bool collideInside, ref Vector3 normal, ref Vector3 collidePoint)
	{
		var x = rect.rect[0];
		if (x < oldPosition.X + radius == x < position.X + radius)
		{
			collidePoint = Vector3.Zero;
			return false;
		}

		outline.Points.Clear();
		for (var k = 0; k < (rect.rect.Count - 1) / 2; k++)
			outline.Points.Add(new(rect.rect[2 * k + 1], rect.rect[2 * k + 2]));
		var step = position - oldPosition;
		collidePoint = oldPosition + step * ((x - oldPosition.X) / step.X);
		return IsCollide(new(collidePoint.Y, collidePoint.Z), radius, outline, ref collideInside, ref normal);
	}

	/// <summary>Whether a circle, such as the ball's cross-section, touches a polygon. X is sideways and Y is up.</summary>
	public static bool IsCollide(Vector2 center, float radius, Polygon polygon, ref bool collideInside, ref Vector3 normal)
	{
		var points = polygon.Points;
		for (var i = 0; i < points.Count; i++)
			if (!IsOnInnerSide(points, i, center))
			{
				var offset = center - ClosestPoint(points, center);
				if (offset.LengthSquared() >= radius * radius)
					return false;
				normal = new(0, offset.X, offset.Y);
				return true;
			}
		collideInside = true;
		return true;
	}

	static bool IsOnInnerSide(List<Vector2> points, int edge, Vector2 center)
	{
		Vector2 from = points[edge], to = points[(edge + 1) % points.Count];
		var edgeNormal = new Vector2(to.Y - from.Y, from.X - to.X);
		float edgeDistance = Vector2.Dot(edgeNormal, from), centreDistance = Vector2.Dot(edgeNormal, center);
		for (var v = 0; v < points.Count; v++)
			if (v != edge && v != (edge + 1) % points.Count
				&& centreDistance < edgeDistance != centreDistance < Vector2.Dot(edgeNormal, points[v]))
				return true;
		return false;
	}

	static Vector2 ClosestPoint(List<Vector2> points, Vector2 center)
	{
		var (best, minDistance) = (Vector2.Zero, float.MaxValue);
		for (var i = 0; i < points.Count; i++)
		{
			Vector2 from = points[i], edge = points[(i + 1) % points.Count] - from;
			var point = from + edge * Math.Clamp(Vector2.Dot(center - from, edge) / edge.LengthSquared(), 0, 1);
			if ((center - point).LengthSquared() is var distance && distance < minDistance)
				(best, minDistance) = (point, distance);
		}
		return best;
	}

	/// <summary>Whether a ball touches a box that isn't rotated. The normal has length 1 and points against the ball's direction.</summary>
	public static bool IntersectSphereBoxNew(Sphere sphere, Vector3 forward, Box box, ref Vector3 normal, ref Vector3 contactPoint)
	{
		Vector3 min = box.Center - box.Extends, max = box.Center + box.Extends, center = sphere.Center;
		contactPoint = Vector3.Clamp(center, min, max);
		if ((contactPoint - center).LengthSquared() > sphere.Radius * sphere.Radius)
			return false;

		if (contactPoint == center)
		{
			Span<float> toFaces =
				[Math.Min(center.X - min.X, 1000), center.Y - min.Y, center.Z - min.Z, max.X - center.X, max.Y - center.Y, max.Z - center.Z];
			var face = 0;
			for (var i = 1; i < 6; i++)
				if (toFaces[i] < toFaces[face])
					face = i;
			contactPoint[face % 3] = face < 3 ? min[face] : max[face - 3];
		}
		normal = contactPoint == center ? -forward : Vector3.Normalize(contactPoint - center);
		if (Vector3.Dot(normal, forward) > 0)
			normal = -normal;
		return true;
	}

	/// <summary>Whether a ball touches a rotated box.</summary>
	/// <param name="normal">The vector from the contact point to the ball's centre</param>
	public static bool IntersectSphereBox(Sphere sphere, Box box, ref Vector3 normal, ref Vector3 contactPoint)
	{
		var offset = sphere.Center - box.Center;
		var local = Vector3.Transform(offset, Quaternion.Inverse(box.Rotation));
		var clamped = Vector3.Clamp(local, -box.Extends, box.Extends);
		var nearest = Vector3.Transform(clamped, box.Rotation);
		contactPoint = box.Center + nearest;
		normal = sphere.Center - contactPoint;
		return clamped == local || (offset - nearest).LengthSquared() <= sphere.Radius * sphere.Radius;
	}

	/// <summary>Stops the ball when it flies into the net.</summary>
	/// <returns>Whether the back or a side of the net has stopped the ball. The roof of the net only pushes the ball down</returns>
	public bool CheckCollideGoal(float ballRadius)
	{
		if (cageBoundary is not { } cage)
			return false;

		var isStopped = true;
		if (position.X > cage.LeftBottom.X + NetMargin)
		{
			position.X -= ballRadius;
			speed = new(0, speed.Y * Player.GetShooterConfig<float>("ReboundBackNetSpeedScaleY"), speed.Z);
		}
		else if (position.Y > cage.LeftBottom.Y + NetMargin || position.Y < cage.RightBottom.Y - NetMargin)
		{
			position.Y += position.Y > cage.LeftBottom.Y + NetMargin ? -ballRadius : ballRadius;
			speed.Y = 0;
		}
		else if (position.Z > cage.LeftTop.Z + NetMargin)
		{
			position.Z -= ballRadius;
			speed.Z = 0;
			isStopped = false;
		}
		else
			return false;
		StartNewSection();
		return isStopped;
	}

	/// <summary>Whether the ball or thrown object is between the side nets and below the roof of the goal.</summary>
	public bool CheckIsInBoundary() =>
		cageBoundary is { } cage && position.Z < cage.LeftTop.Z && position.Y >= cage.RightBottom.Y && position.Y <= cage.LeftBottom.Y;
}
