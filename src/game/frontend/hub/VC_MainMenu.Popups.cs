using System.Collections;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// News after each return, one window after the other: each says when it closes, and the next may come.
partial class VC_MainMenu
{
	/// <summary>The league's daily reward is offered once in each run of the game.</summary>
	static bool firstEnterView = true;

	/// <summary>What is left of one run comes first in the next.</summary>
	readonly List<Action> popupActions = [];

	public void ShowPopWindow() => CheckToShowPopups();

	void CheckToShowPopups()
	{
		if (isGuiding)
			return;
		if (GradingSystemManager.Instance.canOpen)
			popupActions.Add(() => OpenStep(WindowID.Win_Grading));
		popupActions.AddRange([TryShowWeeklyLeagueRewardWindow, TryShowDailyLeagueReward, TryShowDailyLoginReward, TryShowNewJerseyWindow,
			TryShowActivityWindow, TryShowNumberExpiredTip, TryShowIapPack, TryShowWinningStreak]);
		ShowNextPopupWindow();
	}

	void ShowNextPopupWindow()
	{
		if (Node.Gone || popupActions.Count == 0)
			return;
		var step = popupActions[0];
		popupActions.RemoveAt(0);
		step();
	}

	/// <summary>Its last value tells the window how to go on. A window that is not there yet is passed over.</summary>
	void OpenStep(string windowId, params object?[] paras)
	{
		if (Assets.Exists("UIPrefab/Window/" + windowId))
			ViewManager.Instance.OpenWindow(windowId, false, [.. paras, (Action)ShowNextPopupWindow]);
		else
			ShowNextPopupWindow();
	}

	void TryShowWeeklyLeagueRewardWindow()
	{
		if (!DataCenter.Instance.isRecieveLeagueSettled || isGuiding)
		{
			ShowNextPopupWindow();
			return;
		}
		DataCenter.Instance.isRecieveLeagueSettled = false;
		OpenStep(WindowID.Win_WeekLeagueResultView1);
	}

	void TryShowDailyLeagueReward()
	{
		if (!firstEnterView || !DataCenter.Instance.LeagueRewardMax())
		{
			ShowNextPopupWindow();
			return;
		}
		firstEnterView = false;
		OpenStep(WindowID.Win_LeagueReward);
	}

	void TryShowDailyLoginReward()
	{
		if (DataCenter.Instance.UnlockedMaxStaNum < 2)
			ShowNextPopupWindow();
		else
			StartRoutine(DelayShowDailyLoginRewardWindow(0.1f));
	}

	IEnumerator DelayShowDailyLoginRewardWindow(float time)
	{
		yield return Wait.Seconds(time);
		if (DataCenter.Instance.isShowLoginReward && !isGuiding)
			OpenStep(WindowID.Win_DailyLogin);
		else
			ShowNextPopupWindow();
	}

	void TryShowNewJerseyWindow()
	{
		if (EquipManager.Instance.NewUnlockedJerseyForShow is { } jerseys)
			OpenStep(WindowID.Win_GetNewJersey, [jerseys]);
		else
			ShowNextPopupWindow();
	}

	void TryShowActivityWindow()
	{
		var packs = DataCenter.Instance.UnlockedMaxStaNum > 1 ? StoreManager.Instance.GetActivityPacks() : [];
		if (packs.Count == 0 || !backFromPveMode && !CountsOffer())
			ShowNextPopupWindow();
		else
			StartRoutine(OpenActivityDLg(CoordinateSysExt.RandomGet(packs)!));
	}

	// At most five a day, after the 3rd, 11th, 21st, 31st and 41st match.
	static bool CountsOffer()
	{
		ReadOnlySpan<int> matches = [3, 11, 21, 31, 41];
		var shown = Archive.GetActivityPackShowCount();
		if (shown >= matches.Length || Archive.GetMatchCountToday() < matches[shown])
			return false;
		Archive.IncreaseActivityPackShowCount();
		return true;
	}

	IEnumerator OpenActivityDLg(string pack)
	{
		yield return null;
		if (GetActivityWindowId(pack) is { Length: > 0 } window)
			OpenStep(window, pack);
		else
			ShowNextPopupWindow();
	}

	static string GetActivityWindowId(string name) => name switch
	{
		"hat pack" => WindowID.Win_ActivityDLG,
		"knight pack" => WindowID.Win_KnightPack,
		_ => "",
	};

	void TryShowNumberExpiredTip()
	{
		if (!EquipManager.Instance.numberExpired)
		{
			ShowNextPopupWindow();
			return;
		}
		EquipManager.Instance.numberExpired = false;
		ViewManager.Instance.OpenWindow(WindowID.Win_Tip, false, (string)TextManager.Instance["TXT_Special number_Expired"], "", true, (Action)(() => Go(ViewID.PlayerShowView, 2)));
	}

	void TryShowIapPack()
	{
		if (IapPackManager.Instance.HasNewPack(out var type))
			OpenStep(WindowID.Win_IapPack, type);
		else
			ShowNextPopupWindow();
	}

	void TryShowWinningStreak()
	{
		if (DailyTaskManager.Instance.CanShowTask() && ActivityManager.Instance.enableWinningStreak)
			Node.GetBelow<WinningStreak>()?.ShowWinningStreak();
	}

	void TryShowStadiumUpgradeWindow() => OpenStep(WindowID.Win_StadiumUpdate);

	IEnumerator ShowWeekResult()
	{
		yield return Wait.Until(() => ViewManager.Instance.windowsCount == 0);
		// The chain may have shown it meanwhile.
		if (!DataCenter.Instance.isRecieveLeagueSettled)
			yield break;
		DataCenter.Instance.isRecieveLeagueSettled = false;
		if (Assets.Exists("UIPrefab/Window/" + WindowID.Win_WeekLeagueResultView1))
			ViewManager.Instance.OpenWindow(WindowID.Win_WeekLeagueResultView1);
	}
}
