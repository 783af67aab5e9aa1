namespace Engine;

/// <summary>
/// Keys of the board, named as on it ("Escape", "Enter", "Backspace", "A"), and typed characters. However slow the frames are,
/// they arrive in the order in which they were given, also among the presses and releases of the <see cref="Pointer"/>.
/// </summary>
public static class Keys
{
	static readonly HashSet<string> held = new(StringComparer.OrdinalIgnoreCase);
	static readonly List<string> pressed = [];

	/// <summary>A key or a text, and how often the pointer's button had changed before it.</summary>
	static readonly Queue<(string? Key, string? Text, int Changes)> queue = [];

	/// <summary>Went down in this frame, repeats included.</summary>
	public static IReadOnlyList<string> Pressed => pressed;

	public static string Typed { get; private set; } = "";

	/// <summary>Something waits that was given before the next change of the pointer's button.</summary>
	internal static bool AreDue => queue.TryPeek(out var next) && next.Changes <= Pointer.ChangesTaken;

	public static void Push(string key) => queue.Enqueue((key, null, Pointer.ChangesQueued));

	public static void Type(string text) => queue.Enqueue((null, text, Pointer.ChangesQueued));

	public static void SetHeld(string key, bool down)
	{
		if (down)
			held.Add(key);
		else
			held.Remove(key);
	}

	public static bool WasPressed(string key) => Find(key) >= 0;

	/// <summary>Whether it went down, and keeps it from whoever asks after this.</summary>
	public static bool Consume(string key)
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

	/// <summary>Follows <see cref="Pointer.BeginFrame"/>. A frame's text counts as typed before its keys, so text behind a key waits for the next.</summary>
	public static void BeginFrame()
	{
		pressed.Clear();
		Typed = "";
		for (var edited = false; AreDue && !(edited && queue.Peek().Text != null);)
		{
			var (key, text, _) = queue.Dequeue();
			Typed += text;
			if (key == null)
				continue;
			pressed.Add(key);
			edited |= Edits(key);
		}
	}

	// Keys that only give a sign must not cost a frame each.
	static bool Edits(string key) => key is "Backspace" or "Delete" or "Left" or "Right" or "Home" or "End" or "Enter" or "Escape" or "Tab" || key.Contains('+');
}
