namespace Engine;

/// <summary>A line to type into. Takes the keys from its click until Enter, Escape or a click elsewhere.</summary>
public class InputField : Component, INeedRect, IPointerClick
{
	static readonly Colour selection = Colour.Parse("#3FA9F799");

	string value = "";
	float blink;
	Node? mark;

	/// <summary>The whole text is marked, as a click on the field does: what is typed next takes its place.</summary>
	public bool Selected { get; private set; }

	public static InputField? Focused { get; private set; }

	public event Action<string>? Changed;

	/// <summary>Enter was pressed or the field left.</summary>
	public event Action<string>? Ended;

	public Text? Label { get; set; }

	public Text? Placeholder { get; set; }

	/// <summary>0 for none.</summary>
	public int CharacterLimit { get; set; }

	/// <summary>May change or refuse (0) each typed sign: text so far, place, sign.</summary>
	[NoCopy]
	public Func<string, int, char, char>? Validate { get; set; }

	public string Value
	{
		get => value;
		set
		{
			value ??= "";
			if (this.value == value)
				return;
			this.value = value;
			Show();
			Changed?.Invoke(value);
		}
	}

	public bool IsFocused => Focused == this;

	public void Focus()
	{
		if (Focused == this)
			return;
		Focused?.Leave();
		Focused = this;
		blink = 0;
		Show();
	}

	public void Leave()
	{
		if (Focused != this)
			return;
		Focused = null;
		Selected = false;
		Show();
		Ended?.Invoke(value);
	}

	public void PointerClick(PointerEvent e)
	{
		Selected = !IsFocused && value.Length > 0;
		Focus();
	}

	protected internal override void OnCreated() => Show();

	protected internal override void OnDisabled() => Leave();

	protected internal override void OnUpdate()
	{
		if (!IsFocused)
			return;
		if (Pointer.Phase == PointerPhase.Began && UIPointer.Over is var over && (over == null || !Node.Tree().Contains(over)))
		{
			Leave();
			return;
		}
		var text = value;
		if (Selected && (Keys.Typed.Length > 0 || Keys.Went("Backspace") || Keys.Went("Delete")))
		{
			text = "";
			Selected = false;
		}
		foreach (var sign in Keys.Typed)
		{
			var take = Validate?.Invoke(text, text.Length, sign) ?? sign;
			if (take != 0 && !char.IsControl(take) && (CharacterLimit <= 0 || text.Length < CharacterLimit))
				text += take;
		}
		foreach (var key in Keys.Pressed)
			if (key == "Backspace" && text.Length > 0)
				text = text[..^(text.Length > 1 && char.IsSurrogatePair(text, text.Length - 2) ? 2 : 1)];
		Value = text;
		if (Keys.Take("Enter") || Keys.Take("Escape"))
		{
			Leave();
			return;
		}
		blink += Clock.RealDelta;
		Show();
	}

	void Show()
	{
		if (Label != null)
			Label.Value = IsFocused && !Selected && blink % 1 < 0.5f ? value + "|" : value;
		ShowMark();
		if (Placeholder != null)
			Placeholder.Node.Active = value.Length == 0 && !IsFocused;
	}

	void ShowMark()
	{
		if (Selected && mark == null && Label?.Node is { Rect: { } room } label)
		{
			mark = Node.Create("Selection", label.Parent);
			mark.Index = label.Index;
			var image = mark.Add<Image>();
			(image.Solid, image.Colour) = (true, selection);
			var rect = mark.Rect!;
			rect.Pivot = new(0, 0.5f);
			mark.LocalPosition = label.LocalPosition + new System.Numerics.Vector3(room.Min.X, (room.Min.Y + room.Max.Y) / 2, 0);
			rect.Size = new(MathF.Min(Label!.NaturalSize.X, room.Width), Label.FontSize * 1.3f);
		}
		if (mark != null)
			mark.Active = Selected;
	}
}
