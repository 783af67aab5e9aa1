namespace ZT4.Client;

/// <summary>Recommends that the player links their account to an external service.</summary>
public sealed class Win_BindGoogleTip : UIWindowBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("alertBtn", null, () =>
		{
			ViewManager.Instance.OpenWindow(WindowID.Win_Bound);
			CloseWindow();
		});
	}
}
