using System.Numerics;

namespace ZT4.Client;

/// <summary>Moves a value smoothly towards a target, with decreasing speed.</summary>
static class Damp
{
	/// <param name="velocity">The current velocity. The caller must keep it between calls.</param>
	/// <param name="time">The approximate duration of the movement, in seconds</param>
	public static Vector3 Toward(Vector3 from, Vector3 to, ref Vector3 velocity, float time, float dt)
	{
		if (dt <= 0)
			return from;
		var pace = 2 / Math.Max(time, 0.0001f);
		var x = pace * dt;
		var left = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
		var away = from - to;
		var change = (velocity + pace * away) * dt;
		velocity = (velocity - pace * change) * left;
		var next = to + (away + change) * left;
		// Don't move beyond the target.
		if (Vector3.Dot(to - from, next - to) <= 0 && from != to)
			return next;
		velocity = Vector3.Zero;
		return to;
	}
}
