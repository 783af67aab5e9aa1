using Engine;

namespace ZT4.Client;

/// <summary>A button that shows or hides the sliders for the player's attributes.</summary>
public sealed class GW_ShowAttributes : WidgetBase
{
	const string OpenLabel = "Attributes", CloseLabel = "Close";

	Node bg = null!;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		bg = Node.FindChildRecursive("bg")!;
		this.SetButton("Open", null, OnClick);
		Show(false);
	}

	void Show(bool show)
	{
		bg.Active = show;
		this.ReplaceText("OpenText", show ? CloseLabel : OpenLabel);
	}

	void OnClick()
	{
		Show(!bg.Active);
		if (!bg.Active)
			Node.GetAbove<GW_ParasArea>()?.Refresh();
	}
}
