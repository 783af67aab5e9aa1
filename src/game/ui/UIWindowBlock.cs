using Engine;

namespace ZT4.Client;

/// <summary>Lies under the topmost blocking window: takes every tap beside it and shows the shade or the blurred scene.</summary>
public sealed class UIWindowBlock : Component, IPointerDown
{
	const float FadeIn = 0.2f;

	/// <summary>Keeps the blurred scene behind the window in its light.</summary>
	static readonly Colour BlurTint = new(0.6f, 0.64f, 0.72f);

	Action? clickAction;

	/// <summary>The press began under the window that is open now: the one that brought it up is no answer to it.</summary>
	bool pressed;

	public RawImage? Bg { get; set; }

	public Texture? defaultBgTexture { get; set; }

	protected override void OnCreated()
	{
		if (Get<Button>() is { } button)
			button.Clicked += () =>
			{
				if (pressed)
					clickAction?.Invoke();
			};
	}

	/// <summary>Runs when a press begins.</summary>
	public Action? PressAction { get; set; }

	/// <param name="clickAction">runs when a press has ended where it began</param>
	public void SetClickAction(Action? clickAction)
	{
		pressed &= clickAction == this.clickAction;
		this.clickAction = clickAction;
	}

	public void PointerDown(PointerEvent e)
	{
		pressed = true;
		PressAction?.Invoke();
	}

	public void Open(Colour color) => Open(color, defaultBgTexture);

	public void Open(Colour color, Texture? texture)
	{
		StopAllRoutines();
		Show(color, texture);
	}

	/// <summary>Takes taps at once; the backdrop shows when the blurred picture is there.</summary>
	public void OpenBlur(Colour color)
	{
		StopAllRoutines();
		Show(Colour.Clear, null);
		StartRoutine(Blur());

		System.Collections.IEnumerator Blur()
		{
			Texture? blurred = null;
			// While the game loads, a painted stadium hides the real one.
			if (ViewManager.Instance.CurrentViewID != ViewID.LoadView)
				yield return Tool.GetAScreenBlurTexture(texture => blurred = texture);
			// Without a scene behind it the plain shade has to do.
			if (blurred != null)
				Show(color * BlurTint, blurred);
			else
				Show(color, defaultBgTexture);
		}
	}

	void Show(Colour color, Texture? texture)
	{
		Tween.KillAll(Node);
		var wasHidden = !Node.Active || Bg?.Alpha == 0;
		Node.Active = true;
		if (Bg == null)
			return;
		(Bg.Texture, Bg.Colour) = (texture, color);
		if (wasHidden && color.A > 0)
			Tween.Value(0, color.A, FadeIn, a => Bg.Alpha = a, Node);
	}

	/// <summary>A page that fills the screen keeps its picture when another window takes the ground: what lies below would show through.</summary>
	public void KeepBackground(Node page)
	{
		const string Name = "Ground of the page";
		if (Bg is not { Texture: { } texture } || page.Child(Name) != null)
			return;
		var left = Node.Create(Name, page);
		left.MakeRect().Stretch();
		var picture = left.Add<RawImage>();
		(picture.Texture, picture.Colour, picture.RaycastTarget) = (texture, Bg.Colour, false);
		left.Index = 0;
	}

	public void Close()
	{
		Tween.KillAll(Node);
		Node.Active = false;
	}
}
