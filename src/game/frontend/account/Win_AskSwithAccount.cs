namespace ZT4.Client;

/// <summary>Asks the player whether to keep their current account or switch to their other one.</summary>
public sealed class Win_AskSwithAccount : UIWindowBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetText("AccountInfoText", TextManager.Instance.Fill(Texts.AccountPlayerAndLevel, paras.Get<uint>(1), paras.Get<int>(2)));
		this.SetButton("KeepButton", null, CloseWindow);
	}
}
