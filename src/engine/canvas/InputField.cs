namespace Engine;

/// <summary>A line to type into. Takes the keys from its click until Enter, Escape or a click elsewhere.</summary>
public sealed class InputField : Component, INeedRect, IPointerClick
{
	string value = "";
	float blink;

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
		Show();
		Ended?.Invoke(value);
	}

	public void PointerClick(PointerEvent e) => Focus();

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
		if (Keys.Went("Enter") || Keys.Went("Escape"))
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
			Label.Value = IsFocused && blink % 1 < 0.5f ? value + "|" : value;
		if (Placeholder != null)
			Placeholder.Node.Active = value.Length == 0 && !IsFocused;
	}
}
