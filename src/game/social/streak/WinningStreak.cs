using System.Globalization;
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>The hub's sign of matches won in a row. It tells of a broken streak and offers the choice at each milestone.</summary>
public sealed class WinningStreak : Component
{
	const string LossShownKey = "interruptPannel";

	static ActivityManager Activities => ActivityManager.Instance;

	protected override void OnEnabled() => Refresh();

	void Refresh()
	{
		var record = Activities.winningStreakRecordMsg;
		this.Write("streakText", record.WinningStreakCnt.ToString(CultureInfo.InvariantCulture));
		if (Node.Get<Image>("Flame") is { } flame)
			flame.Gray = record.Lose || record.WinningStreakCnt == 0 ? 1 : 0;
		if (!record.Lose)
			Stored.Set(LossShownKey, 0);
		Node.Get<Button>("CurrentButton")?.SetClick(Open);
		Node.GetBelow<StreakStrip>()?.Show();
	}

	static void Open()
	{
		// A hint may have led here.
		TutorialGuide.Close();
		if (Activities.winningStreakRecordMsg is { Lose: true, WinningStreakCnt: > 0 })
			ViewManager.Instance.OpenWindow(Win_StreakLost.Id);
		else
			ViewManager.Instance.OpenWindow(WindowID.Win_WinningStreak);
	}

	/// <summary>Comes after the other news: a broken streak that was worth something is told of once, a milestone until the player has chosen.</summary>
	public void ShowWinningStreak()
	{
		if (CanChoose())
			OfferChoice();
		else if (Activities.winningStreakRecordMsg is { Lose: true, Complete: false } lost && ReachedMilestones(lost.WinningStreakCnt) > 0 && Stored.GetInt(LossShownKey) == 0)
		{
			Stored.Set(LossShownKey, 1);
			EventLog.LogEvent("menu_winstreak_recover");
			ViewManager.Instance.OpenWindow(Win_StreakLost.Id);
		}
	}

	/// <summary>A milestone was reached since the last choice.</summary>
	public static bool CanChoose() => Activities.winningStreakRecordMsg is { Lose: false, Complete: false } record && ReachedMilestones(record.WinningStreakCnt) != ReachedMilestones(record.SelectProgress);

	/// <summary>Only the last milestone pays, and only until he has gone on: what lies behind it was left there.</summary>
	/// <param name="step">counted from 0</param>
	public static RewardStep.State StateOf(int step, int wins)
	{
		var reached = ReachedMilestones(wins);
		return step >= reached ? RewardStep.State.Ahead
			: step == reached - 1 && ReachedMilestones(Activities.winningStreakRecordMsg.SelectProgress) != reached ? RewardStep.State.Ready : RewardStep.State.Left;
	}

	/// <summary>He is about to play on, and a defeat would take the reward that he has not been asked about.</summary>
	/// <param name="goOn">what follows once he has chosen to go on</param>
	/// <returns>False when there is nothing to ask.</returns>
	public static bool AskBeforeMatch(Action goOn)
	{
		// Whom somebody calls is asked later: his reward is safe until then.
		if (!DailyTaskManager.Instance.CanShowTask() || !Activities.enableWinningStreak || !CanChoose() || ChatManager.Instance.HasFriendInvitation)
			return false;
		OfferChoice(goOn);
		return true;
	}

	static int ReachedMilestones(int wins) => Activities.winningStreakConfigMsg.CompleteCounts.Count(m => m <= wins);

	static void OfferChoice(Action? goOn = null)
	{
		var (steps, record) = (Activities.winningStreakConfigMsg.CompleteCounts, Activities.winningStreakRecordMsg);
		ViewManager.Instance.OpenWindow(steps is [.., var last] && record.WinningStreakCnt >= last ? WindowID.win_streakResult
			// The first milestone is a lesson: it shows the whole way.
			: record.SelectProgress == 0 && Archive.GetTaskGuideStep() == 1 ? WindowID.Win_WinningStreak : WindowID.Win_StreakReward, [goOn]);
	}

	/// <summary>After a match or a choice: the new count jumps into view.</summary>
	public void UpdateProgress()
	{
		Refresh();
		var count = StreakStrip.Count;
		if (count != Activities.LastWinninngStreakCount && Node.FindChildRecursive("streakText") is { } number)
		{
			number.LocalScale = new(2);
			Tween.Scale(number, Vector3.One, 0.5f).With(Ease.Spring);
		}
		Activities.LastWinninngStreakCount = count;
	}
}
