namespace ZT4.Client;

/// <summary>The window that explains the rules of the leagues.</summary>
public sealed class LeagueInstructionWindow : UIWindowBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("Button", null, CloseWindow);
		this.WriteRules(((string)TextManager.Instance[Texts.LeagueRules]).Split('\n'));
	}
}
