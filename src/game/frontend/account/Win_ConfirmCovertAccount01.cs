namespace ZT4.Client;

/// <summary>Asks for confirmation before the account is converted to another type.</summary>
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
