namespace ZT4.Client;

/// <summary>Explains the five attributes.</summary>
public sealed class EquipAttributeTipWindow : UIWindowBase
{
	public override Action? ClickAction => CloseWindow;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetText("AttrTipText", TextManager.Instance["TXT_00280"]);
		Node.GetBelow<Engine.Button>()?.SetClick(CloseWindow);
	}
}
