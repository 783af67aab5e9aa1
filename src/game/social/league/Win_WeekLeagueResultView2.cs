using Engine;

namespace ZT4.Client;

/// <summary>The league in which the player goes on after a settlement, and what it pays. May take what comes after it.</summary>
public sealed class Win_WeekLeagueResultView2 : UIWindowBase
{
	/// <summary>Seconds in which a second press on the last window's key does not close this one.</summary>
	const float Hold = 0.5f;

	Action? next;

	static DataCenter Data => DataCenter.Instance;

	public static void Open(Action closed) => ViewManager.Instance.OpenWindow(WindowID.Win_WeekLeagueResultView2, [closed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		next = paras.Get<Action>(0);
		var change = Data.Login.currentLeagueLv.CompareTo(Data.Login.lastLeagueLv);
		Node.Find("ShineImage")!.Active = change > 0;
		var result = Node.Get<Text>("ResultText")!;
		result.Value = TextManager.Instance[change > 0 ? "TXT_00306" : change == 0 ? "TXT_00307" : "TXT_00308"];
		if (change <= 0)
			result.Finish = TextFinish.Silver;
		if (LeagueLevel.Of(Data.Login.currentLeagueLv) is { } league)
		{
			GiftHelper.Show(Node, "LeagueImg", league.Icon);
			this.SetText("LeagueLevelText", $"{(string)TextManager.Instance["TXT_00309"]} {league.Name}");
			this.SetText("CoinText", $"+{league.CoinsAnHour}/{(string)TextManager.Instance["TXT_00686"]}");
		}
		this.SetButton("ConfirmButton", null, CloseWindow);
		var confirm = Node.Get<Button>("ConfirmButton")!;
		confirm.Interactable = false;
		RegisterTimer(Hold, () => confirm.Interactable = true);
	}

	public override void OnClose()
	{
		base.OnClose();
		// Who has moved still sees his way on the ladder.
		if (Data.Login.currentLeagueLv == Data.Login.lastLeagueLv)
			Archive.SetNeedShowLeagueImage(0);
		next?.Invoke();
	}
}
