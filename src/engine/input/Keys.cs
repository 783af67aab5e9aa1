namespace Engine;

/// <summary>Keys of the board, named as on it ("Escape", "Enter", "Backspace", "A"), and typed characters.</summary>
public static class Keys
{
	static readonly HashSet<string> held = new(StringComparer.OrdinalIgnoreCase);
	static readonly List<string> queue = [];
	static string typedQueue = "";

	/// <summary>Went down in this frame, repeats included.</summary>
	public static IReadOnlyList<string> Pressed { get; private set; } = [];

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

	public static bool Went(string key) => Pressed.Contains(key, StringComparer.OrdinalIgnoreCase);

	public static void BeginFrame()
	{
		Pressed = [.. queue];
		queue.Clear();
		(Typed, typedQueue) = (typedQueue, "");
	}
}
