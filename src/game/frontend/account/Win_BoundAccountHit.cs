namespace ZT4.Client;

/// <summary>Tells how a binding went.</summary>
public sealed class Win_BoundAccountHit : UIWindowBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetText("HintText", paras.GetText(0));
		this.SetButton("OKButton", null, CloseWindow);
	}
}
