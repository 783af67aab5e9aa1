using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Shows the prizes that the player has won in the target game.</summary>
public sealed class Win_RewardResult : UIWindowBase
{
	/// <summary>How many prizes a player must win in the target game to get special praise in the window's title.</summary>
	const int GreatHaul = 6;

	const float ButtonDelay = 0.6f;

	Action? onClosed;
	Node? backButton;

	public override bool EscKeyBack => backButton is { Active: true };

	public static void Open(Action onClosed, IEnumerable<VC_GiftItem> prizes) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_RewardResult, [onClosed, prizes]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		onClosed = paras.Get<Action>(0);
		List<VC_GiftItem> prizes = [.. paras.Get<IEnumerable<VC_GiftItem>>(1) ?? []];
		SoundsManger.Instance.Play(SoundID.RewardsOver);
		this.SetText("TitleText", TextManager.Instance[Texts.Rewards]);
		this.SetText("TitleText2", TextManager.Instance[prizes.Count < GreatHaul ? Texts.TargetGameWellDone : Texts.TargetGameGreatHaul]);
		backButton = this.SetButton("BackButton", TextManager.Instance[Texts.Ok], CloseWindow)?.Node;
		// Combine identical rewards from several shots.
		WindowStartCourtine(Show([.. prizes.GroupBy(static g => g.id, static g => g.number)
			.Select(static sameItem => new VC_GiftItem(sameItem.Key, sameItem.Sum()))]));
	}

	IEnumerator Show(List<VC_GiftItem> gifts)
	{
		if (backButton != null)
			backButton.Active = false;
		yield return GiftCards.Show(Node, gifts);
		yield return Wait.Seconds(ButtonDelay);
		if (backButton != null)
			backButton.Active = true;
	}

	public override void OnClose()
	{
		base.OnClose();
		onClosed?.Invoke();
	}
}
