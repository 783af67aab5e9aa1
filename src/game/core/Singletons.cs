namespace ZT4.Client;

/// <summary>Lets go of all managers when a game ends, the last made first, so that the next one in this process starts afresh.</summary>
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
