using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Comes out from behind the hub's flame: the next reward once it is near and, after a challenge, the time until the next one.</summary>
public sealed class StreakStrip : Component
{
	/// <summary>How many wins ahead a reward is seen.</summary>
	const int LookAhead = 2;

	float second;

	static ActivityManager Activities => ActivityManager.Instance;

	static WinningStreakRecordMsg Record => Activities.winningStreakRecordMsg;

	/// <summary>A broken streak counts as none, though it can still be mended.</summary>
	public static int Count => Record.Lose ? 0 : Record.WinningStreakCnt;

	public static bool IsVisible(Node flame) => flame.FindChildRecursive("Ground") is { Active: true };

	/// <summary>A milestone that is reached shows its reward until the player has chosen.</summary>
	public void Show()
	{
		var steps = Activities.winningStreakConfigMsg.CompleteCounts;
		var next = steps.ToList().FindIndex(static s => s > Count || s == Count && Record.SelectProgress < s);
		var near = !Activities.IsStreakComplete && next >= 0 && steps[next] - Count <= LookAhead;
		this.SetShown("Ground", near || Activities.IsStreakComplete);
		this.SetShown("WillReward", near);
		if (near)
			GiftHelper.Update(Node.FindChildRecursive("WillReward")!, Activities.winningStreakConfigMsg.Rewards[next]);
		ShowTime();
	}

	void ShowTime() => this.SetText("refreshtime", TimeHelper.CountDown((long)Record.RefreshTime - TimeHelper.utcNow), Activities.IsStreakComplete);

	protected override void OnUpdate()
	{
		second += Clock.Delta;
		if (second < 1)
			return;
		second = 0;
		ShowTime();
	}
}
