namespace Bench;

static class Statistics
{
	/// <summary>The middle value: one moment in which the machine was busy does not move it.</summary>
	public static double Median<T>(this IEnumerable<T> all, Func<T, double> value)
	{
		var sorted = all.Select(value).Order().ToList();
		return sorted[sorted.Count / 2];
	}
}
