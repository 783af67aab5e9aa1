using System.Numerics;

namespace Engine;

/// <summary>A button with a press animation.</summary>
public sealed class Button : Control, IPointerDown, IPointerUp, IPointerClick
{
	Vector3 normalScale = Vector3.One;
	Tween? releaseTween;
	bool looksPressed;

	public event Action? Clicked;

	/// <summary>
	/// Raised before <see cref="Clicked"/>, for click sounds and statistics. SetClick and RemoveAllListeners don't remove these listeners.
	/// </summary>
	public event Action? Clicking;

	/// <summary>Raised when any button is clicked. Used by tests.</summary>
	public static event Action<Button>? AnyClicked;

	public Sprite? PressedSprite { get; set; }

	/// <summary>The sprite for a disabled button.</summary>
	public Sprite? OffSprite { get; set; }

	/// <summary>The text colour for a disabled button.</summary>
	public Colour? OffColour { get; set; }

	/// <summary>Whether a stripe of light crosses the button every few seconds. Disabled buttons don't show this effect.</summary>
	public bool Shines
	{
		get;
		set
		{
			field = value;
			ShowState();
		}
	}

	/// <summary>
	/// How far the label and the icon move down while the button is pressed, in canvas units. Only used if there is a sprite for the pressed
	/// state.
	/// </summary>
	public float Sink { get; set; } = 6;

	/// <summary>
	/// The scale of the button while it's pressed. Only used if there is no sprite for the pressed state. 1 turns off the press animation.
	/// </summary>
	public float Shrink { get; set; } = 0.95f;

	/// <summary>The first text on this node or below.</summary>
	public Text? Label => Node.GetBelow<Text>();

	/// <summary>Whether the player is pressing the button. Stays true if the pointer leaves the button during the press.</summary>
	public bool Pressed { get; private set; }

	public void RemoveAllListeners() => Clicked = null;

	/// <summary>Replaces all click listeners with one action.</summary>
	public void SetClick(Action action) => Clicked = action;

	/// <summary>Clicks the button from code. Does nothing if the button is disabled or hidden.</summary>
	public void Click()
	{
		if (!Interactable || !Active)
			return;
		AnyClicked?.Invoke(this);
		Clicking?.Invoke();
		Clicked?.Invoke();
	}

	protected override Sprite? StateSprite => !Interactable ? OffSprite : looksPressed ? PressedSprite : null;

	protected override bool ShowsHover => !looksPressed;

	protected override void ShowParts()
	{
		if (OffColour != null && Label is { } label)
			label.StateColour = Interactable ? null : OffColour;
		if ((Shines ? Node.GetOrAdd<Shine>() : Get<Shine>()) is { } shine)
			shine.IsPaused = !Shines || !Interactable || looksPressed;
	}

	public void PointerDown(PointerEvent e)
	{
		if (!Interactable)
			return;
		Pressed = true;
		if (releaseTween is not { Over: false })
			normalScale = Node.LocalScale;
		releaseTween?.Kill();
		if (HasPressAnimation)
			Node.LocalScale = PressedSprite != null ? normalScale : normalScale * new Vector3(Shrink, Shrink, 1);
		SetLooksPressed(true);
	}

	public void PointerUp(PointerEvent e)
	{
		if (!Pressed)
			return;
		Pressed = false;
		SetLooksPressed(false);
		if (!HasPressAnimation)
			return;
		Node.LocalScale = normalScale * new Vector3(0.97f, 0.97f, 1);
		releaseTween = Tween.Scale(Node, normalScale, 0.18f).With(Ease.Spring).InRealTime();
	}

	// If the pointer leaves a pressed button, show the button as released, because releasing the mouse outside doesn't click it.
	public override void PointerHover(bool over)
	{
		base.PointerHover(over);
		if (Pressed)
			SetLooksPressed(over);
	}

	// Some buttons have their own press animation.
	bool HasPressAnimation => Shrink != 1 && !Node.Components.Any(static c => c is IPressEffect && c.Enabled);

	void SetLooksPressed(bool down)
	{
		if (looksPressed == down)
			return;
		looksPressed = down;
		if (PressedSprite != null)
			foreach (var child in Node.Children)
				if (child.Rect is { } rect)
					rect.AnchoredPosition += new Vector2(0, down ? -Sink : Sink);
		ShowState();
	}

	public void PointerClick(PointerEvent e) => Click();

	protected internal override void OnDisabled()
	{
		PointerUp(default);
		base.OnDisabled();
	}
}
