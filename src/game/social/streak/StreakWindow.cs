using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>What the windows about the streak share: how long it is, and the way through its milestones.</summary>
public abstract class StreakWindow : UIWindowBase
{
	protected static ActivityManager Activities => ActivityManager.Instance;

	protected static int Wins => Activities.winningStreakRecordMsg.WinningStreakCnt;

	/// <summary>The count of wins, and how far it reaches among the milestones.</summary>
	protected void ShowSteps()
	{
		this.SetText("streakText", Wins.ToString(CultureInfo.InvariantCulture));
		var config = Activities.winningStreakConfigMsg;
		if (Node.Find("Steps") is { } marks)
			for (var i = 0; i < config.CompleteCounts.Count && i < config.Rewards.Count; i++)
				UITools.GetItem(marks, i).Get<RewardStep>()?.Show(config.CompleteCounts[i], config.Rewards[i], Wins >= config.CompleteCounts[i] ? RewardStep.State.Ready : RewardStep.State.Ahead);
	}

	/// <summary>Nothing beyond the last milestone.</summary>
	protected void ShowReward(string cell, int milestone)
	{
		var rewards = Activities.winningStreakConfigMsg.Rewards;
		if (milestone >= 0 && milestone < rewards.Count && Node.Find(cell) is { } place)
			GiftHelper.Update(place, rewards[milestone]);
	}

	protected static string Words(string id, int value) => string.Format(CultureInfo.InvariantCulture, TextManager.Instance[id], value);
}
