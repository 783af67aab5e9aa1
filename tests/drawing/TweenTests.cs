/*
 * Checks tweens on a bare CoreUnderTest, one frame at a time. Start creates a linear tween whose
 * callbacks write to value and doneCalls; the tests then advance the frames themselves and compare
 * both fields. xUnit creates a new instance for each case, so the fields start fresh, and Dispose
 * ends the core afterwards.
 */
using Engine;

namespace Tests;

public sealed class TweenTests : IDisposable
{
	readonly CoreUnderTest core = new();
	readonly Node owner = Node.Create("Owner");
	/// <summary>
	/// Starts outside the range from 0 to 1, so a tween that never reports a value can't pass as
	/// one that reached its start or end.
	/// </summary>
	float value = -1;
	int doneCalls;

	public void Dispose() => core.Dispose();

	Tween Start(float seconds) => Tween.Run(seconds, t => value = t, owner).With(Ease.Linear).OnDone(() => doneCalls++);

	[Theory]
	[InlineData(0, 1, false, 0.1f, 1, 1)]
	[InlineData(0, -1, true, 0.1f, 1, 1)]
	[InlineData(1, 1, false, 0.3f, 0.3f, 0)]
	[InlineData(1, 1, false, 3, 1, 1)]
	[InlineData(1, 2, true, 1.3f, 0.7f, 0)]
	[InlineData(1, 2, true, 3, 0, 1)]
	[InlineData(1, -1, false, 3.3f, 0.3f, 0)]
	public void A_tween_ends_at_its_target_value(float length, int repetitions, bool thereAndBack, float seconds, float expected, int expectedCalls)
	{
		Start(length).Loop(repetitions, thereAndBack);
		// The cast truncates, so a product just below a whole number would lose a frame without
		// rounding. Example: 1.3 seconds are 13 frames, which puts the second pass of a one-second
		// tween at 0.3, and on the way back that is 0.7.
		core.RunFrames((int)MathF.Round(seconds * 10), 0.1f);
		Assert.Equal(expected, value, 0.001f);
		Assert.Equal(expectedCalls, doneCalls);
	}

	[Theory]
	[InlineData(false, false, 0.1f, 0)]
	[InlineData(true, false, 1, 1)]
	[InlineData(true, true, 0.1f, 0)]
	public void A_stopped_tween_only_jumps_to_its_target_value_if_requested(bool completes, bool isOwnerDestroyed, float expected, int expectedCalls)
	{
		var tween = Start(1);
		core.Frame(0.1f);
		if (isOwnerDestroyed)
			owner.Destroy();
		tween.Kill(completes);
		core.RunFrames(20, 0.1f);
		Assert.Equal((expected, expectedCalls), (value, doneCalls));
	}

	[Fact]
	public void Every_easing_function_starts_at_0_and_ends_at_1()
	{
		foreach (var ease in Enum.GetValues<Ease>())
		{
			float[] values = [.. Enumerable.Range(0, 21).Select(i => Tween.ApplyEase(i / 20f, ease))];
			Assert.Equal(0, values[0], 0.001f);
			Assert.Equal(1, values[^1], 0.001f);
			// The upper bound leaves room for easing functions that overshoot their target before
			// they settle at 1.
			Assert.All(values, static at => Assert.InRange(at, -0.001f, 1.15f));
		}
	}

	[Fact]
	public void Tweens_pause_with_the_game_unless_they_use_real_time()
	{
		Clock.Scale = 0;
		Start(0.2f);
		Start(0.2f).InRealTime();
		core.RunFrames(10, 0.1f);
		Assert.Equal(1, doneCalls);
	}

	[Fact]
	public void A_tween_started_by_a_callback_begins_in_the_next_frame()
	{
		// The limit of 100 ends the chain if a new tween ever completes within the same frame, so
		// the test would fail instead of recursing endlessly.
		void Repeat() => Start(0).OnDone(() => (doneCalls < 100 ? Repeat : (Action?)null)?.Invoke());
		Repeat();
		core.RunFrames(3);
		Assert.Equal(3, doneCalls);
	}
}
