using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A panel in the hub that shows the next reward for the player's winning streak.</summary>
public sealed class StreakStrip : Component
{
	/// <summary>The hub shows the next reward for the winning streak if the player needs at most this many wins to get it.</summary>
	const int LookAhead = 2;

	float elapsed;

	static ActivityManager Activities => ActivityManager.Instance;

	static WinningStreakRecordMsg Record => Activities.winningStreakRecordMsg;

	/// <summary>
	/// The number of wins in the player's current winning streak. A broken streak counts as 0, even if it can still be repaired.
	/// </summary>
	public static int Wins => Record.Lose ? 0 : Record.WinningStreakCnt;

	public static bool IsVisible(Node flame) => flame.FindChildRecursive("Ground") is { Active: true };

	/// <summary>Updates the panel with the next reward for the winning streak.</summary>
	public void Show()
	{
		var steps = Activities.winningStreakConfigMsg.CompleteCounts;
		var nextStep = steps.ToList().FindIndex(static s => s > Wins || s == Wins && Record.SelectProgress < s);
		var isRewardNear = !Activities.IsStreakComplete && nextStep >= 0 && steps[nextStep] - Wins <= LookAhead;
		this.SetShown("Ground", isRewardNear || Activities.IsStreakComplete);
		this.SetShown("WillReward", isRewardNear);
		if (isRewardNear)
			GiftHelper.Update(Node.FindChildRecursive("WillReward")!, Activities.winningStreakConfigMsg.Rewards[nextStep]);
		ShowTime();
	}

	void ShowTime() => this.SetText("refreshtime", TimeHelper.CountDown((long)Record.RefreshTime - TimeHelper.utcNow), Activities.IsStreakComplete);

	protected override void OnUpdate()
	{
		elapsed += Clock.Delta;
		if (elapsed < 1)
			return;
		elapsed = 0;
		ShowTime();
	}
}
