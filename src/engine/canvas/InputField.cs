using System.Numerics;

namespace Engine;

/// <summary>
/// A single-line text field. It has the keyboard focus from the first click until Enter, Escape or a click elsewhere. If the text is too
/// long, only the part around the caret is visible.
/// </summary>
public class InputField : Control, IPointerDown, IPointerDrag, IPointerClick, ICanvasEffect
{
	/// <summary>The maximum time between the two clicks of a double click, in seconds. A double click selects the whole text.</summary>
	const float DoubleClickTime = 0.35f;

	readonly EditableLine editor = new();
	int firstVisible, lastVisible, pressedFrame = -2;
	float lastInputTime, lastWidth;
	(float Time, Vector2 At) lastPress = (float.MinValue, default);

	public static InputField? Focused { get; private set; }

	public event Action<string>? Changed;

	/// <summary>Raised when the player finishes editing: by pressing Enter, or by leaving the text field.</summary>
	public event Action<string>? Ended;

	/// <summary>Raised when the player presses Enter. The <see cref="Ended"/> event is raised first.</summary>
	public event Action? Submitted;

	public Text? Label { get; set; }

	public Text? Placeholder { get; set; }

	/// <summary>The sprite to show while the text field has the keyboard focus.</summary>
	public Sprite? OnSprite { get; set; }

	public Colour CaretColour { get; set; } = Colour.White;

	public Colour SelectionColour { get; set; } = Colour.White.WithAlpha(0.3f);

	/// <summary>Whether the first click selects the whole text, so that typing replaces it.</summary>
	public bool SelectsAllOnClick { get; set; } = true;

	/// <summary>The maximum length of the text, in UTF-16 characters. 0 means no limit.</summary>
	public int CharacterLimit { get; set; }

	/// <summary>
	/// A function that checks each typed character. Receives the text, the position and the character. Returns the character to insert, or
	/// '\0' to reject it.
	/// </summary>
	[NoCopy]
	public Func<string, int, char, char>? Validate { get; set; }

	public string Value
	{
		get => editor.Text;
		set
		{
			value ??= "";
			if (editor.Text == value)
				return;
			editor.Set(value);
			ShowState();
			Changed?.Invoke(value);
		}
	}

	/// <summary>The position of the caret, in UTF-16 characters.</summary>
	public int Caret => editor.Caret;

	/// <summary>The selected text.</summary>
	public string SelectedText => editor.SelectedText;

	public bool IsFocused => Focused == this;

	public void Focus()
	{
		if (IsFocused || !Interactable)
			return;
		TakeFocus();
		editor.Move(Value.Length);
		ShowInput();
	}

	void TakeFocus()
	{
		if (!IsFocused)
			Focused?.Leave();
		Focused = this;
	}

	public void Leave()
	{
		if (!IsFocused)
			return;
		Focused = null;
		editor.Move(Value.Length);
		ShowState();
		Ended?.Invoke(Value);
	}

	// Pointer input

	public void PointerDown(PointerEvent e)
	{
		if (!Interactable)
			return;
		var selectsAll = SelectsAllOnClick && !IsFocused
			|| Clock.RealNow - lastPress.Time < DoubleClickTime && Vector2.Distance(e.Position, lastPress.At) < 4;
		var position = CaretPositionAt(e.Position);
		lastPress = (Clock.RealNow, e.Position);
		pressedFrame = Clock.FrameCount;
		TakeFocus();
		if (selectsAll)
			editor.SelectAll();
		else
			editor.Move(position);
		ShowInput();
	}

	public void DragStarted(PointerEvent e)
	{
		if (IsFocused)
			editor.Move(CaretPositionAt(e.Position));
	}

	public void Dragged(PointerEvent e)
	{
		if (!IsFocused)
			return;
		editor.Move(CaretPositionAt(e.Position), extendSelection: true);
		ShowInput();
	}

	public void DragEnded(PointerEvent e) { }

	// Consume the click, so that it doesn't reach the parents of the text field.
	public void PointerClick(PointerEvent e) { }

	/// <summary>Returns the caret position that is closest to a point on the screen.</summary>
	int CaretPositionAt(Vector2 screen)
	{
		if (Label == null || Canvas.Main is not { } canvas)
			return Value.Length;
		var fullLine = Label.Measure(Value);
		var x = fullLine.PositionOf(firstVisible)
			+ (Label.Node.ToLocal(canvas.ScreenToWorld(screen)).X - Label.AreaOf(0, 0, 0).Min.X) / Label.FontSize;
		return editor.CaretStops.MinBy(stop => MathF.Abs(fullLine.PositionOf(stop) - x));
	}

	// Keyboard input

	protected internal override void OnUpdate()
	{
		if (Label != null && Label.AvailableSize.X != lastWidth)
			ShowState();
		if (!IsFocused)
			return;
		// Stop editing when the player clicks outside this text field. After a click on the text field itself, PointerDown has just saved the
		// frame number, and the frame counter has increased by one since then.
		if (!Interactable || Pointer.Phase == PointerPhase.Began && pressedFrame != Clock.FrameCount - 1)
		{
			Leave();
			return;
		}
		if (Keys.Typed.Length > 0 || Keys.Pressed.Count > 0)
			Edit();
		if (Keys.Consume("Enter"))
		{
			Leave();
			Submitted?.Invoke();
		}
		else if (Keys.Consume("Escape"))
			Leave();
	}

	void Edit()
	{
		var before = Value;
		editor.Insert(Keys.Typed, CharacterLimit, Validate);
		foreach (var key in Keys.Pressed)
			editor.HandleKey(key);
		ShowInput();
		if (Value != before)
			Changed?.Invoke(Value);
	}

	/// <summary>Updates the text field after an input, and restarts the blinking of the caret, so that the caret is visible.</summary>
	void ShowInput()
	{
		lastInputTime = Clock.RealNow;
		ShowState();
	}

	// Appearance

	protected internal override void OnCreated()
	{
		if (Label != null)
			(Label.BestFit, Label.Wrap, Label.Ellipsis, Label.RichText) = (false, false, false, false);
		Node.GetOrAdd<SelectionMarks>();
		base.OnCreated();
	}

	protected internal override void OnDisabled()
	{
		Leave();
		base.OnDisabled();
	}

	protected override Sprite? StateSprite => IsFocused ? OnSprite : null;

	protected override bool ShowsHover => !IsFocused;

	void ICanvasEffect.Begin(CanvasPainter painter) => Dim(painter);

	protected override void ShowParts()
	{
		if (Placeholder != null)
			Placeholder.Node.Active = Value.Length == 0;
		if (Label == null)
			return;
		lastWidth = Label.AvailableSize.X;
		var (fullLine, stops, width) = (Label.Measure(Value), editor.CaretStops, lastWidth / Label.FontSize);
		// Scroll the text only as far as necessary to keep the caret visible. Don't leave empty space after the text.
		var caret = IsFocused ? Caret : 0;
		var earliest = stops.First(stop => stop >= caret || fullLine.PositionOf(caret) - fullLine.PositionOf(stop) <= width);
		var latest = stops.First(stop => stop == Value.Length || fullLine.Width - fullLine.PositionOf(stop) <= width);
		var wantedFirst = Math.Max(earliest, Math.Min(firstVisible, Math.Min(caret, latest)));
		firstVisible = stops.Last(stop => stop <= wantedFirst);
		lastVisible = stops.Last(stop => stop <= firstVisible || fullLine.PositionOf(stop) - fullLine.PositionOf(firstVisible) <= width);
		Label.Value = Value[firstVisible..lastVisible].ReplaceLineEndings(" ");
	}

	/// <summary>Draws the caret and the background of the selected text, between the field's image and its label.</summary>
	sealed class SelectionMarks : Graphic
	{
		const float CaretWidth = 3;

		protected override void Draw(CanvasPainter painter)
		{
			if (Get<InputField>() is not { IsFocused: true, Label: { } label } field)
				return;
			var (from, to) = (field.editor.SelectionStart, field.editor.SelectionEnd);
			var (min, max) = label.AreaOf(0, ClampToVisible(from), ClampToVisible(to));
			if (from < to)
				painter.DrawRectangle(Image.White, FromLabel(min), FromLabel(max), field.SelectionColour);
			else if ((Clock.RealNow - field.lastInputTime) % 1 < 0.55f)
				painter.DrawRectangle(Image.White, FromLabel(min) - new Vector2(CaretWidth * 2 / 3, 0),
					FromLabel(max) + new Vector2(CaretWidth / 3, 0), field.CaretColour);

			int ClampToVisible(int position) => Math.Clamp(position, field.firstVisible, field.lastVisible) - field.firstVisible;

			Vector2 FromLabel(Vector2 inLabel) => Node.ToLocal(label.Node.ToWorld(new(inLabel, 0))).AsVector2();
		}
	}
}
