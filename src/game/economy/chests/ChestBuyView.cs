/*
 * Shows one chest with its contents and price, and requests it from the server after payment.
 * OnOpen also drives two tutorials: it completes the step that recommends a chest, and it guides a
 * newcomer to a first chest without payment. BuyChest picks the way to pay, and RequestChest sends
 * the request for all of them. CompleteGuideFor lets other code finish the recommendation without
 * this window.
 */
using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the possible contents of a chest and its price.</summary>
public sealed class ChestBuyView : BuyWindow
{
	const float GuideDelay = 0.5f;

	bool is_newGuide;
	uint chestId;

	public static void Open(ChSChestData chest) => ViewManager.Instance.OpenWindow(WindowID.Win_ChestBuy, [chest]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		if (paras.Get<ChSChestData>(0) is not { } chest)
			return;
		chestId = chest.ChestLvId;
		var icon = ChestManager.Instance.GetIconFromGlobalId(chest.ChestLvId);
		var look = ChestLook.Of(icon);
		ShowItem(ChestManager.Instance.GetChestNameWithGlobalId(chest.ChestLvId), look.Closed, null, look.Colour);
		ShowParts(Node.FindChildRecursive("Rows")!, ChestPart.Parse(TextManager.Instance[chest.Introduce]));
		// A gem price other than 0 decides for diamonds, otherwise for coins. BuyChest makes the
		// same choice, so both must change together.
		SetPrice(VC_StoreChestPrefab.PriceOf(chest), chest.GemPrice != 0 ? DiamondIcon : CoinIcon, () => BuyChest(chest));
		if (Archive.GetChestGuideLevel() == 1)
			EndChestGuide();
		is_newGuide = Archive.GetGuidLevel() == GuidLevel.GotoBuyChest;
		if (is_newGuide)
			WindowStartCourtine(GuideNewcomer());
	}

	/// <summary>Closes the window if the chest has become free at midnight, because the window still shows its price.</summary>
	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		// During the newcomer tutorial, the window stays open, because the player still has to
		// press its button.
		if (message is not FreeChestInfoMsg || is_newGuide || !StoreManager.Instance.IsFree(chestId))
			return;
		CloseWindow();
		Win_SystemTip.Open(TextManager.Instance[Texts.NewGoodsInStore]);
	}

	static void ShowParts(Node rows, List<ChestPart> parts)
	{
		CellList.Fill<ChestRow, ChestPart>(rows, "UIPrefab/ViewComponet/Store/ChestRow", parts, static (row, part) => row.Show(part));
		// If the list of the chest's contents is too tall for the window, scale it down.
		if (rows.Rect is { } rect)
			rows.LocalScale = new(MathF.Min(1, rect.Height / rect.Preferred.Y));
	}

	/// <summary>
	/// Tries the newcomer's chest first, then diamonds, then coins. If the chest has no gem price
	/// and no coin price is known, the click buys nothing.
	/// </summary>
	void BuyChest(ChSChestData chest)
	{
		FingerGuide.CloseBlock();
		if (is_newGuide)
		{
			// The newcomer gets the fixed tutorial chest instead of the one shown, and no payment
			// method is called. The tutorial moves on to the next step before the request is sent.
			Archive.SetGuidLevel(GuidLevel.SelectTourMatch);
			RequestChest(StoreManager.NewUserGuideChest, BuyType.NewGuide);
		}
		else if (chest.GemPrice != 0)
			PayDiamonds(chest.GemPrice, () =>
			{
				RequestChest(chest.ChestLvId, BuyType.Gem);
				LogPurchase(chest, (int)chest.GemPrice, paidInDiamonds: true);
			});
		else if (StoreManager.Instance.CoinPrice is { } price)
			PayCoins(price, () =>
			{
				RequestChest(chest.ChestLvId, BuyType.Coin);
				LogPurchase(chest, price, paidInDiamonds: false);
			});
	}

	static void RequestChest(uint chest, BuyType type) =>
		Game.Instance.SendExternalMsg(new ChSShopChestMsg { ChestLvId = chest, Count = 1, Type = type });

	static void LogPurchase(ChSChestData chest, int price, bool paidInDiamonds)
	{
		Events.ChestBought(ChestManager.Instance.GetChestNameWithGlobalId(chest.ChestLvId), price, paidInDiamonds);
		DataCenter.Instance.RequestCompleteTask(TaskType.GetChest, 1);
	}

	// Tutorials

	/// <summary>Completes the chest tutorial if the player got the recommended chest without opening this window.</summary>
	public static void CompleteGuideFor(uint chestLvId)
	{
		// Level 1 means that a recommendation is active. Getting any other chest leaves it open.
		if (Archive.GetChestGuideLevel() != 1 || StoreManager.Instance.GuidingChestItem.chestId != chestLvId)
			return;
		FingerGuide.CloseBlock();
		CompleteGuideStep();
	}

	static ChestGuideItem CompleteGuideStep()
	{
		var store = StoreManager.Instance;
		// Read before the item is cleared below, because its diamond count is stored and
		// EndChestGuide needs its chest id. The finished step must be saved and cleared before the
		// store updates its record and checks the guide again.
		var step = store.GuidingChestItem;
		Archive.SetChestGuideLevel(0);
		Archive.SetChestGuidedStep(step.diamondCount);
		store.GuidingChestItem = default;
		store.UpdateChestGuideRecord();
		store.CheckChestGuide();
		return step;
	}

	void EndChestGuide()
	{
		var step = CompleteGuideStep();
		// Only these three chests have an explanation. For others, the step is completed without a
		// tip.
		var textId = (uint)step.chestId switch
		{
			StoreManager.EquipGuideChest => Texts.EquipmentChest,
			StoreManager.FaceGuideChest => Texts.LooksChest,
			StoreManager.BigContentGuideChest => Texts.BiggestChest,
			_ => null,
		};
		if (textId != null)
			RegisterTimer(GuideDelay, () => Tutorial.ShowTip(textId,
				() => Tutorial.Hint(Node.FindChildRecursive("BuyBtn"), direction: FingerGuide.MyDirection.down)));
	}

	IEnumerator GuideNewcomer()
	{
		// Replaces the price and hides the currency image, because this chest isn't paid for.
		this.SetText("PriceText", TextManager.Instance[Texts.Open]);
		GiftHelper.Show(Node, "CurrencyImage", null);
		yield return Wait.Seconds(GuideDelay);
		Tutorial.Hint(Node.FindChildRecursive("BuyBtn"), direction: FingerGuide.MyDirection.down);
	}
}
