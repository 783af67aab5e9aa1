using Engine;

namespace ZT4.Client;

/// <summary>A tab in the title bar of a page.</summary>
public sealed class VC_CommonTitleButton : Component
{
	/// <summary>Initialises the tab, and returns its badge.</summary>
	public Node? SetParams(Action clickAction, Sprite? icon, string name, ToggleGroup? myGroup)
	{
		var (toggle, iconImage, badge) = (Get<Toggle>()!, Node.Get<Image>("Icon")!, Node.FindChildRecursive("RedTip"));
		if (badge != null)
			badge.Active = false;
		toggle.Join(myGroup);
		toggle.Changed += on =>
		{
			iconImage.Node.Active = on;
			if (on)
				clickAction();
		};
		iconImage.Sprite = icon;
		this.SetText("ButtonName", name);
		return badge;
	}
}
