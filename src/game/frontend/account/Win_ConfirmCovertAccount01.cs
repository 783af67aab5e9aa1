namespace ZT4.Client;

/// <summary>Asks the player whether to link their guest account to an external service.</summary>
public sealed class Win_ConfirmCovertAccount01 : UIWindowBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("CancleButton", null, CloseWindow);
		this.SetButton("OKButton", null, () =>
		{
			if (paras.Get<BindType>(0) == BindType.faceBook)
				CloseWindow();
		});
	}
}
