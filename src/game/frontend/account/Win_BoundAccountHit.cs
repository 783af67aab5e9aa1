namespace ZT4.Client;

/// <summary>Shows whether linking the account was successful.</summary>
public sealed class Win_BoundAccountHit : UIWindowBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetText("HintText", paras.GetText(0));
		this.SetButton("OKButton", null, CloseWindow);
	}
}
