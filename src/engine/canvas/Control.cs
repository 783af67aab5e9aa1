namespace Engine;

/// <summary>A widget that the player works with. It lights up under the mouse and can be put out of use.</summary>
public abstract class Control : Component, INeedRect, IPointerHover
{
	/// <summary>Lies over its picture while the mouse does.</summary>
	public Sprite? LightSprite { get; set; }

	public bool Interactable
	{
		get;
		set
		{
			if (field == value)
				return;
			field = value;
			ShowState();
		}
	} = true;

	public bool Hovered { get; private set; }

	/// <summary>The picture that shows its state in place of the image's own; null for that one.</summary>
	protected virtual Sprite? StateSprite => null;

	/// <summary>Whether the mouse lights it up as it is now.</summary>
	protected virtual bool ShowsHover => true;

	/// <summary>Brings its looks in line with its state. Templates keep their plain looks, or every copy would begin with another's state.</summary>
	protected void ShowState()
	{
		if (!Created || Gone)
			return;
		if (Get<Image>() is { } image)
			image.StateSprite = StateSprite;
		if (LightSprite != null)
			HoverLight.Show(Node, LightSprite, Hovered && Interactable && ShowsHover, atOnce: !Interactable || !ShowsHover);
		ShowParts();
	}

	/// <summary>What else shows its state.</summary>
	protected virtual void ShowParts() { }

	/// <summary>For those that have no picture of their own for being out of use.</summary>
	protected void Dim(CanvasPainter painter)
	{
		if (Interactable)
			return;
		painter.Gray = 1;
		painter.Fade(0.55f);
	}

	public virtual void PointerHover(bool over)
	{
		Hovered = over;
		ShowState();
	}

	protected internal override void OnCreated() => ShowState();

	protected internal override void OnDisabled() => PointerHover(false);
}
