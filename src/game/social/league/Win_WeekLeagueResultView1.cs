using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>The place in which the player ended the league's last period, and its reward. May take what comes after it.</summary>
public sealed class Win_WeekLeagueResultView1 : UIWindowBase
{
	const string Cell = "UIPrefab/CommodityItem";

	Action? next;

	public static void Open(Action closed) => ViewManager.Instance.OpenWindow(WindowID.Win_WeekLeagueResultView1, [closed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		next = paras.Get<Action>(0);
		this.SetButton("EnsureBtn", null, CloseWindow);
		var data = DataCenter.Instance;
		if (LeagueLevel.Of(data.Login.lastLeagueLv) is { } league)
		{
			this.SetText("LeagueLevelText", league.Name);
			GiftHelper.Show(Node, "LeagueImage", league.Icon);
		}
		this.SetText("RankValue", data.Login.lastRank.ToString(CultureInfo.InvariantCulture));
		foreach (var reward in data.Login.GetRewardId(data.Login.lastLeagueLv, data.Login.lastRank, QualificationZoneType.QZUp))
			Assets.Spawn(Cell, Node.Find("Rewards"))?.Get<CommodityItem>()?.SetCartasGiftInfo((int)reward.Id, reward.Count, reward.IdStr);
	}

	public override void OnClose()
	{
		base.OnClose();
		// Where the player plays now is still to be told.
		Archive.SetNeedShowLeagueImage(1);
		next?.Invoke();
	}
}
