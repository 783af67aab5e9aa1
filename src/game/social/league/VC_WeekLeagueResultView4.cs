using System.Collections;
using System.Globalization;
using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>All leagues, the highest on top: what each pays, the diamonds for reaching it, and where the player stands. After a settlement he moves there before his eyes.</summary>
public sealed class VC_WeekLeagueResultView4 : UIWindowBase
{
	const string Row = "UIPrefab/ViewComponet/LeagueItem";

	readonly Dictionary<int, Node> rows = [];

	static DataCenter Data => DataCenter.Instance;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("BackBtn", null, CloseWindow);
		var levels = LeagueLevel.All();
		for (var i = levels.Count - 1; i >= 0; i--)
			if (Assets.Spawn(Row, Node.Find("LeagueItemContent")) is { } row)
				Fill(rows[levels[i].Level] = row, levels[i], i > 0 ? levels[i - 1] : null);

		var (before, now) = (Math.Max(Data.lastLeagueLv, 1), Math.Max(Data.playerLeagueLevel, 1));
		var guide = Archive.GetLeagueGuideStep() == 2;
		var moves = !guide && Archive.GetNeedShowLeagueImage() == 2;
		WindowStartCourtine(Show(moves ? before : now, now, moves));
		if (guide)
		{
			Archive.SetLeagueIsGuideStep(3);
			RegisterTimer(1, static () => Lesson.Remark("TXT_00311"));
		}
	}

	void Fill(Node row, LeagueLevel league, LeagueLevel? below)
	{
		GiftHelper.Show(row, "LeagueIcon", league.Icon);
		GiftHelper.Write(row, "LeagueLevelName", league.Name);
		GiftHelper.Write(row, "LeagueBenefit", $"+{league.CoinsAnHour}/{(string)TextManager.Instance["TXT_00686"]}");
		row.Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(league.Level == Data.playerLeagueLevel ? "UI/kit/row-own" : league.Level % 2 == 0 ? "UI/kit/row-plain" : "UI/kit/row-alt");
		row.Find("PlayerIdentifier")!.Active = false;
		row.Find("PlayerIdentifier")!.GetBelow<RawImage>()!.Texture = HeadSculpture.Instance?.myHeadRt;

		var reached = league.Level <= Data.MaxLeagueLv;
		var taken = reached && Data.leagueLvRewardItems.Find(i => i.LeagueLv == league.Level) is null or { Getted: true };
		var (gem, collect) = (row.Find("Gem")!, row.Get<Button>("CollectButton")!);
		gem.Active = league.Gems > 0 && (taken || !reached);
		collect.Node.Active = league.Gems > 0 && reached && !taken;
		gem.Get<Image>("GemIcon")!.Gray = taken ? 1 : 0;
		GiftHelper.Write(gem, "GemNum", league.Gems.ToString(CultureInfo.InvariantCulture));
		GiftHelper.Write(collect.Node, "GemNum", $"+{league.Gems}");
		if (!reached)
			gem.Get<Button>()?.SetClick(static () => Tip(TextManager.Instance["TXT_League_UpgradeTip1"]));
		collect.SetClick(() => Collect(league));
		row.Get<Button>()!.SetClick(() => Choose(league, below));
	}

	static void Tip(string text) => ViewManager.Instance.OpenWindow(WindowID.Win_SystemTip, false, text, "2");

	static void Choose(LeagueLevel league, LeagueLevel? below)
	{
		if (league.Level == Data.playerLeagueLevel)
			ViewManager.Instance.SwitchView(ViewID.RankingView1);
		else if (below != null)
			Tip(string.Format(CultureInfo.InvariantCulture, TextManager.Instance["TXT_League_UpgradeTip2"], below.Name, league.Name));
	}

	static void Collect(LeagueLevel league)
	{
		Game.Instance.SendExternalMsg(new GetLeagueLvReward { LeagueLv = (uint)league.Level });
		RewardFlight.Tell([new(ECSIndexHelper.Instance.GetDiamondGlobalId(), league.Gems, ECSIndexes.Types.IndexType.Diamond)], closeOther: true);
		SdkLogManager.LogGetCoinsEvent("钻石", "联赛等级", league.Gems, 1);
	}

	IEnumerator Show(int level, int now, bool moves)
	{
		if (!rows.TryGetValue(level, out var row) || !rows.TryGetValue(now, out var goal))
			yield break;
		yield return null;
		var scroll = Node.Get<ScrollRect>("LeagueScrollView")!;
		ListView.Centre(scroll, row);
		var marker = row.Find("PlayerIdentifier")!;
		marker.Active = true;
		if (!moves)
			yield break;

		if (row != goal)
		{
			var end = goal.Find("PlayerIdentifier")!;
			yield return Wait.Seconds(1);
			// Above all rows on its way.
			marker.SetParent(scroll.Node);
			Tween.Scale(marker, new Vector3(1.2f), 0.25f);
			yield return Wait.Seconds(0.5f);
			Tween.MoveWorld(marker, end.Position, 1).With(Ease.InOut);
			yield return Wait.Seconds(1);
			marker.Destroy();
			end.Active = true;
		}
		Archive.SetNeedShowLeagueImage(0);
	}
}
