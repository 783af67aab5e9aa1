using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The whole way of the winning streak with its rewards. At a milestone the player can take its reward here, or go on.</summary>
public sealed class Win_WinningStreak : StreakWindow
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("GetRewardBtn", null, static () => Activities.ReqeustChanllegeSelect(false));
		this.SetButton("ContinueBtn", null, static () => Activities.ReqeustChanllegeSelect(true));
		this.SetShown("Choice", WinningStreak.CanChoose());
		var steps = Activities.winningStreakConfigMsg.CompleteCounts;
		this.SetText("PrograssText", Words("TXT_StreakChallenge_Choice", steps.Count(static m => m <= Wins)));
		// After the last milestone there is nothing to go on for.
		this.SetShown("ContinueBtn", steps.Count > 0 && Wins < steps[^1]);
		ExplainChoice();
	}

	public override void ReciveMessage(IMessage message)
	{
		if (message is not WinningStreakChallengeMsg)
			return;
		CloseWindow();
		if (Activities.IsStreakAllComplete)
			ViewManager.Instance.OpenWindow(WindowID.win_streakResult);
	}
}
