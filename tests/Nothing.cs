namespace Tests;

static class Nothing
{
	/// <summary>Fails if the collection isn't empty, and lists all its items. xUnit's own assertion shortens long texts.</summary>
	public static void In<T>(IEnumerable<T> found)
	{
		var lines = found.Select(static f => $"  {f}").ToList();
		if (lines.Count > 0)
			Assert.Fail("The collection should be empty, but it contains:\n" + string.Join('\n', lines));
	}
}
