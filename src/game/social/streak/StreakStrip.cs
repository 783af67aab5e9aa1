using System.Collections;
using System.Globalization;
using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Beside the hub's flame: the wins in a row between their neighbours, and the next reward above its number.</summary>
public sealed class StreakStrip : Component
{
	/// <summary>Seconds a step: a win is savoured, a defeat runs back.</summary>
	const float Up = 0.5f, Down = 0.15f;

	/// <summary>How far ahead of the count a reward is seen.</summary>
	const int Sight = 2;

	int shown;
	float second;
	Routine? counting;

	static ActivityManager Activities => ActivityManager.Instance;

	static WinningStreakRecordMsg Record => Activities.winningStreakRecordMsg;

	/// <summary>A broken streak counts as none, though it can still be mended.</summary>
	public static int Count => Record.Lose ? 0 : Record.WinningStreakCnt;

	/// <summary>Goes number by number from what was shown last.</summary>
	public void Show(int from)
	{
		counting?.Stop();
		shown = from;
		Refresh();
		if (from != Count && Node.ActiveInTree)
			counting = StartRoutine(CountOn());
	}

	IEnumerator CountOn()
	{
		var row = Node.Find("Numbers")!;
		yield return Wait.Seconds(Up);
		while (shown != Count)
		{
			var (way, step) = (Math.Sign(Count - shown), shown < Count ? Up : Down);
			Tween.Anchored(row, new(-way * row.Children[0].Rect!.Width, 0), step).With(Ease.Linear);
			yield return Wait.Seconds(step);
			shown += way;
			Refresh();
		}
		Activities.LastWinninngStreakCount = shown;
	}

	void Refresh()
	{
		var (row, complete) = (Node.Find("Numbers")!, Activities.IsStreakComplete);
		Tween.KillAll(row);
		row.Rect!.AnchoredPosition = Vector2.Zero;
		row.Active = !complete;
		this.SetShown("Middle", !complete);
		var middle = row.Children.Count / 2;
		for (var i = 0; i < row.Children.Count; i++)
		{
			var number = shown + i - middle;
			row.Children[i].Get<Text>()!.Value = number < 0 ? "•" : number.ToString(CultureInfo.InvariantCulture);
		}
		ShowReward(row.Children[0].Rect!.Width);
		ShowTime();
	}

	/// <summary>A milestone that is reached shows its reward until the player has chosen.</summary>
	void ShowReward(float pitch)
	{
		var (steps, mark) = (Activities.winningStreakConfigMsg.CompleteCounts, Node.Find("WillReward")!);
		var next = steps.ToList().FindIndex(s => s > shown || s == shown && Record.SelectProgress < s);
		mark.Active = !Activities.IsStreakComplete && next >= 0 && steps[next] - shown <= Sight;
		if (!mark.Active)
			return;
		mark.Rect!.AnchoredPosition = mark.Rect.AnchoredPosition with { X = (steps[next] - shown) * pitch };
		GiftHelper.Update(mark, Activities.winningStreakConfigMsg.Rewards[next]);
	}

	/// <summary>After a challenge, the time until the next one.</summary>
	void ShowTime() => this.SetText("refreshtime", TimeHelper.GetRemainTime((long)Record.RefreshTime - TimeHelper.utcNow), Activities.IsStreakComplete);

	protected override void OnUpdate()
	{
		second += Clock.Delta;
		if (second < 1)
			return;
		second = 0;
		ShowTime();
	}
}
