using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows a pack that the player can buy with real money for a limited time.</summary>
public sealed class Win_IapPack : UIWindowBase
{
	Action? onClose;
	long endTime, shownSecond;
	Button? buyButton;

	public static void Open(IapPackType type, Action? onClosed = null) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_IapPack, [type, onClosed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		IapPackManager.Instance.ClearNewPack();
		onClose = paras.Get<Action>(1);
		// After a purchase, close this window as soon as the player has seen the contents of the pack.
		ReceiveRewardHandler.endAction = CloseWindow;
		this.SetButton("CloseButton", null, CloseWindow);
		var type = paras.Get<IapPackType>(0);
		if (IapPackManager.Instance.GetRecord((int)type) is not { } record || IapPackManager.Instance.GetConfig((int)type, record.Id) is not { } pack)
			return;
		endTime = record.EndTime;
		var look = IapPackLook.Of(type);
		this.SetText("TitleText", TextManager.Instance[look.Title]);
		this.SetText("DescText", TextManager.Instance[look.Description]);
		GiftHelper.Show(Node, "TypeImage", look.ImagePath);
		this.SetText("PriceText", PayManager.Instance.GetPrice(pack.GoogleId));
		var rewards = pack.Rewards.Select(r => ResolveReward(r, record)).OfType<Attachment>();
		if (Node.FindChildRecursive("RewardBox") is { } box)
			CellList.Fill<ChestCard, Attachment>(box, "UIPrefab/ViewComponet/OpenChest/ChestRewardCard", rewards, static (card, reward) =>
			{
				var gift = GiftLook.Of(reward.GlobalId, reward.Count);
				card.Show(gift, gift.Count);
			});
		buyButton = this.SetButton("BuyButton", null, () => PayManager.Instance.EngineToAndroid(pack.GoogleId));
	}

	/// <summary>
	/// If the reward is a placeholder for equipment cards, replaces it with cards for the item that the server has chosen for this player.
	/// Returns null if the server hasn't chosen an item.
	/// </summary>
	static Attachment? ResolveReward(Attachment reward, IapPackRecord record)
	{
		if (reward.Parsed)
			return reward;
		return record.Type >= (int)IapPackType.AdvanceEquipBall && uint.TryParse(record.Param, CultureInfo.InvariantCulture, out var equipment)
			? new() { GlobalId = equipment, Count = reward.Count }
			: null;
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		if (shownSecond == TimeHelper.utcNow)
			return;
		shownSecond = TimeHelper.utcNow;
		this.SetText("TimeText", TimeHelper.CountDown(endTime - shownSecond));
		this.SetShown("TimeImage", endTime > shownSecond);
		if (endTime > shownSecond || buyButton is not { Interactable: true })
			return;
		buyButton.Interactable = false;
		this.SetText("PriceText", TextManager.Instance["TXT_Store_SoldOut"]);
	}

	public override void OnClose()
	{
		base.OnClose();
		if (ReceiveRewardHandler.endAction == CloseWindow)
			ReceiveRewardHandler.endAction = null;
		onClose?.Invoke();
	}
}
