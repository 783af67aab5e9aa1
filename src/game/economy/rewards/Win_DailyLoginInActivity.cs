using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the login calendar on the event page. Players can't collect login rewards there.</summary>
public sealed class Win_DailyLoginInActivity : ViewComponetBase
{
	readonly DailyLoginDetailPanel detailPanel = new();

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		detailPanel.Init(Node);
		this.SetText("DateText", TextManager.Instance[Texts.ComeBackEveryDay]);
		ShowDays();
		Win_DailyLogin.ShowTime(Node);
		RegisterTimer(1, () => Win_DailyLogin.ShowTime(Node), isLooped: true);
	}

	void ShowDays()
	{
		if (Node.FindChildRecursive("Grid") is { } grid)
			Win_DailyLogin.ShowDays(grid, detailPanel);
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		// A new day has started.
		if (message is ShowLoginReward)
			ShowDays();
	}

	public override void OnClose()
	{
		base.OnClose();
		detailPanel.Clean();
	}
}
