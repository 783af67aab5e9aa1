using System.Numerics;
using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Passes mouse and keyboard input to the engine, in the order in which it occurred.</summary>
sealed class InputReader
{
	/// <summary>Keys that move the caret in a text field. With Shift, they extend the selection.</summary>
	static readonly KeyboardKey[] caretKeys = [KeyboardKey.Left, KeyboardKey.Right, KeyboardKey.Home, KeyboardKey.End];

	/// <summary>Keys that repeat while they are held down in a text field.</summary>
	static readonly KeyboardKey[] repeatingKeys = [KeyboardKey.Left, KeyboardKey.Right, KeyboardKey.Backspace, KeyboardKey.Delete];

	static readonly (KeyboardKey Key, string Name)[] movementKeys =
		[(KeyboardKey.A, "A"), (KeyboardKey.D, "D"), (KeyboardKey.Left, "Left"), (KeyboardKey.Right, "Right")];

	static readonly KeyboardKey[] controlKeys =
		[KeyboardKey.LeftControl, KeyboardKey.RightControl, KeyboardKey.LeftSuper, KeyboardKey.RightSuper];

	static readonly KeyboardKey[] shiftKeys = [KeyboardKey.LeftShift, KeyboardKey.RightShift];

	readonly bool usesMouseWatch = MouseWatch.Start();
	Vector2 lastPosition;
	bool wasDown, wasControlDown, wasShiftDown;

	/// <summary>Whether the player has clicked the window's close button.</summary>
	public bool WantsToClose { get; private set; }

	static string Name(KeyboardKey key, bool shift) =>
		key == KeyboardKey.KpEnter ? "Enter" : shift && caretKeys.Contains(key) ? $"Shift+{key}" : key.ToString();

	/// <summary>Reads new input from the window and passes it to the engine.</summary>
	public void PollInput()
	{
		PollInputEvents();
		ForwardInput();
	}

	/// <summary>
	/// Passes the input that Raylib has already read to the engine. Call this before Raylib reads new input, because Raylib then discards the
	/// previous input.
	/// </summary>
	public void ForwardInput()
	{
		WantsToClose |= WindowShouldClose();
		if (usesMouseWatch)
			MouseWatch.ForwardBeforeKeys();
		else
			PollMouse();
		ForwardKeys();
		MouseWatch.ForwardRemaining();
		if (GetMouseWheelMove() is not 0 and var wheel)
			Pointer.PushWheel(wheel);
	}

	// Raylib has separate queues for pressed keys and typed characters. Match
	// each key that produces a character with the next character in the queue.
	void ForwardKeys()
	{
		var codePoint = GetCharPressed();
		var (control, shift) = (wasControlDown, wasShiftDown);
		for (KeyboardKey key; (key = (KeyboardKey)GetKeyPressed()) != KeyboardKey.Null;)
		{
			control |= controlKeys.Contains(key);
			shift |= shiftKeys.Contains(key);
			// A letter key produces no character while Control is held down. Treat it as part of a shortcut, such as Ctrl+C.
			if (control && key is >= KeyboardKey.A and <= KeyboardKey.Z && (codePoint & ~0x20) != (int)key)
			{
				HandleShortcut(key);
				continue;
			}
			Keys.Push(Name(key, shift));
			if (key <= KeyboardKey.Grave && codePoint != 0)
				(codePoint, shift) = (TypeAndReadNext(codePoint), IsAnyDown(shiftKeys));
		}
		foreach (var key in repeatingKeys)
			if (InputField.Focused != null && IsKeyPressedRepeat(key))
				Keys.Push(Name(key, shift));
		while (codePoint != 0)
			codePoint = TypeAndReadNext(codePoint);
		(wasControlDown, wasShiftDown) = (IsAnyDown(controlKeys), IsAnyDown(shiftKeys));
		foreach (var (key, name) in movementKeys)
			Keys.SetHeld(name, IsKeyDown(key));
	}

	static bool IsAnyDown(KeyboardKey[] keys) => Array.Exists(keys, static key => IsKeyDown(key));

	static int TypeAndReadNext(int codePoint)
	{
		Keys.Type(char.ConvertFromUtf32(codePoint));
		return GetCharPressed();
	}

	static void HandleShortcut(KeyboardKey key)
	{
		if (key == KeyboardKey.V)
			Keys.Type(Device.Shell.Clipboard);
		else
			Keys.Push($"Control+{key}");
	}

	void PollMouse()
	{
		var position = GetMousePosition();
		position = new(position.X, Engine.Screen.Height - position.Y);
		bool down = IsMouseButtonDown(MouseButton.Left);
		if (position != lastPosition || down != wasDown)
			Pointer.Push(new(position, down, GetTime()));
		(lastPosition, wasDown) = (position, down);
	}
}
