namespace ZT4.Client;

/// <summary>
/// Keeps track of all singletons and resets them when the game closes, newest first. Tests can then start another game in the same process.
/// </summary>
static class Singletons
{
	static readonly List<Action> forget = [];

	public static void Register(Action forgetIt)
	{
		lock (forget)
			forget.Add(forgetIt);
	}

	public static void Reset()
	{
		Action[] all;
		lock (forget)
		{
			all = [.. forget.AsEnumerable().Reverse()];
			forget.Clear();
		}
		foreach (var one in all)
			one();
	}
}
