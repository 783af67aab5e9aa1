using Engine;

namespace ZT4.Client;

/// <summary>Shows something at large before it is bought. One tap on the price buys, and the window closes.</summary>
public abstract class BuyWindow : UIWindowBase
{
	bool clicked;

	protected static Zt4Proto.PlayerData Me => DataCenter.Instance.MyPlayerMsg!.BasicData;

	/// <param name="colour">of the card, as a word of the kit</param>
	/// <param name="text">null where the page tells more than a text can</param>
	/// <param name="count">how much of it; empty for a single thing</param>
	protected void Describe(string name, string picture, string? text, string colour, string count = "")
	{
		this.SetText("NameText", name);
		if (text != null)
		{
			this.SetText("IntroduceText", text);
			this.SetText("CountText", count, count.Length > 0);
		}
		GiftHelper.Show(Node, "ItemImage", picture);
		if (Node.FindChildRecursive("ItemImage") is { } image && picture.Contains("kit/chest-", StringComparison.Ordinal))
			image.LocalScale = new(ChestLook.ClosedChestScale, ChestLook.ClosedChestScale, 1);
		this.SetPicture("Card", "UI/kit/card-" + colour);
		this.SetButton("CloseButton", null, CloseWindow);
	}

	/// <param name="currency">its picture; null for money</param>
	/// <param name="buy">runs once</param>
	protected void SetPrice(string price, string? currency, Action buy)
	{
		this.SetText("PriceText", price);
		GiftHelper.Show(Node, "CurrencyImage", currency);
		this.SetButton("BuyBtn", null, () =>
		{
			if (!clicked)
			{
				clicked = true;
				buy();
			}
			CloseWindow();
		});
	}

	protected const string Coin = "UI/Common/coin", Diamond = "UI/Common/diamond";

	/// <summary>Pays in diamonds if there are enough, else says where there are more.</summary>
	protected static void PayDiamonds(float price, Action buy) => Pay(price <= Me.Diamond, NewStoreView.TipType.GoBuyGem, buy);

	protected static void PayCoins(int price, Action buy) => Pay(price <= Me.CoinCount, NewStoreView.TipType.GoBuyCoin, buy);

	static void Pay(bool enough, NewStoreView.TipType lack, Action buy)
	{
		if (enough)
			buy();
		else
			NewStoreView.ShowTip(lack);
	}
}
