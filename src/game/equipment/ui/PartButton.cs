/*
 * Keeps a group of buttons in step with the wardrobe's current part. Subclasses call Bind once
 * they know their group and part, and supply the image and the state of the red dot. SetSelected
 * stores the part in the wardrobe, then has the whole group redraw through Select.
 */
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Base class for the buttons that scroll the wardrobe's lists to one type of equipment or one part of the face.</summary>
public abstract class PartButton : Component
{
	static readonly Colour unselectedTint = new(0.5f, 0.5f, 0.5f);

	IEnumerable<PartButton> group = [];

	public Image? _image { get; set; }

	public Image? _redTipImage { get; set; }

	/// <summary>The frame that highlights the selected button.</summary>
	public Node? _iconFrame { get; set; }

	[NoCopy]
	public Part Part { get; private set; }

	protected static PlayerShowView? Wardrobe => PlayerShowView.Instance.Live();

	protected abstract string ImagePath { get; }

	protected abstract bool HasNew { get; }

	/// <summary>
	/// Part is set first, because subclasses may derive ImagePath and HasNew from it.
	/// </summary>
	protected void Bind(IEnumerable<PartButton> group, Part part, Action onClick)
	{
		(this.group, Part) = (group, part);
		if (_image != null)
			_image.Sprite = ResourceManager.Instance.Load<Sprite>(ImagePath);
		Get<Button>()?.SetClick(onClick);
		RedTip();
		Select((Part)(Wardrobe?.currentPart ?? -1));
	}

	public void SetSelected()
	{
		// Scrolling can report the same part repeatedly, so the group is redrawn only when the
		// part changes.
		if (Wardrobe is not { } wardrobe || wardrobe.currentPart == (int)Part)
			return;
		wardrobe.currentPart = (int)Part;
		foreach (var button in group)
			button.Select(Part);
	}

	public void Select(Part selected)
	{
		if (_iconFrame != null)
			_iconFrame.Active = selected == Part;
		if (_image != null)
			_image.Colour = selected == Part ? Colour.White : unselectedTint;
	}

	public void RedTip()
	{
		if (_redTipImage != null)
			_redTipImage.Node.Active = HasNew;
	}

	protected override void OnEnabled() => RedTip();
}
