using Engine;

namespace ZT4.Client;

/// <summary>The dark background behind a window, which blocks input for everything behind it.</summary>
public sealed class UIWindowBlock : Component, IPointerDown
{
	const float FadeInTime = 0.2f;

	static readonly Colour BlurTint = new(0.6f, 0.64f, 0.72f);

	Action? clickAction;

	/// <summary>Whether the mouse button was pressed while the window was open. The click that opened the window mustn't close it.</summary>
	bool wasPressed;

	public RawImage? Bg { get; set; }

	public Texture? defaultBgTexture { get; set; }

	protected override void OnCreated()
	{
		if (Get<Button>() is { } button)
			button.Clicked += () =>
			{
				if (wasPressed)
					clickAction?.Invoke();
			};
	}

	/// <summary>Called when the mouse button is pressed outside the window.</summary>
	public Action? PressAction { get; set; }

	public void SetClickAction(Action? clickAction)
	{
		wasPressed &= clickAction == this.clickAction;
		this.clickAction = clickAction;
	}

	public void PointerDown(PointerEvent e)
	{
		wasPressed = true;
		PressAction?.Invoke();
	}

	public void Open(Colour color) => Open(color, defaultBgTexture);

	public void Open(Colour color, Texture? texture)
	{
		StopAllRoutines();
		Show(color, texture);
	}

	/// <summary>Blocks input immediately, and shows the background when the blurred image of the 3D scene is ready.</summary>
	public void OpenBlur(Colour color)
	{
		StopAllRoutines();
		Show(Colour.Clear, null);
		StartRoutine(Blur());

		System.Collections.IEnumerator Blur()
		{
			Texture? blurred = null;
			// Don't blur the 3D scene while the game is loading, because the loading screen covers it.
			if (ViewManager.Instance.CurrentViewID != ViewID.LoadView)
				yield return Tool.GetAScreenBlurTexture(texture => blurred = texture);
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
			Tween.Value(0, color.A, FadeInTime, a => Bg.Alpha = a, Node).InRealTime();
	}

	/// <summary>
	/// Gives a full-screen window its own copy of the blurred background, because the original moves behind the next window that opens.
	/// </summary>
	public void KeepBackground(Node page)
	{
		const string Name = "Ground of the page";
		if (Bg is not { Texture: { } texture } || page.Child(Name) != null)
			return;
		var background = Node.Create(Name, page);
		background.MakeRect().Stretch();
		var image = background.Add<RawImage>();
		(image.Texture, image.Colour, image.RaycastTarget) = (texture, Bg.Colour, false);
		background.Index = 0;
	}

	public void Close()
	{
		Tween.KillAll(Node);
		Node.Active = false;
	}
}
