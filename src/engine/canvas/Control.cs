namespace Engine;

/// <summary>Base class for interactive widgets. They have a hover highlight and can be disabled.</summary>
public abstract class Control : Component, INeedRect, IPointerHover
{
	/// <summary>The highlight that is drawn over the widget while the mouse is over it.</summary>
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

	/// <summary>The sprite for the widget's current state, or null to show the image's normal sprite.</summary>
	protected virtual Sprite? StateSprite => null;

	/// <summary>Whether the widget is highlighted when the mouse is over it.</summary>
	protected virtual bool ShowsHover => true;

	/// <summary>
	/// Updates the widget's appearance after a change of state. Templates are skipped, because their clones would start with the wrong
	/// appearance.
	/// </summary>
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

	/// <summary>Updates other parts that show the widget's state, such as its label.</summary>
	protected virtual void ShowParts() { }

	/// <summary>Draws a disabled widget gray and transparent. Used by widgets without a sprite for that state.</summary>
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
