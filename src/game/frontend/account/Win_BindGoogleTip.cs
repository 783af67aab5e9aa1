namespace ZT4.Client;

/// <summary>Recommends linking the account to another service.</summary>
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
