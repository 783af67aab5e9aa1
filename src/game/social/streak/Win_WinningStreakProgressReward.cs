using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Lets the player either take the reward and end their winning streak, or keep playing for a higher reward.</summary>
public sealed class Win_WinningStreakProgressReward : StreakWindow
{
	/// <summary>The Escape key doesn't close this window, because the player must click one of the buttons.</summary>
	public override bool EscKeyBack => false;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		SetContinuation(paras);
		ShowSteps();
		var reached = Activities.winningStreakConfigMsg.CompleteCounts.Count(static m => m <= Wins);
		this.SetText("PrograssText", TextManager.Instance.Fill("TXT_StreakChallenge_Choice", reached));
		ShowReward("rewardGet1", reached - 1);
		ShowReward("rewardGet2", reached);
		this.SetButton("GetRewardBtn", null, () => Choose(static () => Activities.ReqeustChanllegeSelect(false)));
		this.SetButton("ContinueBtn", null, () => Choose(static () => Activities.ReqeustChanllegeSelect(true)));
		ExplainChoice();
	}

	public override void ReciveMessage(IMessage message) => HandleChoice(message);
}
