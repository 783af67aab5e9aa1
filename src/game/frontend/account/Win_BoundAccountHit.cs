namespace ZT4.Client;

/// <summary>Tells the player whether their account was linked to an external service.</summary>
public sealed class Win_BoundAccountHit : UIWindowBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetText("HintText", paras.GetText(0));
		this.SetButton("OKButton", null, CloseWindow);
	}
}
