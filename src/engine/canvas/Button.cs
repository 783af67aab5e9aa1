using System.Numerics;

namespace Engine;

/// <summary>Something to press. Shows its pressed picture in the same frame and springs back when released.</summary>
public sealed class Button : Control, IPointerDown, IPointerUp, IPointerClick
{
	Vector3 rest = Vector3.One;
	Tween? spring;
	bool sunk;

	public event Action? Clicked;

	/// <summary>Comes before <see cref="Clicked"/> and stays when the listeners of that are replaced.</summary>
	public event Action? Clicking;

	/// <summary>Every click of any button: sounds and statistics hang here.</summary>
	public static event Action<Button>? AnyClicked;

	public Sprite? PressedSprite { get; set; }

	/// <summary>Shown while it cannot be pressed.</summary>
	public Sprite? OffSprite { get; set; }

	/// <summary>Of its label while it cannot be pressed.</summary>
	public Colour? OffColour { get; set; }

	/// <summary>A stripe of light crosses it now and then while it can be pressed.</summary>
	public bool Shines
	{
		get;
		set
		{
			field = value;
			ShowState();
		}
	}

	/// <summary>How far the label sinks when pressed, in canvas units.</summary>
	public float Sink { get; set; } = 6;

	/// <summary>Its size while pressed, where no pressed picture shows it; 1 for areas that should not move.</summary>
	public float Shrink { get; set; } = 0.95f;

	/// <summary>The first text on or below it.</summary>
	public Text? Label => Node.GetBelow<Text>();

	/// <summary>From the press until the release, wherever the pointer goes meanwhile.</summary>
	public bool Pressed { get; private set; }

	public void RemoveAllListeners() => Clicked = null;

	/// <summary>Replaces all listeners.</summary>
	public void SetClick(Action action) => Clicked = action;

	/// <summary>As if the player had pressed it.</summary>
	public void Click()
	{
		if (!Interactable || !Active)
			return;
		AnyClicked?.Invoke(this);
		Clicking?.Invoke();
		Clicked?.Invoke();
	}

	protected override Sprite? StateSprite => !Interactable ? OffSprite : sunk ? PressedSprite : null;

	protected override bool ShowsHover => !sunk;

	protected override void ShowParts()
	{
		if (OffColour != null && Label is { } label)
			label.StateColour = Interactable ? null : OffColour;
		if ((Shines ? Node.GetOrAdd<Shine>() : Get<Shine>()) is { } shine)
			shine.Resting = !Shines || !Interactable || sunk;
	}

	public void PointerDown(PointerEvent e)
	{
		if (!Interactable)
			return;
		Pressed = true;
		if (spring is not { Over: false })
			rest = Node.LocalScale;
		spring?.Kill();
		if (Moves)
			Node.LocalScale = PressedSprite != null ? rest : rest * new Vector3(Shrink, Shrink, 1);
		SetSunk(true);
	}

	public void PointerUp(PointerEvent e)
	{
		if (!Pressed)
			return;
		Pressed = false;
		SetSunk(false);
		if (!Moves)
			return;
		Node.LocalScale = rest * new Vector3(0.97f, 0.97f, 1);
		spring = Tween.Scale(Node, rest, 0.18f).With(Ease.Spring).InRealTime();
	}

	// A press that slides off comes up, which tells the player that letting go there does nothing.
	public override void PointerHover(bool over)
	{
		base.PointerHover(over);
		if (Pressed)
			SetSunk(over);
	}

	// Some keys bring a movement of their own.
	bool Moves => Shrink != 1 && !Node.Components.Any(static c => c is IPressEffect && c.Enabled);

	void SetSunk(bool down)
	{
		if (sunk == down)
			return;
		sunk = down;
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
