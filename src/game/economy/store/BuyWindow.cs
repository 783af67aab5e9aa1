using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Base class for windows that describe an item for sale and let the player buy it.</summary>
public abstract class BuyWindow : UIWindowBase
{
	/// <summary>
	/// How long the price buttons of all windows ignore clicks after a purchase, in seconds. Otherwise, several quick clicks would also buy
	/// the item behind the window.
	/// </summary>
	const float PauseAfterPurchase = 1.2f;

	/// <summary>How long the price buttons still ignore clicks if the player keeps clicking after a purchase, in seconds.</summary>
	const float PauseAfterClick = 0.8f;

	/// <summary>How far the pointer may move between quick clicks that are meant for the same button, in pixels.</summary>
	const float MaxClickDistance = 20;

	protected static Zt4Proto.PlayerData Me => DataCenter.Instance.MyPlayerMsg!.BasicData;

	protected void ShowItem(string name, string imagePath, string? text, string colour, string count = "")
	{
		this.SetText("NameText", name);
		if (text != null)
		{
			this.SetText("IntroduceText", text);
			this.SetText("CountText", count, count.Length > 0);
		}
		GiftHelper.Show(Node, "ItemImage", imagePath);
		if (Node.FindChildRecursive("ItemImage") is { } image && imagePath.Contains("kit/chest-", StringComparison.Ordinal))
			image.LocalScale = new(ChestLook.ClosedChestScale, ChestLook.ClosedChestScale, 1);
		this.SetSprite("Card", "UI/kit/card-" + colour);
		this.SetButton("CloseButton", null, CloseWindow);
	}

	protected void SetPrice(string price, string? currency, Action buy)
	{
		this.SetText("PriceText", price);
		GiftHelper.Show(Node, "CurrencyImage", currency);
		// A click that was meant for the previous window may have opened this one. If the pointer has moved, the player has chosen another
		// item.
		var store = StoreManager.Instance;
		if (Vector2.Distance(Pointer.Position, store.PurchasePosition) > MaxClickDistance)
			store.PurchasesPausedUntil = 0;
		TryExtendPause();
		this.SetButton("BuyBtn", null, () =>
		{
			if (TryExtendPause())
				return;
			(store.PurchasesPausedUntil, store.PurchasePosition) = (Clock.RealNow + PauseAfterPurchase, Pointer.Position);
			buy();
			CloseWindow();
		});
	}

	/// <summary>Extends the pause after a purchase, because the player is still clicking. Returns false if the pause is over.</summary>
	static bool TryExtendPause()
	{
		var store = StoreManager.Instance;
		if (Clock.RealNow >= store.PurchasesPausedUntil)
			return false;
		store.PurchasesPausedUntil = Math.Max(store.PurchasesPausedUntil, Clock.RealNow + PauseAfterClick);
		return true;
	}

	protected const string CoinIcon = "UI/Common/coin", DiamondIcon = "UI/Common/diamond";

	/// <summary>Makes a purchase if the player has enough diamonds. Otherwise, shows how to get more diamonds.</summary>
	protected static void PayDiamonds(float price, Action buy) => Pay(price <= Me.Diamond, NewStoreView.TipType.GoBuyGem, buy);

	protected static void PayCoins(int price, Action buy) => Pay(price <= Me.CoinCount, NewStoreView.TipType.GoBuyCoin, buy);

	static void Pay(bool canAfford, NewStoreView.TipType missingCurrency, Action buy)
	{
		if (canAfford)
			buy();
		else
			NewStoreView.ShowTip(missingCurrency);
	}
}
