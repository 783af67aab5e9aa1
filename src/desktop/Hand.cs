using System.Numerics;
using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Reads mouse and keys every millisecond, so that no click is too short and a flick keeps all its points.</summary>
sealed class Hand : IDisposable
{
	static readonly Dictionary<KeyboardKey, string> names = new()
	{
		[KeyboardKey.Escape] = "Escape", [KeyboardKey.Enter] = "Enter", [KeyboardKey.KpEnter] = "Enter", [KeyboardKey.Backspace] = "Backspace",
		[KeyboardKey.Tab] = "Tab", [KeyboardKey.Left] = "Left", [KeyboardKey.Right] = "Right", [KeyboardKey.Up] = "Up", [KeyboardKey.Down] = "Down",
		[KeyboardKey.Space] = "Space", [KeyboardKey.Delete] = "Delete", [KeyboardKey.F10] = "F10", [KeyboardKey.F11] = "F11",
	};

	static readonly (KeyboardKey Key, string Name)[] held = [(KeyboardKey.A, "A"), (KeyboardKey.D, "D"), (KeyboardKey.Left, "Left"), (KeyboardKey.Right, "Right")];

	readonly MouseWatch? mouse = MouseWatch.Start();
	Vector2 last;
	bool wasDown;

	static string Name(KeyboardKey key) => names.TryGetValue(key, out var name) ? name : key.ToString();

	/// <summary>Asks the window what happened. Each asking forgets the keys of the one before.</summary>
	public void Read()
	{
		PollInputEvents();
		Take();
	}

	/// <summary>Takes what the last asking brought; the end of a frame's drawing asks by itself.</summary>
	public void Take()
	{
		if (mouse != null)
			mouse.Take();
		else
			AskWindow();
		if (GetMouseWheelMove() is not 0 and var wheel)
			Pointer.PushWheel(wheel);

		for (int key; (key = GetKeyPressed()) != 0;)
			Keys.Push(Name((KeyboardKey)key));
		if (IsKeyPressedRepeat(KeyboardKey.Backspace))
			Keys.Push("Backspace");
		for (int sign; (sign = GetCharPressed()) != 0;)
			Keys.Type(char.ConvertFromUtf32(sign));
		foreach (var (key, name) in held)
			Keys.SetHeld(name, IsKeyDown(key));
	}

	void AskWindow()
	{
		var at = GetMousePosition();
		at = new(at.X, Engine.Screen.Height - at.Y);
		bool down = IsMouseButtonDown(MouseButton.Left);
		if (at != last || down != wasDown)
			Pointer.Push(new(at, down, GetTime()));
		(last, wasDown) = (at, down);
	}

	public void Dispose() => mouse?.Dispose();
}
