namespace ZT4.Client;

/// <summary>Advises the player to bind his account, and leads there.</summary>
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
