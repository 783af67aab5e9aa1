using System.Numerics;

namespace Engine;

/// <summary>Something to press. Shows its pressed picture in the same frame and springs back when released.</summary>
public sealed class Button : Component, INeedRect, IPointerDown, IPointerUp, IPointerClick
{
	bool interactable = true;
	Sprite? normal;

	public event Action? Clicked;

	/// <summary>Every click of any button: sounds and statistics hang here.</summary>
	public static event Action<Button>? AnyClicked;

	public Sprite? PressedSprite { get; set; }

	/// <summary>Shown while it cannot be pressed.</summary>
	public Sprite? OffSprite { get; set; }

	/// <summary>How far the label sinks when pressed, in canvas units.</summary>
	public float Sink { get; set; } = 6;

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
		if (PressedSprite != null)
			Show(PressedSprite);
		else
			Node.LocalScale = new(0.95f, 0.95f, 1);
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
		Node.LocalScale = new(0.97f, 0.97f, 1);
		Tween.Scale(Node, Vector3.One, 0.18f).With(Ease.Spring).InRealTime();
	}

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
