using System.Numerics;

namespace Engine;

/// <summary>Something to press. Shows its pressed picture in the same frame and springs back when released.</summary>
public sealed class Button : Component, INeedRect, IPointerDown, IPointerUp, IPointerClick
{
	bool interactable = true;
	Vector3 rest = Vector3.One;
	Tween? spring;
	Sprite? normal;

	public event Action? Clicked;

	/// <summary>Every click of any button: sounds and statistics hang here.</summary>
	public static event Action<Button>? AnyClicked;

	public Sprite? PressedSprite { get; set; }

	/// <summary>Shown while it cannot be pressed.</summary>
	public Sprite? OffSprite { get; set; }

	/// <summary>How far the label sinks when pressed, in canvas units.</summary>
	public float Sink { get; set; } = 6;

	/// <summary>Its size while pressed, where no pressed picture shows it; 1 for areas that should not move.</summary>
	public float Shrink { get; set; } = 0.95f;

	public bool Interactable
	{
		get => interactable;
		set
		{
			if (interactable == value)
				return;
			interactable = value;
			if (OffSprite != null)
				Show(value ? null : OffSprite);
		}
	}

	/// <summary>The first text on or below it.</summary>
	public Text? Label => Node.GetBelow<Text>();

	public bool Pressed { get; private set; }

	public void RemoveAllListeners() => Clicked = null;

	/// <summary>Replaces all listeners.</summary>
	public void SetClick(Action action)
	{
		Clicked = null;
		Clicked += action;
	}

	/// <summary>As if the player had pressed it.</summary>
	public void Click()
	{
		if (!interactable || !Active)
			return;
		AnyClicked?.Invoke(this);
		Clicked?.Invoke();
	}

	void Show(Sprite? sprite)
	{
		if (Get<Image>() is not { } image)
			return;
		normal ??= image.Sprite;
		image.Sprite = sprite ?? normal;
		if (sprite == null)
			normal = null;
	}

	public void PointerDown(PointerEvent e)
	{
		if (!interactable)
			return;
		Pressed = true;
		if (spring is not { Over: false })
			rest = Node.LocalScale;
		spring?.Kill();
		if (PressedSprite != null)
			Show(PressedSprite);
		else if (Moves)
			Node.LocalScale = rest * new Vector3(Shrink, Shrink, 1);
		Move(-Sink);
	}

	public void PointerUp(PointerEvent e)
	{
		if (!Pressed)
			return;
		Pressed = false;
		if (PressedSprite != null)
			Show(interactable ? null : OffSprite);
		Move(Sink);
		if (!Moves)
			return;
		Node.LocalScale = rest * new Vector3(0.97f, 0.97f, 1);
		spring = Tween.Scale(Node, rest, 0.18f).With(Ease.Spring).InRealTime();
	}

	// Some keys bring a movement of their own.
	bool Moves => Shrink != 1 && !Node.Components.Any(static c => c is IPressEffect && c.Enabled);

	void Move(float by)
	{
		if (PressedSprite != null)
			foreach (var child in Node.Children)
				if (child.Rect is { } rect)
					rect.AnchoredPosition += new Vector2(0, by);
	}

	public void PointerClick(PointerEvent e) => Click();

	protected internal override void OnDisabled()
	{
		if (Pressed)
			PointerUp(default);
	}
}
