using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>What the windows about the streak share: how long it is, and the way through its milestones.</summary>
public abstract class StreakWindow : UIWindowBase
{
	protected static ActivityManager Activities => ActivityManager.Instance;

	protected static int Wins => Activities.winningStreakRecordMsg.WinningStreakCnt;

	/// <summary>Seconds before the first explanation, and after a press that has ended one: its second half must not choose.</summary>
	const float Delay = 0.5f;

	Action? goOn;

	/// <summary>No key chooses before.</summary>
	float choiceEnabledAt;

	/// <summary>What he was about to do when the question came.</summary>
	protected void SetContinuation(object?[] paras) => goOn = paras.Get<Action>(0);

	/// <summary>Who goes on for the next milestone may play at once; who takes his reward wants to see it.</summary>
	protected void HandleChoice(IMessage message)
	{
		if (message is not WinningStreakChallengeMsg choice)
			return;
		CloseWindow();
		if (!choice.Complete)
			goOn?.Invoke();
	}

	/// <summary>The count of wins, and how far it reaches among the milestones.</summary>
	protected void ShowSteps()
	{
		this.SetText("streakText", Wins.ToString(CultureInfo.InvariantCulture));
		var config = Activities.winningStreakConfigMsg;
		if (Node.FindChildRecursive("Steps") is { } marks)
			for (var i = 0; i < config.CompleteCounts.Count && i < config.Rewards.Count; i++)
				UITools.GetItem(marks, i).Get<RewardStep>()?.Show(config.CompleteCounts[i], config.Rewards[i], WinningStreak.StateOf(i, Wins));
	}

	/// <summary>Nothing beyond the last milestone.</summary>
	protected void ShowReward(string cell, int milestone)
	{
		var rewards = Activities.winningStreakConfigMsg.Rewards;
		if (milestone >= 0 && milestone < rewards.Count && Node.FindChildRecursive(cell) is { } place)
			GiftHelper.Update(place, rewards[milestone]);
	}

	/// <summary>Whoever presses a key that is being explained has read about it, and has not chosen yet.</summary>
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

	/// <summary>At the first choice each of the two keys is explained, one after the other.</summary>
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
