namespace Tests;

static class Nothing
{
	/// <summary>Names all that is there after all. The test library's own checks cut each text after fifty letters.</summary>
	public static void In<T>(IEnumerable<T> found)
	{
		var lines = found.Select(static f => $"  {f}").ToList();
		if (lines.Count > 0)
			Assert.Fail("There should be nothing, but there is:\n" + string.Join('\n', lines));
	}
}
