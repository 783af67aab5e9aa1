/*
 * Marks the clicked medal and keeps it in medalNum until the player confirms. Only EnsureMedalBtn
 * writes it to Medal.Selected; closing the window otherwise leaves the saved choice as it was.
 */
using Engine;

namespace ZT4.Client;

/// <summary>The window in which the player chooses a medal for their profile.</summary>
public sealed class Win_ChangeMedal : UIWindowBase
{
	int medalNum;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("EnsureMedalBtn", null, () =>
		{
			Medal.Selected = medalNum;
			if (ViewManager.Instance.TryGetWindow<Win_PlayerInfoView>() is { } card)
				PlayerCard.ShowMedal(card.Node, isLocalPlayer: true);
			CloseWindow();
		});
		var content = Node.FindChildRecursive("MedalContent")!;
		for (var i = 0; i < Medal.Count; i++)
		{
			// Each handler needs its own copy of the index, because all of them would share i,
			// which equals Medal.Count after the loop.
			var (slot, medal) = (UITools.GetItem(content, i), i);
			slot.SetSprite("Picture", Medal.ImagePath(i));
			slot.Get<Button>()!.SetClick(() => Select(medal));
		}
		// Without a saved medal, Selected is -1 and the first one is marked, so confirming right
		// away saves medal 0.
		Select(Math.Max(0, Medal.Selected));
	}

	void Select(int medal)
	{
		medalNum = medal;
		var slots = Node.FindChildRecursive("MedalContent")!.Children;
		for (var i = 0; i < slots.Count; i++)
			slots[i].FindChildRecursive("CheckImg")!.Active = i == medal;
	}
}
