namespace ZT4.Client;

/// <summary>All milestones are won. The last reward comes by itself and is shown here.</summary>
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
