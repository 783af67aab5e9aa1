namespace ZT4.Client;

/// <summary>Shows the reward for a complete winning streak. The player receives the reward automatically.</summary>
public sealed class Win_StreakComplete : StreakWindow
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		ShowReward("rewardGet", Activities.winningStreakConfigMsg.Rewards.Count - 1);
		this.SetButton("closeButton", null, CloseWindow);
		Activities.IsStreakCompleteRewardRequest = true;
		Activities.ReqeustChanllegeSelect(false);
	}
}
