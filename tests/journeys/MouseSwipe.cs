using System.Numerics;
using Engine;

namespace Tests;

/// <summary>
/// A realistic swipe with a mouse. The pointer rests, speeds up, slows down and rests again, while the hand trembles a little.
/// </summary>
/// <param name="From">The start of the swipe, in pixels from the lower left corner</param>
/// <param name="Seconds">The duration of the movement without the rests</param>
sealed record MouseSwipe(Vector2 From, Vector2 To, double Seconds = 0.2)
{
	const double SampleInterval = 0.004;

	/// <summary>How far the middle of the swipe is to the right of a straight line, in pixels.</summary>
	public float Bend { get; init; }

	public double RestBefore { get; init; } = 0.15;

	public double RestAfter { get; init; } = 0.06;

	/// <summary>Passes each pointer position to the game when it's due.</summary>
	public void Perform(GameUnderTest game)
	{
		var random = new Random(1);
		var perpendicular = Vector2.Normalize(new((To - From).Y, (From - To).X + 1e-6f));
		var (start, length, sampleTime) = (game.Now, RestBefore + Seconds + RestAfter, 0.0);
		Pointer.Push(new(From, false, start));
		while (sampleTime <= length)
		{
			for (; sampleTime <= length && start + sampleTime <= game.Now + game.FrameTime; sampleTime += SampleInterval)
			{
				var t = (float)Math.Clamp((sampleTime - RestBefore) / Seconds, 0, 1);
				var progress = t * t * t * (10 - 15 * t + 6 * t * t);
				var position = Vector2.Lerp(From, To, progress) + perpendicular * (Bend * 4 * progress * (1 - progress));
				Pointer.Push(new(position + new Vector2(random.Next(-1, 2), random.Next(-1, 2)), true, start + sampleTime));
			}
			if (sampleTime > length)
				Pointer.Push(new(To, false, start + length));
			game.Frame();
		}
	}
}
