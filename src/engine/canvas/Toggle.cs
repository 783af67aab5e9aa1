namespace Engine;

/// <summary>A widget that can be switched on and off: a checkbox, tab or radio button. In a group, only one toggle can be on.</summary>
public class Toggle : Control, IPointerClick, ICanvasEffect
{
	bool isOn;

	public event Action<bool>? Changed;

	/// <summary>A node that is only visible while the toggle is on.</summary>
	public Node? Check { get; set; }

	/// <summary>A node that is only visible while the toggle is off.</summary>
	public Node? Uncheck { get; set; }

	/// <summary>The sprite for a toggle that is on.</summary>
	public Sprite? OnSprite { get; set; }

	/// <summary>The text colour for a toggle that is on.</summary>
	public Colour? OnColour { get; set; }

	public ToggleGroup? Group { get; set; }

	public bool IsOn
	{
		get => isOn;
		set => Set(value, notify: true);
	}

	public void Set(bool value, bool notify)
	{
		if (isOn == value)
			return;
		isOn = value;
		ShowState();
		if (value && Created && Group != null)
			foreach (var other in Group.Toggles)
				if (other != this)
					other.Set(false, notify);
		if (notify)
			Changed?.Invoke(value);
	}

	public void RemoveAllListeners() => Changed = null;

	/// <summary>Moves the toggle to another group.</summary>
	public void Join(ToggleGroup? group)
	{
		Group?.Toggles.Remove(this);
		Group = group;
		group?.Toggles.Add(this);
	}

	protected override Sprite? StateSprite => isOn ? OnSprite : null;

	void ICanvasEffect.Begin(CanvasPainter painter) => Dim(painter);

	protected override void ShowParts()
	{
		if (OnColour != null && Node.GetBelow<Text>() is { } label)
			label.StateColour = isOn ? OnColour : null;
		if (Check != null)
			Check.Active = isOn;
		if (Uncheck != null)
			Uncheck.Active = !isOn;
	}

	protected internal override void OnCreated()
	{
		Join(Group ?? Node.GetAbove<ToggleGroup>());
		base.OnCreated();
	}

	protected internal override void OnDestroyed() => Group?.Toggles.Remove(this);

	public void PointerClick(PointerEvent e)
	{
		if (Interactable && (!isOn || Group is null or { AllowNone: true }))
			IsOn = !isOn;
	}
}
