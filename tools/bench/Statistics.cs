namespace Bench;

static class Statistics
{
	/// <summary>Returns the median, which ignores single measurements during which the computer was busy.</summary>
	public static double Median<T>(this IEnumerable<T> all, Func<T, double> value)
	{
		var sorted = all.Select(value).Order().ToList();
		return sorted[sorted.Count / 2];
	}
}
