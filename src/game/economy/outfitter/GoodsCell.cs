using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>Base class for items in the equipment shop that are sold for diamonds.</summary>
public abstract class GoodsCell : Component
{
	const float PurchaseTimeout = 10;

	float retryTime;

	Button BuyButton => Node.Get<Button>("BuyBtn")!;

	protected void Show(GiftLook look, Action onDetails)
	{
		GiftHelper.Show(Node, "Icon", look.LargeImagePath);
		this.SetText("NameText", look.Name);
		this.SetText("CountText", "x" + look.Count);
		this.SetSprite("AttributeBtn", "UI/kit/card-" + look.Colour);
		Node.Get<Button>("AttributeBtn")!.SetClick(onDetails);
	}

	protected void ShowPrice(int price, Action requestPurchase)
	{
		ShowBuyButton(true);
		retryTime = 0;
		this.SetText("Cost", price.ToString(CultureInfo.InvariantCulture));
		BuyButton.Interactable = true;
		BuyButton.SetClick(() => Pay(price, requestPurchase));
	}

	/// <summary>Buys the item if the player has enough diamonds.</summary>
	protected void Pay(int price, Action requestPurchase)
	{
		if (DataCenter.Instance.MyPlayerMsg?.BasicData.Diamond < price)
		{
			NewStoreView.ShowTip(NewStoreView.TipType.GoBuyGem);
			return;
		}
		BuyButton.Interactable = false;
		retryTime = Clock.RealNow + PurchaseTimeout;
		requestPurchase();
	}

	protected override void OnUpdate()
	{
		if (retryTime == 0 || Clock.RealNow < retryTime)
			return;
		retryTime = 0;
		BuyButton.Interactable = true;
	}

	/// <summary>Replaces the buy button with the reason why the player can't buy the item.</summary>
	protected void ShowUnavailable(string reason, bool locked = false)
	{
		ShowBuyButton(false);
		this.SetText("ClosedText", reason);
		this.SetShown("Lock", locked);
	}

	void ShowBuyButton(bool shown)
	{
		BuyButton.Node.Active = shown;
		this.SetShown("Closed", !shown);
		this.SetShown("Lock", false);
	}
}
