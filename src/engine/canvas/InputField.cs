using System.Numerics;

namespace Engine;

/// <summary>
/// A line to type into. Takes the keys from its press until Enter, Escape or a press elsewhere. Of a text that is too long
/// its label gets the part round the caret.
/// </summary>
public class InputField : Control, IPointerDown, IPointerDrag, IPointerClick, ICanvasEffect
{
	/// <summary>Seconds within which a second press marks everything.</summary>
	const float DoubleClick = 0.35f;

	readonly EditableLine line = new();
	int first, last, pressedIn = -2;
	float touched, room;
	(float Time, Vector2 At) press = (float.MinValue, default);

	public static InputField? Focused { get; private set; }

	public event Action<string>? Changed;

	/// <summary>Enter was pressed or the field left.</summary>
	public event Action<string>? Ended;

	/// <summary>Enter was pressed; comes after <see cref="Ended"/>.</summary>
	public event Action? Submitted;

	public Text? Label { get; set; }

	public Text? Placeholder { get; set; }

	/// <summary>Takes the place of the image's own picture while it has the keys.</summary>
	public Sprite? OnSprite { get; set; }

	public Colour CaretColour { get; set; } = Colour.White;

	public Colour MarkColour { get; set; } = Colour.White.Fade(0.3f);

	/// <summary>The first press marks everything, so that a proposal is replaced by what is typed. Otherwise it places the caret.</summary>
	public bool MarksAll { get; set; } = true;

	/// <summary>UTF-16 units; 0 for none.</summary>
	public int CharacterLimit { get; set; }

	/// <summary>May change or refuse (0) each typed sign: text so far, place, sign.</summary>
	[NoCopy]
	public Func<string, int, char, char>? Validate { get; set; }

	public string Value
	{
		get => line.Text;
		set
		{
			value ??= "";
			if (line.Text == value)
				return;
			line.Set(value);
			ShowState();
			Changed?.Invoke(value);
		}
	}

	/// <summary>How many UTF-16 units stand before the caret.</summary>
	public int Caret => line.Caret;

	/// <summary>What is typed next takes its place.</summary>
	public string Marked => line.SelectedText;

	public bool IsFocused => Focused == this;

	public void Focus()
	{
		if (IsFocused || !Interactable)
			return;
		Take();
		line.Move(Value.Length);
		Touch();
	}

	void Take()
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
		line.Move(Value.Length);
		ShowState();
		Ended?.Invoke(Value);
	}

	// The pointer

	public void PointerDown(PointerEvent e)
	{
		if (!Interactable)
			return;
		var all = MarksAll && !IsFocused || Clock.RealNow - press.Time < DoubleClick && Vector2.Distance(e.Position, press.At) < 4;
		var place = PlaceAt(e.Position);
		press = (Clock.RealNow, e.Position);
		pressedIn = Clock.FrameCount;
		Take();
		if (all)
			line.SelectAll();
		else
			line.Move(place);
		Touch();
	}

	public void DragStarted(PointerEvent e)
	{
		if (IsFocused)
			line.Move(PlaceAt(e.Position));
	}

	public void Dragged(PointerEvent e)
	{
		if (!IsFocused)
			return;
		line.Move(PlaceAt(e.Position), marking: true);
		Touch();
	}

	public void DragEnded(PointerEvent e) { }

	// The click ends here: what lies round the field must not take it for its own.
	public void PointerClick(PointerEvent e) { }

	/// <summary>The stop nearest to a point of the screen; beside the label, those that are out of sight.</summary>
	int PlaceAt(Vector2 screen)
	{
		if (Label == null || Canvas.Main is not { } canvas)
			return Value.Length;
		var whole = Label.Measure(Value);
		var x = whole.PlaceOf(first) + (Label.Node.ToLocal(canvas.ScreenToWorld(screen)).X - Label.AreaOf(0, 0, 0).Min.X) / Label.FontSize;
		return line.Stops.MinBy(stop => MathF.Abs(whole.PlaceOf(stop) - x));
	}

	// The keys

	protected internal override void OnUpdate()
	{
		if (Label != null && Label.Room.X != room)
			ShowState();
		if (!IsFocused)
			return;
		// The pointer is led before the frame is counted.
		if (!Interactable || Pointer.Phase == PointerPhase.Began && pressedIn != Clock.FrameCount - 1)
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
		line.Write(Keys.Typed, CharacterLimit, Validate);
		foreach (var key in Keys.Pressed)
			line.HandleKey(key);
		Touch();
		if (Value != before)
			Changed?.Invoke(Value);
	}

	/// <summary>The caret shows at once after all that the player does, and blinks from then on.</summary>
	void Touch()
	{
		touched = Clock.RealNow;
		ShowState();
	}

	// Its looks

	protected internal override void OnCreated()
	{
		if (Label != null)
			(Label.BestFit, Label.Wrap, Label.Ellipsis, Label.RichText) = (false, false, false, false);
		Node.GetOrAdd<Marks>();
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
		room = Label.Room.X;
		var (whole, stops, width) = (Label.Measure(Value), line.Stops, room / Label.FontSize);
		// As little as possible moves: the caret stays in sight, and no room is left free behind the end.
		var caret = IsFocused ? Caret : 0;
		var earliest = stops.First(stop => stop >= caret || whole.PlaceOf(caret) - whole.PlaceOf(stop) <= width);
		var latest = stops.First(stop => stop == Value.Length || whole.Width - whole.PlaceOf(stop) <= width);
		var wanted = Math.Max(earliest, Math.Min(first, Math.Min(caret, latest)));
		first = stops.Last(stop => stop <= wanted);
		last = stops.Last(stop => stop <= first || whole.PlaceOf(stop) - whole.PlaceOf(first) <= width);
		Label.Value = Value[first..last].ReplaceLineEndings(" ");
	}

	/// <summary>Draws the caret and the ground of what is marked, between the field's picture and its words.</summary>
	sealed class Marks : Graphic
	{
		const float CaretWidth = 3;

		protected override void Draw(CanvasPainter painter)
		{
			if (Get<InputField>() is not { IsFocused: true, Label: { } label } field)
				return;
			var (from, to) = (field.line.From, field.line.To);
			var (min, max) = label.AreaOf(0, InSight(from), InSight(to));
			if (from < to)
				painter.Quad(Image.White, Own(min), Own(max), field.MarkColour);
			else if ((Clock.RealNow - field.touched) % 1 < 0.55f)
				painter.Quad(Image.White, Own(min) - new Vector2(CaretWidth * 2 / 3, 0), Own(max) + new Vector2(CaretWidth / 3, 0), field.CaretColour);

			int InSight(int place) => Math.Clamp(place, field.first, field.last) - field.first;

			Vector2 Own(Vector2 inLabel) => Node.ToLocal(label.Node.ToWorld(new(inLabel, 0))).AsVector2();
		}
	}
}
