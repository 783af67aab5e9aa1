using System.Numerics;
using Engine;

namespace Tests;

/// <summary>A swipe as a hand on a mouse makes it: it presses, rests, speeds up, slows down, rests again and trembles all the while.</summary>
/// <param name="From">pixels from the lower left</param>
/// <param name="Seconds">of the movement alone</param>
sealed record MouseSwipe(Vector2 From, Vector2 To, double Seconds = 0.2)
{
	const double SampleInterval = 0.004;

	/// <summary>Pixels that its middle lies to the right of the straight line.</summary>
	public float Bend { get; init; }

	public double RestBefore { get; init; } = 0.15;

	public double RestAfter { get; init; } = 0.06;

	/// <summary>Hands the samples to the game as their time comes.</summary>
	public void Perform(GameUnderTest game)
	{
		var tremble = new Random(1);
		var right = Vector2.Normalize(new((To - From).Y, (From - To).X + 1e-6f));
		var (start, length, next) = (game.Now, RestBefore + Seconds + RestAfter, 0.0);
		Pointer.Push(new(From, false, start));
		while (next <= length)
		{
			for (; next <= length && start + next <= game.Now + game.FrameTime; next += SampleInterval)
			{
				var t = (float)Math.Clamp((next - RestBefore) / Seconds, 0, 1);
				var along = t * t * t * (10 - 15 * t + 6 * t * t);
				var at = Vector2.Lerp(From, To, along) + right * (Bend * 4 * along * (1 - along));
				Pointer.Push(new(at + new Vector2(tremble.Next(-1, 2), tremble.Next(-1, 2)), true, start + next));
			}
			if (next > length)
				Pointer.Push(new(To, false, start + length));
			game.Frame();
		}
	}
}
