using Engine;

namespace ZT4.Client;

/// <summary>The login calendar among the events: to look at only.</summary>
public sealed class Win_DailyLoginInActivity : ViewComponetBase
{
	readonly DailyLoginDetailPanel panel = new();

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		panel.Init(Node);
		this.SetText("DateText", TextManager.Instance["TXT_00514"]);
		this.SetText("TimeText", Win_DailyLogin.TimeToNextDay());
		if (Node.FindChildRecursive("Grid") is { } grid)
			Win_DailyLogin.ShowDays(grid, panel);
	}

	public override void OnClose()
	{
		base.OnClose();
		panel.Clean();
	}
}
