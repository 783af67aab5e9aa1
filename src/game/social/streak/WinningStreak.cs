using System.Globalization;
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>The winning streak in the hub. Informs the player about a broken streak, and lets them choose at each milestone.</summary>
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
		// Close the tutorial hint that may have led the player here.
		TutorialGuide.Close();
		if (Activities.winningStreakRecordMsg is { Lose: true, WinningStreakCnt: > 0 })
			ViewManager.Instance.OpenWindow(Win_StreakLost.Id);
		else
			ViewManager.Instance.OpenWindow(WindowID.Win_WinningStreak);
	}

	/// <summary>
	/// Called after all other news. At a milestone, lets the player choose. Shows a broken streak once if it had reached a milestone.
	/// </summary>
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

	/// <summary>Returns whether the player has reached a milestone since their last choice.</summary>
	public static bool CanChoose() => Activities.winningStreakRecordMsg is { Lose: false, Complete: false } record && ReachedMilestones(record.WinningStreakCnt) != ReachedMilestones(record.SelectProgress);

	/// <summary>
	/// Returns the state of the reward for a milestone. Only the latest one can be collected, and only until the player decides to
	/// continue.
	/// </summary>
	/// <param name="step">The index of the milestone, starting at 0</param>
	public static RewardStep.State StateOf(int step, int wins)
	{
		var reached = ReachedMilestones(wins);
		return step >= reached ? RewardStep.State.Pending
			: step == reached - 1 && ReachedMilestones(Activities.winningStreakRecordMsg.SelectProgress) != reached ? RewardStep.State.Ready : RewardStep.State.Left;
	}

	/// <summary>Lets the player choose before the next match, because a defeat would cost them the reward.</summary>
	/// <param name="onContinue">Called if the player continues the streak</param>
	/// <returns>False if there is nothing to choose</returns>
	public static bool AskBeforeMatch(Action onContinue)
	{
		// If a friend is waiting for the player, let them choose later.
		if (!DailyTaskManager.Instance.CanShowTask() || !Activities.enableWinningStreak || !CanChoose() || ChatManager.Instance.HasFriendInvitation)
			return false;
		// The question can wait: if the player loses before they have chosen, the server sends the reward by mail.
		if (DataCenter.Instance.WasInterrupted || PlayerLevelManager.Instance.Upgrade)
			return false;
		OfferChoice(onContinue);
		DataCenter.Instance.MarkInterrupted();
		return true;
	}

	static int ReachedMilestones(int wins) => Activities.winningStreakConfigMsg.CompleteCounts.Count(m => m <= wins);

	static void OfferChoice(Action? onContinue = null)
	{
		var (steps, record) = (Activities.winningStreakConfigMsg.CompleteCounts, Activities.winningStreakRecordMsg);
		ViewManager.Instance.OpenWindow(steps is [.., var last] && record.WinningStreakCnt >= last ? WindowID.win_streakResult
			// At the first milestone, show all milestones, so that the player learns how the streak works.
			: record.SelectProgress == 0 && Archive.GetTaskGuideStep() == 1 ? WindowID.Win_WinningStreak : WindowID.Win_StreakReward, [onContinue]);
	}

	/// <summary>Updates the number of wins after a match or a choice. A new number is animated.</summary>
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
