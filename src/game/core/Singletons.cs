namespace ZT4.Client;

/// <summary>
/// Keeps track of all singletons and resets them when the game closes, so that tests can start another game in the same process.
/// </summary>
static class Singletons
{
	static readonly List<Action> resets = [];

	public static void Register(Action reset)
	{
		lock (resets)
			resets.Add(reset);
	}

	public static void Reset()
	{
		Action[] currentResets;
		lock (resets)
		{
			currentResets = [.. resets.AsEnumerable().Reverse()];
			resets.Clear();
		}
		foreach (var reset in currentResets)
			reset();
	}
}
