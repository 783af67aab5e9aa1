namespace Engine;

/// <summary>Base class for interactive widgets, which can be disabled and are highlighted under the mouse.</summary>
public abstract class Control : Component, INeedRect, IPointerHover
{
	/// <summary>The highlight that is drawn on top of the widget while the mouse is over it.</summary>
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

	/// <summary>The sprite for the widget's current state, such as pressed or disabled. Null shows the normal sprite.</summary>
	protected virtual Sprite? StateSprite => null;

	/// <summary>Whether the widget is highlighted when the mouse is over it.</summary>
	protected virtual bool ShowsHover => true;

	/// <summary>
	/// Updates the widget's appearance when it's pressed, enabled or disabled. Does nothing until the widget is part of the scene.
	/// </summary>
	protected void ShowState()
	{
		if (!Created || Gone)
			return;
		if (Get<Image>() is { } image)
			image.StateSprite = StateSprite;
		if (LightSprite != null)
			HoverLight.Show(Node, LightSprite, Hovered && Interactable && ShowsHover, immediately: !Interactable || !ShowsHover);
		ShowParts();
	}

	/// <summary>Updates the parts of the widget that depend on its state, such as the colour of its label.</summary>
	protected virtual void ShowParts() { }

	/// <summary>Makes a disabled widget gray and transparent. Used by widgets that have no sprite for the disabled state.</summary>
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
