using Engine;

namespace ZT4.Client;

/// <summary>A tab in the title bar of a page.</summary>
public sealed class VC_CommonTitleButton : Component
{
	/// <summary>Initialises the tab, and returns its badge.</summary>
	public Node? SetParams(Action clickAction, Sprite? icon, string name, ToggleGroup? myGroup)
	{
		var (toggle, picture, mark) = (Get<Toggle>()!, Node.Get<Image>("Icon")!, Node.FindChildRecursive("RedTip"));
		if (mark != null)
			mark.Active = false;
		toggle.Join(myGroup);
		toggle.Changed += on =>
		{
			picture.Node.Active = on;
			if (on)
				clickAction();
		};
		picture.Sprite = icon;
		this.SetText("ButtonName", name);
		return mark;
	}
}
