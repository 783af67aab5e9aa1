using System.Numerics;

namespace ZT4.Client;

static class Damp
{
	/// <summary>
	/// Returns the next position of a movement that slows down smoothly before it reaches its target. Call this once per frame.
	/// </summary>
	/// <param name="velocity">The current velocity of the movement; each call updates this variable for the next frame</param>
	/// <param name="time">The approximate duration of the whole movement, in seconds</param>
	public static Vector3 Toward(Vector3 from, Vector3 to, ref Vector3 velocity, float time, float dt)
	{
		if (dt <= 0)
			return from;
		var frequency = 2 / Math.Max(time, 0.0001f);
		var x = frequency * dt;
		var decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
		var offset = from - to;
		var change = (velocity + frequency * offset) * dt;
		velocity = (velocity - frequency * change) * decay;
		var next = to + (offset + change) * decay;
		// Don't move beyond the target.
		if (Vector3.Dot(to - from, next - to) <= 0 && from != to)
			return next;
		velocity = Vector3.Zero;
		return to;
	}
}
