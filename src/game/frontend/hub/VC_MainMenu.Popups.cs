using System.Collections;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// News after each return to the hub, one window after the other.
partial class VC_MainMenu
{
	/// <summary>Seconds in which a window zooms away, and the next one that it leads to may open.</summary>
	const float Pause = 0.4f;

	/// <summary>What may be told, in its order. Each step opens its window, or does nothing.</summary>
	Action[] News =>
	[
		TryShowGrading,
		TryShowWeeklyLeagueRewardWindow,
		TellNewLeague,
		TellWayToNewLeague,
		TellClubFarewell,
		TellClubResult,
		TryShowDailyLeagueReward,
		TryShowDailyLoginReward,
		TryShowNewJerseyWindow,
		TryShowActivityWindow,
		TryShowNumberExpiredTip,
		TryShowIapPack,
		TryShowRandomAds,
		TryShowWinningStreak,
	];

	readonly List<Action> popupActions = [];
	bool newsBegun;
	Routine? telling;

	public void ShowPopWindow() => CheckToShowPopups();

	void CheckToShowPopups()
	{
		LeadOn();
		if (isGuiding || Game.Instance.IsBeginner)
			return;
		newsBegun = true;
		popupActions.AddRange(News.Except(popupActions).ToArray());
		ShowNextPopupWindow();
	}

	/// <summary>Tells at the next quiet moment what has only just happened.</summary>
	void Tell(Action step)
	{
		if (!popupActions.Contains(step))
			popupActions.Add(step);
		if (newsBegun)
			ShowNextPopupWindow();
	}

	void ShowNextPopupWindow()
	{
		if (!Node.Gone && telling is null or { Done: true })
			telling = StartRoutine(TellNews());
	}

	/// <summary>Ends with the hub. What a guide interrupts waits for the next return.</summary>
	IEnumerator TellNews()
	{
		while (popupActions.Count > 0 && !isGuiding)
		{
			if (ViewManager.Instance.windowsCount > 0)
			{
				yield return Wait.Until(static () => ViewManager.Instance.windowsCount == 0);
				yield return Wait.Seconds(Pause);
				continue;
			}
			var step = popupActions[0];
			popupActions.RemoveAt(0);
			step();
		}
	}

	/// <summary>A window that is not there yet is passed over.</summary>
	void OpenStep(string windowId, params object?[] paras)
	{
		if (Assets.Exists("UIPrefab/Window/" + windowId))
			ViewManager.Instance.OpenWindow(windowId, false, [.. paras, (Action)ShowNextPopupWindow]);
	}

	void TryShowGrading()
	{
		if (GradingSystemManager.Instance.canOpen && Partners.Instance.Page("rating") != null)
			OpenStep(WindowID.Win_Grading);
	}

	void TryShowDailyLeagueReward()
	{
		if (DataCenter.Instance.LeagueBonusOffered || !DataCenter.Instance.LeagueRewardMax())
			return;
		DataCenter.Instance.LeagueBonusOffered = true;
		OpenStep(WindowID.Win_LeagueReward);
	}

	void TryShowDailyLoginReward()
	{
		if (DataCenter.Instance is { UnlockedMaxStaNum: >= 2, isShowLoginReward: true })
			OpenStep(WindowID.Win_DailyLogin);
	}

	void TryShowNewJerseyWindow()
	{
		if (EquipManager.Instance.NewUnlockedJerseyForShow is { } jerseys)
			OpenStep(WindowID.Win_GetNewJersey, [jerseys]);
	}

	void TryShowActivityWindow()
	{
		var packs = DataCenter.Instance.UnlockedMaxStaNum > 1 ? StoreManager.Instance.GetActivityPacks() : [];
		if (packs.Count == 0 || !backFromPveMode && !CountsOffer())
			return;
		var pack = CoordinateSysExt.RandomGet(packs)!;
		if (GetActivityWindowId(pack) is { Length: > 0 } window)
			OpenStep(window, pack);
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

	static string GetActivityWindowId(string name) => name switch
	{
		"hat pack" => WindowID.Win_ActivityDLG,
		"knight pack" => WindowID.Win_KnightPack,
		_ => "",
	};

	void TryShowNumberExpiredTip()
	{
		if (!EquipManager.Instance.numberExpired)
			return;
		EquipManager.Instance.numberExpired = false;
		ViewManager.Instance.OpenWindow(WindowID.Win_Tip, false, (string)TextManager.Instance["TXT_Special number_Expired"], "", true, (Action)(() => Go(ViewID.PlayerShowView, 2)));
	}

	void TryShowIapPack()
	{
		if (IapPackManager.Instance.HasNewPack(out var type))
			OpenStep(WindowID.Win_IapPack, type);
	}

	void TryShowWinningStreak()
	{
		if (DailyTaskManager.Instance.CanShowTask() && ActivityManager.Instance.enableWinningStreak)
			Node.GetBelow<WinningStreak>()?.ShowWinningStreak();
	}

	void TryShowStadiumUpgradeWindow() => OpenStep(WindowID.Win_StadiumUpdate);
}
