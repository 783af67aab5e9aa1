using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>Something on sale for diamonds. A press on its picture tells more, the key below it buys at once.</summary>
public abstract class GoodsCell : Component
{
	/// <summary>Seconds after which a purchase may be tried again, if no answer has come.</summary>
	const float Patience = 10;

	float waitsUntil;

	Button Key => Node.Get<Button>("BuyBtn")!;

	protected void Show(GiftLook look, Action details)
	{
		GiftHelper.Show(Node, "Icon", look.LargePicture);
		this.SetText("NameText", look.Name);
		this.SetText("CountText", "x" + look.Count);
		this.SetPicture("AttributeBtn", "UI/kit/card-" + look.Colour);
		Node.Get<Button>("AttributeBtn")!.SetClick(details);
	}

	protected void Sell(int price, Action ask)
	{
		ShowKey(true);
		waitsUntil = 0;
		this.SetText("Cost", price.ToString(CultureInfo.InvariantCulture));
		Key.Interactable = true;
		Key.SetClick(() => Pay(price, ask));
	}

	/// <summary>Asks once; too few diamonds are told.</summary>
	protected void Pay(int price, Action ask)
	{
		if (DataCenter.Instance.MyPlayerMsg?.BasicData.Diamond < price)
		{
			NewStoreView.ShowTip(NewStoreView.TipType.GoBuyGem);
			return;
		}
		Key.Interactable = false;
		waitsUntil = Clock.RealNow + Patience;
		ask();
	}

	protected override void OnUpdate()
	{
		if (waitsUntil == 0 || Clock.RealNow < waitsUntil)
			return;
		waitsUntil = 0;
		Key.Interactable = true;
	}

	/// <param name="why">in place of the price</param>
	protected void Withhold(string why, bool locked = false)
	{
		ShowKey(false);
		this.SetText("ClosedText", why);
		this.SetShown("Lock", locked);
	}

	void ShowKey(bool shown)
	{
		Key.Node.Active = shown;
		this.SetShown("Closed", !shown);
		this.SetShown("Lock", false);
	}
}
