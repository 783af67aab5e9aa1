using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Shows the prizes that the player has won in the target game.</summary>
public sealed class Win_RewardResult : UIWindowBase
{
	/// <summary>How many prizes a player must win in the target game to get special praise in the window's title.</summary>
	const int GreatHaul = 6;

	const float ButtonDelay = 0.6f;

	Action? showEndAction;
	Node? back;

	public override bool EscKeyBack => back is { Active: true };

	public static void Open(Action closed, IEnumerable<VC_GiftItem> won) => ViewManager.Instance.OpenWindow(WindowID.Win_RewardResult, [closed, won]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		showEndAction = paras.Get<Action>(0);
		List<VC_GiftItem> won = [.. paras.Get<IEnumerable<VC_GiftItem>>(1) ?? []];
		SoundsManger.Instance.Play(SoundID.RewardsOver);
		this.SetText("TitleText", TextManager.Instance[Texts.Rewards]);
		this.SetText("TitleText2", TextManager.Instance[won.Count < GreatHaul ? Texts.TargetGameWellDone : Texts.TargetGameGreatHaul]);
		back = this.SetButton("BackButton", TextManager.Instance[Texts.Ok], CloseWindow)?.Node;
		// Combine identical rewards from several shots.
		WindowStartCourtine(Show([.. won.GroupBy(static g => g.id, static g => g.number)
			.Select(static same => new VC_GiftItem(same.Key, same.Sum()))]));
	}

	IEnumerator Show(List<VC_GiftItem> gifts)
	{
		if (back != null)
			back.Active = false;
		yield return GiftCards.Show(Node, gifts);
		yield return Wait.Seconds(ButtonDelay);
		if (back != null)
			back.Active = true;
	}

	public override void OnClose()
	{
		base.OnClose();
		showEndAction?.Invoke();
	}
}
