using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Shows all milestones of the winning streak and their rewards.</summary>
public sealed class Win_WinningStreak : StreakWindow
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		SetContinuation(paras);
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("ContinueBtn", null, () => Choose(static () => Activities.ReqeustChanllegeSelect(true)));
		this.SetShown("Choice", WinningStreak.HasRewardChoice());
		var steps = Activities.winningStreakConfigMsg.CompleteCounts;
		// The winning streak can't continue after the last milestone, because there is nothing more to win.
		var canContinue = steps.Count > 0 && Wins < steps[^1];
		this.SetText("PrograssText",
			TextManager.Instance.Fill("TXT_StreakChallenge_Choice", steps.Count(static m => m <= Wins)), canContinue);
		this.SetShown("ContinueBtn", canContinue);
		this.SetButton("GetRewardBtn", null,
			() => Choose(canContinue ? static () => Activities.ReqeustChanllegeSelect(false) : ShowLastReward));
		ExplainChoice();
	}

	public override void ReciveMessage(IMessage message) => HandleChoice(message);

	/// <summary>Opens the window that shows the last reward.</summary>
	void ShowLastReward()
	{
		CloseWindow();
		ViewManager.Instance.OpenWindow(WindowID.win_streakResult);
	}
}
