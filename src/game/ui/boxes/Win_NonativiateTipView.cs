namespace ZT4.Client;

/// <summary>Tells the player that a feature isn't available yet.</summary>
public sealed class Win_NonativiateTipView : UIWindowBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetText("Tip", TextManager.Instance[Texts.NotAvailableYet]);
		this.SetButton("ConfirmBtn", TextManager.Instance[Texts.Confirm], CloseWindow);
		this.SetButton("CloseButton", null, CloseWindow);
	}
}
