/*
 * Shows one shop category at a time below a menu of buttons. OnOpen collects the ShopCategory
 * components and builds the menu; switching on a button's toggle leads to ShowShoppingItem, which
 * activates the matching category and fills it. Later messages about purchases or new goods fill
 * the current category again, but the menu is only built in OnOpen.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The equipment shop, with categories for balls, gloves, chests, diamonds and coins.</summary>
public sealed class StoreView : ViewComponetBase
{
	readonly PurchaseResultHandler purchaseResults = new();
	ShopCategory[] viewList = [];
	uint highlightedItemId;

	public StorePart CurrentPart { get; private set; }

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		viewList = [.. Node.AllBelow<ShopCategory>()];
		// The first parameter is the StorePart to open with and the second the item to highlight.
		highlightedItemId = paras.Get<uint>(1);
		Node.GetBelow<VC_CommonTitle>()?.Open(TextManager.Instance["TXT_Outfitter"], Leave);
		RefreshMenuBtn(paras.FirstOrDefault() is StorePart part ? part : StorePart.BallStore);
	}

	public static void Leave()
	{
		ViewManager.Instance.GoBack();
		// If going back has left the shop open, switch to the main view instead.
		if (ViewManager.Instance.CurrentViewID == ViewID.StoreView)
			ViewManager.Instance.SwitchView(ViewID.MainView);
	}

	/// <summary>Creates a button for each category of the equipment shop that has items for sale.</summary>
	void RefreshMenuBtn(StorePart firstPart)
	{
		var buttons = Node.FindChildRecursive("ShoppingMenuBtns")!;
		ShopCategory[] stocked = [.. viewList.Where(static s => s.HasGoods)];
		CellList.Fill<ShoppingItemButton, ShopCategory>(buttons, "UIPrefab/ViewComponet/Store/VC_ShoppingItemButton", stocked,
			(button, category) => button.SetParams(category, ShowShoppingItem));
		// A requested category without goods has no button, so the first stocked category opens
		// instead.
		var firstButton = buttons.Children.FirstOrDefault(b => b.Get<ShoppingItemButton>()!.part == firstPart) ?? buttons.Children[0];
		firstButton.Get<Toggle>()!.IsOn = true;
	}

	public void ShowShoppingItem(StorePart part)
	{
		CurrentPart = part;
		foreach (var category in viewList)
			category.OnOtherShow(part);
		Refresh();
		ShowTime();
	}

	void Refresh() => viewList.FirstOrDefault(s => s.Page == CurrentPart)?.Fill(highlightedItemId);

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		purchaseResults.ReciveMessage(message);
		if (message is BuyEquip or ISShopItemMsg or DailyStore or ActivityStoreMsg or FreeChestInfoMsg or GainEquipFragMsg
			|| message.OpCode() == OPCODE_GAME.MsgMyPlayerDateChanged)
			Refresh();
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		if (Timer.UpdateSeconds)
			ShowTime();
	}

	/// <summary>Shows the time until the items of the current category are replaced with new ones.</summary>
	void ShowTime()
	{
		// Weekly packs count down to the end time of the first pack. Categories without a time
		// limit give an empty text, which hides the box.
		var timeLeft = CurrentPart switch
		{
			StorePart.DailyStore => TimeHelper.GetCountDownTomorrow(),
			StorePart.ActiveStore when StoreManager.Instance.activityStoreData.GiftBags.FirstOrDefault() is { } bag =>
				TimeHelper.CountDown(bag.EndTime - TimeHelper.utcNow),
			_ => "",
		};
		this.SetShown("TimeBox", timeLeft.Length > 0);
		this.SetText("RefreshTime", timeLeft);
	}
}
