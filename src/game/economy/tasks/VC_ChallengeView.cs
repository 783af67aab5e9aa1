/*
 * Shows the winning streak either as a row of reward steps with a progress bar or, once complete,
 * as a closing panel. OnOpen sets the fixed texts, and ShowStreak redraws whatever depends on the
 * wins. Streak messages only trigger that redraw: the numbers come from ActivityManager and
 * StreakStrip, not from the message.
 */
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows how many matches the player has won in a row, and the rewards for further wins.</summary>
public sealed class VC_ChallengeView : ViewComponetBase
{
	static ActivityManager Activities => ActivityManager.Instance;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.ReplaceText("StreakText", TextManager.Instance["TXT_StreakChallenge_Title"]);
		this.ReplaceText("StreakDesText", TextManager.Instance["TXT_Winning_Streak_Des"]);
		this.ReplaceText("StreakCompleteText", TextManager.Instance["TXT_StreakChallenge_Result_Title"]);
		this.ReplaceText("StreakCompleteDesText", TextManager.Instance["TXT_StreakChallenge_Result_Desc"]);
		ShowStreak();
	}

	void ShowStreak()
	{
		// Both panels must exist before either is switched, so that they always change as a pair.
		if (Node.FindChildRecursive("view") is { } activePanel && Node.FindChildRecursive("CompleteView") is { } completePanel)
			(activePanel.Active, completePanel.Active) = (!Activities.IsStreakComplete, Activities.IsStreakComplete);
		var wins = StreakStrip.Wins;
		this.ReplaceText("StreakCountText", wins.ToString(CultureInfo.CurrentCulture));
		var config = Activities.winningStreakConfigMsg;
		if (Node.FindChildRecursive("Steps") is not { } stepNodes)
			return;
		// Stops at the shorter list, because a step needs both a win count and a reward.
		for (var i = 0; i < config.CompleteCounts.Count && i < config.Rewards.Count; i++)
			UITools.GetItem(stepNodes, i).Get<RewardStep>()
				?.Show(config.CompleteCounts[i], config.Rewards[i], WinningStreak.StateOf(i, wins));
		// Each step takes an equal part of the bar. With steps at 2 and 5, 3 wins fill one step
		// and a third of the next, about 0.67 of the bar.
		RewardBar.Fill(Node.FindChildRecursive("prograssSlider"), RewardBar.Share(wins, config.CompleteCounts));
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message is WinningStreakRecordMsg or WinningStreakChallengeMsg or WinningStreakFailContinueMsg)
			ShowStreak();
	}
}
