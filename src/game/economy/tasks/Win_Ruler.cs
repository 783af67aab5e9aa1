namespace ZT4.Client;

/// <summary>The rules of the wheel that experience turns.</summary>
public sealed class Win_Ruler : UIWindowBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetText("TipText", TextManager.Instance["TXT_00946"]);
		this.SetButton("CloseButton", null, CloseWindow);
	}
}
