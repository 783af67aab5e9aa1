using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Base class for windows in which the player takes the reward for their winning streak, or continues the streak.</summary>
public abstract class StreakWindow : UIWindowBase
{
	protected static ActivityManager Activities => ActivityManager.Instance;

	protected static int Wins => Activities.winningStreakRecordMsg.WinningStreakCnt;

	/// <summary>
	/// How long the window's buttons ignore clicks after a tutorial text has explained them, in seconds. This prevents accidental clicks.
	/// </summary>
	const float ChoiceDelay = 0.5f;

	Action? onContinue;

	float choiceEnabledAt;

	/// <summary>Stores the callback that runs if the player continues the winning streak.</summary>
	protected void SetContinuation(object?[] paras) => onContinue = paras.Get<Action>(0);

	/// <summary>Closes the window, and starts the match if the player was about to play.</summary>
	protected void CloseAndContinue()
	{
		CloseWindow();
		onContinue?.Invoke();
	}

	/// <summary>
	/// Closes the window when the server has confirmed the player's decision to take the reward or continue the winning streak.
	/// </summary>
	protected void HandleChoice(IMessage message)
	{
		if (message is not WinningStreakChallengeMsg choice)
			return;
		if (choice.Complete)
			CloseWindow();
		else
			CloseAndContinue();
	}

	/// <summary>Shows the number of wins in the winning streak and the progress towards each reward.</summary>
	protected void ShowSteps()
	{
		this.SetText("streakText", Wins.ToString(CultureInfo.InvariantCulture));
		var config = Activities.winningStreakConfigMsg;
		if (Node.FindChildRecursive("Steps") is { } stepNodes)
			for (var i = 0; i < config.CompleteCounts.Count && i < config.Rewards.Count; i++)
				UITools.GetItem(stepNodes, i).Get<RewardStep>()
					?.Show(config.CompleteCounts[i], config.Rewards[i], WinningStreak.StateOf(i, Wins));
	}

	/// <summary>Shows the reward for a milestone of the winning streak.</summary>
	protected void ShowReward(string cell, int milestone)
	{
		var rewards = Activities.winningStreakConfigMsg.Rewards;
		if (milestone >= 0 && milestone < rewards.Count && Node.FindChildRecursive(cell) is { } slot)
			GiftHelper.Update(slot, rewards[milestone]);
	}

	/// <summary>
	/// Runs the action of the button that the player has clicked, which takes the reward or continues the winning streak. If the tutorial
	/// is still explaining the buttons, the click only continues the tutorial.
	/// </summary>
	protected void Choose(Action choice)
	{
		if (ViewManager.Instance.TryGetWindow<TutorialGuide>() is { } tutorial)
		{
			choiceEnabledAt = Clock.Now + ChoiceDelay;
			tutorial.Next();
		}
		else if (Clock.Now >= choiceEnabledAt)
			choice();
	}

	/// <summary>As part of the tutorial, explains the buttons that take the reward or continue the winning streak.</summary>
	protected void ExplainChoice()
	{
		const int Due = 1, Done = 2;
		if (Archive.GetTaskGuideStep() != Due || Node.FindChildRecursive("ContinueBtn") is not { ActiveInTree: true } continueButton
			|| Node.FindChildRecursive("GetRewardBtn") is not { ActiveInTree: true } claimButton)
			return;
		Archive.SetTaskGuideStep(Done);
		choiceEnabledAt = Clock.Now + ChoiceDelay;
		RegisterTimer(ChoiceDelay, () => Explain(Texts.GoOnForBetterReward, continueButton,
			() => Explain(Texts.TakeRewardAndStartAgain, claimButton, null)));

		static void Explain(string textId, Node button, Action? next) =>
			TutorialGuide.Show("", TextManager.Instance[textId], next, button, TutorialGuide.MyDirection.none, true, null, 1);
	}
}
