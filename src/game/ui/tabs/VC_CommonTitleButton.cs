using Engine;

namespace ZT4.Client;

/// <summary>A sign of the title bar; its picture shows while it is chosen.</summary>
public sealed class VC_CommonTitleButton : Component
{
	/// <returns>a mark for something new, hidden at first</returns>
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
