using System.Globalization;
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Shows the player's winning streak in the hub.</summary>
public sealed class WinningStreak : Component
{
	const string LossShownKey = "interruptPannel";

	static ActivityManager Activities => ActivityManager.Instance;

	protected override void OnEnabled() => Refresh();

	void Refresh()
	{
		var record = Activities.winningStreakRecordMsg;
		this.ReplaceText("streakText", record.WinningStreakCnt.ToString(CultureInfo.InvariantCulture));
		if (Node.Get<Image>("Flame") is { } flame)
			flame.Gray = record.Lose || record.WinningStreakCnt == 0 ? 1 : 0;
		Node.Get<Button>("CurrentButton")?.SetClick(Open);
		Node.GetBelow<StreakStrip>()?.Show();
	}

	/// <summary>Stores whether the player has seen the offer to restore their lost winning streak, which is only made once.</summary>
	public static void SetOfferSeen(bool value) => SavedSettings.Set(LossShownKey, value ? 1 : 0);

	static void Open()
	{
		TutorialGuide.Close();
		if (Activities.winningStreakRecordMsg is { Lose: true, WinningStreakCnt: > 0 })
			ViewManager.Instance.OpenWindow(Win_StreakLost.Id);
		else
			ViewManager.Instance.OpenWindow(WindowID.Win_WinningStreak);
	}

	/// <summary>
	/// Opens a window if the player has reached a milestone of the winning streak, or lost a streak with at least one milestone.
	/// </summary>
	public void ShowWinningStreak()
	{
		if (HasRewardChoice())
			OfferRewardChoice();
		else if (CanRestore)
			OfferToRestore(null);
	}

	/// <summary>Whether to offer to restore a lost winning streak. This requires at least one milestone.</summary>
	static bool CanRestore => Activities.winningStreakRecordMsg is { Lose: true, Complete: false } lost
		&& ReachedMilestones(lost.WinningStreakCnt) > 0 && SavedSettings.GetInt(LossShownKey) == 0;

	static void OfferToRestore(Action? onContinue)
	{
		EventLog.LogEvent("menu_winstreak_recover");
		ViewManager.Instance.OpenWindow(Win_StreakLost.Id, [onContinue]);
	}

	/// <summary>Returns whether the player must choose between taking the reward and continuing the winning streak.</summary>
	public static bool HasRewardChoice() => Activities.winningStreakRecordMsg is { Lose: false, Complete: false } record
		&& ReachedMilestones(record.WinningStreakCnt) != ReachedMilestones(record.SelectProgress);

	/// <summary>
	/// Returns the state of the reward for a winning-streak milestone: not reached, ready to collect, or given up to continue the streak.
	/// </summary>
	/// <param name="step">The index of the milestone, starting at 0</param>
	public static RewardStep.State StateOf(int step, int wins)
	{
		var reached = ReachedMilestones(wins);
		return step >= reached ? RewardStep.State.Pending
			: step == reached - 1 && ReachedMilestones(Activities.winningStreakRecordMsg.SelectProgress) != reached ? RewardStep.State.Ready
			: RewardStep.State.Declined;
	}

	/// <summary>
	/// Before a match, asks the player whether to take the reward for their winning streak or to risk it. After a defeat, the reward would
	/// be lost. In the hub, also makes the offer to restore a lost winning streak, because the match ends it.
	/// </summary>
	/// <param name="onContinue">Called when the match can start. Not called if the player takes the reward</param>
	/// <returns>Whether the player is being asked. If not, the match can start immediately</returns>
	public static bool AskBeforeMatch(Action onContinue)
	{
		// If a friend is waiting for a match, ask the player about the winning-streak reward later.
		if (!DailyTaskManager.Instance.CanShowTask() || !Activities.enableWinningStreak || ChatManager.Instance.HasFriendInvitation)
			return false;
		if (CanRestore && ViewManager.Instance.CurrentViewID == ViewID.MainView)
		{
			OfferToRestore(onContinue);
			DataCenter.Instance.MarkInterrupted();
			return true;
		}
		// If another window has already interrupted the player since their last match, don't ask them about the winning-streak reward too.
		if (!HasRewardChoice() || DataCenter.Instance.WasInterrupted || PlayerLevelManager.Instance.Upgrade)
			return false;
		OfferRewardChoice(onContinue);
		DataCenter.Instance.MarkInterrupted();
		return true;
	}

	static int ReachedMilestones(int wins) => Activities.winningStreakConfigMsg.CompleteCounts.Count(m => m <= wins);

	static void OfferRewardChoice(Action? onContinue = null)
	{
		var (steps, record) = (Activities.winningStreakConfigMsg.CompleteCounts, Activities.winningStreakRecordMsg);
		ViewManager.Instance.OpenWindow(steps is [.., var last] && record.WinningStreakCnt >= last ? WindowID.win_streakResult
			// At the first milestone, open the window with all milestones, so that the player learns how the winning streak works.
			: record.SelectProgress == 0 && Archive.GetTaskGuideStep() == 1 ? WindowID.Win_WinningStreak : WindowID.Win_StreakReward, [onContinue]);
	}

	/// <summary>Updates the number of wins in the hub's winning-streak button.</summary>
	public void UpdateProgress()
	{
		Refresh();
		var count = StreakStrip.Wins;
		if (count != Activities.LastWinninngStreakCount && Node.FindChildRecursive("streakText") is { } number)
		{
			number.LocalScale = new(2);
			Tween.Scale(number, Vector3.One, 0.5f).With(Ease.Spring);
		}
		Activities.LastWinninngStreakCount = count;
	}
}
