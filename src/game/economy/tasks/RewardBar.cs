using Engine;

namespace ZT4.Client;

/// <summary>
/// A progress bar with a reward at each step. All steps have the same width, even if some need more progress than others.
/// </summary>
public static class RewardBar
{
	/// <summary>Returns how much of the progress bar to fill, from 0 to 1.</summary>
	/// <param name="steps">The progress that each step requires, in ascending order</param>
	public static float Share(int progress, IReadOnlyList<int> steps)
	{
		var stepStart = 0;
		for (var i = 0; i < steps.Count; i++)
		{
			if (progress < steps[i])
				return (i + Math.Max(0, progress - stepStart) / (float)(steps[i] - stepStart)) / steps.Count;
			stepStart = steps[i];
		}
		return 1;
	}

	public static void Fill(Node? fill, float share)
	{
		if (fill?.Rect is not { } rect)
			return;
		fill.Active = share > 0;
		rect.AnchorMax = rect.AnchorMax with { X = Math.Clamp(share, 0, 1) };
	}
}
