namespace Engine;

/// <summary>Keys of the board, named as on it ("Escape", "Enter", "Backspace", "A"), and typed characters.</summary>
public static class Keys
{
	static readonly HashSet<string> held = new(StringComparer.OrdinalIgnoreCase);
	static readonly List<string> queue = [], pressed = [];
	static string typedQueue = "";

	/// <summary>Went down in this frame, repeats included.</summary>
	public static IReadOnlyList<string> Pressed => pressed;

	public static string Typed { get; private set; } = "";

	public static void Push(string key) => queue.Add(key);

	public static void Type(string text) => typedQueue += text;

	public static void SetHeld(string key, bool down)
	{
		if (down)
			held.Add(key);
		else
			held.Remove(key);
	}

	public static bool Held(string key) => held.Contains(key);

	public static bool Went(string key) => Find(key) >= 0;

	/// <summary>Whether it went down, and keeps it from whoever asks after this.</summary>
	public static bool Take(string key)
	{
		var took = false;
		for (int at; (at = Find(key)) >= 0; took = true)
			pressed.RemoveAt(at);
		return took;
	}

	static int Find(string key)
	{
		for (var i = 0; i < pressed.Count; i++)
			if (pressed[i].Equals(key, StringComparison.OrdinalIgnoreCase))
				return i;
		return -1;
	}

	public static void BeginFrame()
	{
		pressed.Clear();
		pressed.AddRange(queue);
		queue.Clear();
		(Typed, typedQueue) = (typedQueue, "");
	}
}
