using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Base class for windows about the winning streak. Shows the number of wins and the milestones.</summary>
public abstract class StreakWindow : UIWindowBase
{
	protected static ActivityManager Activities => ActivityManager.Instance;

	protected static int Wins => Activities.winningStreakRecordMsg.WinningStreakCnt;

	/// <summary>
	/// How long clicks are ignored after an explanation, in seconds. The second half of a double click must not make a choice. The first
	/// explanation also starts after this delay.
	/// </summary>
	const float Delay = 0.5f;

	Action? onContinue;

	/// <summary>The time from which on clicks make a choice.</summary>
	float choiceEnabledAt;

	/// <summary>Stores what the player wanted to do when the window opened.</summary>
	protected void SetContinuation(object?[] paras) => onContinue = paras.Get<Action>(0);

	/// <summary>
	/// Closes the window when the server has confirmed the choice. If the player continues the streak, they can also continue with what
	/// they wanted to do. If they take the reward, they stay to see it.
	/// </summary>
	protected void HandleChoice(IMessage message)
	{
		if (message is not WinningStreakChallengeMsg choice)
			return;
		CloseWindow();
		if (!choice.Complete)
			onContinue?.Invoke();
	}

	/// <summary>Shows the number of wins and the progress towards each milestone.</summary>
	protected void ShowSteps()
	{
		this.SetText("streakText", Wins.ToString(CultureInfo.InvariantCulture));
		var config = Activities.winningStreakConfigMsg;
		if (Node.FindChildRecursive("Steps") is { } marks)
			for (var i = 0; i < config.CompleteCounts.Count && i < config.Rewards.Count; i++)
				UITools.GetItem(marks, i).Get<RewardStep>()?.Show(config.CompleteCounts[i], config.Rewards[i], WinningStreak.StateOf(i, Wins));
	}

	/// <summary>Shows the reward for a milestone. Does nothing if the milestone doesn't exist.</summary>
	protected void ShowReward(string cell, int milestone)
	{
		var rewards = Activities.winningStreakConfigMsg.Rewards;
		if (milestone >= 0 && milestone < rewards.Count && Node.FindChildRecursive(cell) is { } place)
			GiftHelper.Update(place, rewards[milestone]);
	}

	/// <summary>
	/// Handles a click on one of the two choices. If the button is just being explained, the click only closes the explanation.
	/// </summary>
	protected void Choose(Action choice)
	{
		if (ViewManager.Instance.TryGetWindow<TutorialGuide>() is { } words)
		{
			choiceEnabledAt = Clock.Now + Delay;
			words.Next();
		}
		else if (Clock.Now >= choiceEnabledAt)
			choice();
	}

	/// <summary>Explains both buttons, one after the other. Does nothing if the player has already seen this.</summary>
	protected void ExplainChoice()
	{
		const int Due = 1, Done = 2;
		if (Archive.GetTaskGuideStep() != Due || Node.FindChildRecursive("ContinueBtn") is not { ActiveInTree: true } goOn || Node.FindChildRecursive("GetRewardBtn") is not { ActiveInTree: true } take)
			return;
		Archive.SetTaskGuideStep(Done);
		choiceEnabledAt = Clock.Now + Delay;
		RegisterTimer(Delay, () => Explain(Texts.GoOnForBetterReward, goOn, () => Explain(Texts.TakeRewardAndStartAgain, take, null)));

		static void Explain(string textId, Node key, Action? next) =>
			TutorialGuide.Show("", TextManager.Instance[textId], next, key, TutorialGuide.MyDirection.none, true, null, 1);
	}
}
