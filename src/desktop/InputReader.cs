using System.Numerics;
using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Passes mouse and keys on to the engine, in the order in which they were used.</summary>
sealed class InputReader
{
	/// <summary>Keys that move a caret, and with shift mark the way.</summary>
	static readonly KeyboardKey[] moving = [KeyboardKey.Left, KeyboardKey.Right, KeyboardKey.Home, KeyboardKey.End];

	/// <summary>Keys that go on while they are held in an input field.</summary>
	static readonly KeyboardKey[] repeating = [KeyboardKey.Left, KeyboardKey.Right, KeyboardKey.Backspace, KeyboardKey.Delete];

	static readonly (KeyboardKey Key, string Name)[] held = [(KeyboardKey.A, "A"), (KeyboardKey.D, "D"), (KeyboardKey.Left, "Left"), (KeyboardKey.Right, "Right")];

	static readonly KeyboardKey[] controls = [KeyboardKey.LeftControl, KeyboardKey.RightControl, KeyboardKey.LeftSuper, KeyboardKey.RightSuper];
	static readonly KeyboardKey[] shifts = [KeyboardKey.LeftShift, KeyboardKey.RightShift];

	readonly bool watches = MouseWatch.Start();
	Vector2 last;
	bool wasDown, wasControl, wasShift;

	/// <summary>The window's cross was clicked. The window itself knows that only until it is asked the next time.</summary>
	public bool WantsToClose { get; private set; }

	static string Name(KeyboardKey key, bool shift) => key == KeyboardKey.KpEnter ? "Enter" : shift && moving.Contains(key) ? $"Shift+{key}" : key.ToString();

	/// <summary>Asks the window what happened. Each asking forgets the keys of the one before.</summary>
	public void Read()
	{
		PollInputEvents();
		ForwardInput();
	}

	/// <summary>Takes what the last asking brought; the end of a frame's drawing asks by itself.</summary>
	public void ForwardInput()
	{
		WantsToClose |= WindowShouldClose();
		if (watches)
			MouseWatch.TakeBeforeKeys();
		else
			PollMouse();
		TakeKeys();
		MouseWatch.TakeRest();
		if (GetMouseWheelMove() is not 0 and var wheel)
			Pointer.PushWheel(wheel);
	}

	// The window keeps keys and signs in two rows. Each key that gives a sign stands for the next of them.
	void TakeKeys()
	{
		var sign = GetCharPressed();
		var (control, shift) = (wasControl, wasShift);
		for (KeyboardKey key; (key = (KeyboardKey)GetKeyPressed()) != KeyboardKey.Null;)
		{
			control |= controls.Contains(key);
			shift |= shifts.Contains(key);
			// A letter that has given its sign came after the control key was let go.
			if (control && key is >= KeyboardKey.A and <= KeyboardKey.Z && (sign & ~0x20) != (int)key)
			{
				Command(key);
				continue;
			}
			Keys.Push(Name(key, shift));
			if (key <= KeyboardKey.Grave && sign != 0)
				(sign, shift) = (Type(sign), AnyDown(shifts));
		}
		foreach (var key in repeating)
			if (InputField.Focused != null && IsKeyPressedRepeat(key))
				Keys.Push(Name(key, shift));
		while (sign != 0)
			sign = Type(sign);
		(wasControl, wasShift) = (AnyDown(controls), AnyDown(shifts));
		foreach (var (key, name) in held)
			Keys.SetHeld(name, IsKeyDown(key));
	}

	static bool AnyDown(KeyboardKey[] keys) => Array.Exists(keys, static key => IsKeyDown(key));

	/// <returns>the next sign, 0 for none</returns>
	static int Type(int sign)
	{
		Keys.Type(char.ConvertFromUtf32(sign));
		return GetCharPressed();
	}

	static void Command(KeyboardKey key)
	{
		if (key == KeyboardKey.V)
			Keys.Type(Device.Shell.Clipboard);
		else
			Keys.Push($"Control+{key}");
	}

	void PollMouse()
	{
		var at = GetMousePosition();
		at = new(at.X, Engine.Screen.Height - at.Y);
		bool down = IsMouseButtonDown(MouseButton.Left);
		if (at != last || down != wasDown)
			Pointer.Push(new(at, down, GetTime()));
		(last, wasDown) = (at, down);
	}
}
