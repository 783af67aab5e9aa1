namespace Engine;

/// <summary>The keyboard input of the current frame. Keys have names such as "Escape", "Enter" or "A".</summary>
public static class Keys
{
	static readonly HashSet<string> heldKeys = new(StringComparer.OrdinalIgnoreCase);
	static readonly List<string> pressedKeys = [];

	/// <summary>
	/// Keyboard input that hasn't been processed yet. Each entry stores how many times the mouse button had been pressed or released before
	/// it, so that keys and clicks are processed in the right order.
	/// </summary>
	static readonly Queue<(string? Key, string? Text, int Changes)> queue = [];

	/// <summary>The keys that were pressed in this frame and haven't been handled yet, including key repeats.</summary>
	public static IReadOnlyList<string> Pressed => pressedKeys;

	public static string Typed { get; private set; } = "";

	/// <summary>
	/// Whether the next keyboard input in the queue can be processed now. Keys and clicks are processed in the order in which they occurred,
	/// so keyboard input waits until all earlier clicks have been processed.
	/// </summary>
	internal static bool AreDue => queue.TryPeek(out var next) && next.Changes <= Pointer.ChangesTaken;

	public static void Push(string key) => queue.Enqueue((key, null, Pointer.ChangesQueued));

	public static void Type(string text) => queue.Enqueue((null, text, Pointer.ChangesQueued));

	public static void SetHeld(string key, bool down)
	{
		if (down)
			heldKeys.Add(key);
		else
			heldKeys.Remove(key);
	}

	public static bool WasPressed(string key) => Find(key) >= 0;

	/// <summary>Returns whether a key was pressed in this frame. If so, the key counts as handled, and later calls return false.</summary>
	public static bool Consume(string key)
	{
		var wasPressed = false;
		for (int at; (at = Find(key)) >= 0; wasPressed = true)
			pressedKeys.RemoveAt(at);
		return wasPressed;
	}

	static int Find(string key)
	{
		for (var i = 0; i < pressedKeys.Count; i++)
			if (pressedKeys[i].Equals(key, StringComparison.OrdinalIgnoreCase))
				return i;
		return -1;
	}

	/// <summary>
	/// Takes the keyboard input for a new frame from the queue. Call this after <see cref="Pointer.BeginFrame"/>, which takes the mouse input.
	/// Text that was typed after an editing key, such as Backspace, stays in the queue until the next frame, because text fields insert text
	/// before they handle keys.
	/// </summary>
	public static void BeginFrame()
	{
		pressedKeys.Clear();
		Typed = "";
		for (var edited = false; AreDue && !(edited && queue.Peek().Text != null);)
		{
			var (key, text, _) = queue.Dequeue();
			Typed += text;
			if (key == null)
				continue;
			pressedKeys.Add(key);
			edited |= EditsText(key);
		}
	}

	// Whether a text field reacts to a key, for example by deleting text, moving the caret or losing the focus.
	static bool EditsText(string key) =>
		key is "Backspace" or "Delete" or "Left" or "Right" or "Home" or "End" or "Enter" or "Escape" or "Tab" || key.Contains('+');
}
