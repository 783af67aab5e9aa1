using Engine;

namespace ZT4.Client;

/// <summary>The bar behind marks that stand at equal distances, the last at its end.</summary>
public static class RewardBar
{
	/// <summary>How much of the bar is full.</summary>
	/// <param name="steps">what it takes to reach each mark, ascending</param>
	public static float Share(int progress, IReadOnlyList<int> steps)
	{
		var from = 0;
		for (var i = 0; i < steps.Count; i++)
		{
			if (progress < steps[i])
				return (i + Math.Max(0, progress - from) / (float)(steps[i] - from)) / steps.Count;
			from = steps[i];
		}
		return 1;
	}

	/// <param name="fill">stretched in its template over the full bar</param>
	public static void Fill(Node? fill, float share)
	{
		if (fill?.Rect is not { } rect)
			return;
		fill.Active = share > 0;
		rect.AnchorMax = rect.AnchorMax with { X = Math.Clamp(share, 0, 1) };
	}
}
