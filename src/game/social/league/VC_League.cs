using System.Collections;
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The page with the table of the player's league and the remaining time of the season.</summary>
public sealed class VC_League : ViewComponetBase
{
	const string RowTemplate = "UIPrefab/ViewComponet/LeaguePlayerItem",
		PromotionZoneTemplate = "UIPrefab/ViewComponet/QualificationZoneUp",
		RelegationZoneTemplate = "UIPrefab/ViewComponet/QualificationZoneDown";

	/// <summary>The length of the animation that moves the player's row to its new place in the table, in seconds.</summary>
	const float MoveTime = 1.4f;

	readonly List<VC_LeaguePlayerItem> playerList = [];
	Node? list;

	/// <summary>Whether the client is still waiting for the table of the player's new league.</summary>
	bool awaitsTable;

	static DataCenter Data => DataCenter.Instance;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		list = Node.FindChildRecursive("LeaguePlayerContent");
		Node.Get<Button>("GroupBtn")?.SetClick(static () => ViewManager.Instance.OpenWindow(WindowID.WeekLeagueResultView4));
		Node.Get<Button>("LeagueRewardButton")?.SetClick(static () =>
		{
			EventLog.LogEvent("leaguebonus_click");
			Win_LeagueReward.Open();
		});
		ShowRewardDot();
		ShowTimeAndBonus();
		RegisterTimer(1, ShowTimeAndBonus, isLooped: true);
		ViewStartCourtine(Show());
	}

	void ShowRewardDot() =>
		Node.FindChildRecursive("RedTip")!.Active = Data.Login.leagueLvRewardItems.Exists(static i =>
			i is { Getted: false, LeagueLv: > 1 } && i.LeagueLv <= Data.Login.MaxLeagueLv);

	void ShowTimeAndBonus()
	{
		this.ReplaceText("RemainTime", LeagueClock.TimeLeftText());
		var tabs = Node.Parent?.FindChildRecursive("Tab Pages")?.Get<TabPageController>();
		tabs?.GetTabButtonWithIndex(0)?.SetTimerText(TimeHelper.CountDown((long)LeagueClock.TimeLeft().TotalSeconds));
		this.ReplaceText("BonusCoins", GetValueHelper.Instance.GetValue(LeagueBonus.Coins));
		if (Node.Get<Image>("BonusFill") is { } fill)
			fill.FillAmount = LeagueBonus.Progress;
		Node.FindChildRecursive("RedTip_LeagueReward")!.Active = LeagueBonus.IsFull;
		// The button always opens the window with the league bonus. Its label says whether the player can already collect the bonus.
		if (Node.Get<Button>("LeagueRewardButton")?.Label is { } label)
			label.Value = TextManager.Instance[LeagueBonus.CanCollect ? Texts.Claim : "TXT_Go_View_Jersey"];
	}

	IEnumerator Show()
	{
		yield return Wait.Until(static () => Data.Login.playerLeagueLevel != 0 && Data.Login.leagueGroupDataList.Count > 0);
		if (LeagueLevel.Of(Data.Login.currentLeagueLv) is { } league)
		{
			this.ReplaceText("LeagueNameText", league.Name);
			GiftHelper.Show(Node, "LeagueIcon", league.Icon);
		}
		var (oldPlace, newPlace) = (Data.Login.LastPlayerRank, Data.Login.CurrentPlayerRank);
		// Show the old league table first, so that the change of the player's place can be animated.
		var moved = oldPlace != newPlace && oldPlace > 0 && newPlace > 0
			&& Data.Login.lastResultDataList.Count >= Math.Max(oldPlace, newPlace);
		Fill(moved ? Data.Login.lastResultDataList : Data.Login.leagueGroupDataList);
		yield return null;
		yield return null;
		ScrollTo(moved ? oldPlace : newPlace);

		if (Archive.GetLeagueGuideStep() == 1)
			Win_FirstEnterLeague.Open(isFirstVisit: true);
		else if (Archive.GetNeedShowLeagueImage() == 1)
			Win_FirstEnterLeague.Open(isFirstVisit: false);
		if (!moved)
			yield break;
		yield return Wait.Until(static () => !ViewManager.Instance.IsWindowOpen(WindowID.Win_FirstEnterLeague));
		yield return Move(oldPlace, newPlace);
	}

	void Fill(IReadOnlyList<LeagueSameOfGroupPlayerData> players)
	{
		list!.DestroyChildren();
		playerList.Clear();
		var (promotedCount, relegatedCount) = ZoneSizes(players.Count);
		for (var i = 0; i < players.Count; i++)
		{
			if (i == promotedCount && promotedCount > 0)
				Assets.Spawn(PromotionZoneTemplate, list);
			else if (i == players.Count - relegatedCount && relegatedCount > 0)
				Assets.Spawn(RelegationZoneTemplate, list);
			if (Assets.Spawn(RowTemplate, list)?.Get<VC_LeaguePlayerItem>() is not { } row)
				continue;
			row.SetPlayerInfo(players[i]);
			playerList.Add(row);
		}
		if (promotedCount > 0 && promotedCount >= players.Count)
			Assets.Spawn(PromotionZoneTemplate, list);
	}

	/// <summary>Returns how many players of a league group are promoted and relegated, rounded in the same way as on the server.</summary>
	internal static (int Promoted, int Relegated) ZoneSizes(int players) =>
		LeagueLevel.Of(Data.Login.playerLeagueLevel) is { } league
			? ((int)MathF.Floor(league.PromotedShare * players), (int)MathF.Floor(league.RelegatedShare * players))
			: default;

	/// <summary>Animates how the player moves to their new place in the league table.</summary>
	IEnumerator Move(int oldPlace, int newPlace)
	{
		var ownRow = playerList[oldPlace - 1];
		List<Node> otherRows = [.. playerList.Where(p => p != ownRow).Select(static p => p.Node)];
		yield return Wait.Seconds(0.6f);
		Tween.Scale(ownRow.Node, new Vector3(1.02f, 1.08f, 1), 0.1f);
		var place = oldPlace;
		for (float time = 0; place != newPlace; time += Clock.Delta)
		{
			var next = (int)MathF.Round(float.Lerp(oldPlace, newPlace, Math.Min(1, time / MoveTime)));
			while (place != next)
			{
				place += Math.Sign(next - place);
				// Removing the player's row from its old position moves the rows below it up by one.
				ownRow.Node.Index = place <= otherRows.Count
					? otherRows[place - 1].Index - (ownRow.Node.Index < otherRows[place - 1].Index ? 1 : 0)
					: int.MaxValue;
				ownRow.ShowPlace(place);
			}
			ScrollTo(ownRow.Node);
			yield return null;
		}
		yield return Wait.Seconds(0.2f);
		Data.Login.MarkGroupSeen();
		Fill(Data.Login.leagueGroupDataList);
		yield return null;
		ScrollTo(newPlace);
	}

	void ScrollTo(int place)
	{
		if (place > 0 && place <= playerList.Count)
			ScrollTo(playerList[place - 1].Node);
	}

	void ScrollTo(Node row) => ListScrolling.Centre(Node.Get<ScrollRect>("LeagueScrollView")!, row);

	public override void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.OpGetLeagueLvReward:
				ShowRewardDot();
				break;
			case OPCODE_GAME.OpGetLeagueReward:
				ShowTimeAndBonus();
				break;
			case OPCODE_GAME.OpLeagueSettled:
				awaitsTable = true;
				break;
			case OPCODE_GAME.OpLeagueGroup when awaitsTable:
				awaitsTable = false;
				ViewStartCourtine(Show());
				break;
			case OPCODE_GAME.MsgGuidEnterRanking:
				RegisterTimer(1, () => Tutorial.Hint(Node.FindChildRecursive("GroupBtn")));
				break;
		}
	}

	/// <summary>Completes the tutorial step that leads to the league page.</summary>
	public override void OnClose()
	{
		base.OnClose();
		if (Archive.GetGuidLevel() is GuidLevel.SelectTourMatch or GuidLevel.ShowLeagueGroupGuid)
			Archive.SetGuidLevel(GuidLevel.FirsMatch);
	}
}
