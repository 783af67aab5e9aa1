/*
 * Pages through the VIP levels, showing each one's rewards and the player's progress towards it.
 * OnOpen measures the bar and picks the first page, then ChangePage redraws everything for the
 * selected level. State changes redraw the same page through a change of 0.
 */
using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>Shows the rewards that players get for each VIP level.</summary>
public sealed class Win_VipReward : UIWindowBase
{
	int selectLevel, maxLevel;
	float barWidth;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		// Read before ChangePage resizes the bar, because every later width is a share of this
		// one.
		barWidth = Node.FindChildRecursive("Way")!.Rect!.Width;
		// Takes the last entry as the highest level, so this relies on the configs being in
		// ascending order.
		maxLevel = DataCenter.Instance.Login.vipConfigMsg?.Configs.LastOrDefault()?.Level ?? 1;
		// Starts at the next level to reach: level 3 of 10 opens page 4, and level 10 stays on
		// page 10.
		selectLevel = Math.Min(DataCenter.Instance.Login.CurrVipLevel + 1, maxLevel);
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("LeftButton", null, () => ChangePage(-1));
		this.SetButton("RightButton", null, () => ChangePage(1));
		ChangePage(0);
	}

	public override void OnStateChanged() => ChangePage(0);

	void ChangePage(int change)
	{
		selectLevel = Math.Clamp(selectLevel + change, 1, maxLevel);
		Node.Get<Button>("LeftButton")!.Interactable = selectLevel != 1;
		Node.Get<Button>("RightButton")!.Interactable = selectLevel != maxLevel;
		this.SetText("VipNextLevelText", selectLevel.ToString(CultureInfo.InvariantCulture));
		if (DataCenter.Instance.Login.vipConfigMsg?.Configs.FirstOrDefault(c => c.Level == selectLevel) is not { } level
			|| Node.FindChildRecursive("RewardBox") is not { } box)
			return;
		var points = Math.Min(DataCenter.Instance.Login.vipRecordMsg?.Exp ?? 0, level.Exp);
		this.ReplaceText("ExpText", TextManager.Instance.Fill("TXT_Vip_Gifts", level.Exp));
		this.ReplaceText("WayText", $"{points} / {level.Exp}");
		// With a full width of 400, 30 of 120 points give 100. Points are capped at level.Exp
		// above, so the bar can't exceed its full width, and the Max avoids dividing by zero.
		Node.FindChildRecursive("Way")!.Rect!.Width = barWidth * points / Math.Max(1, level.Exp);
		CellList.Fill<ChestCard, Zt4Proto.Attachment>(box, "UIPrefab/ViewComponet/OpenChest/ChestRewardCard", level.Rewards, static (card, reward) =>
		{
			var look = GiftLook.Of(reward.GlobalId, reward.Count);
			card.Show(look, look.Count);
		});
	}
}
