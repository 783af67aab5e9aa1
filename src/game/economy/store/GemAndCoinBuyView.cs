using System.Globalization;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows a pack of diamonds or coins before the player buys it.</summary>
public sealed class GemAndCoinBuyView : BuyWindow
{
	public static void Open(GemContentData pack) => ViewManager.Instance.OpenWindow(WindowID.Win_GemOrCoinBuy, [pack]);

	public static void Open(CoSCoinPackData pack) => ViewManager.Instance.OpenWindow(WindowID.Win_GemOrCoinBuy, [pack]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		switch (paras.ElementAtOrDefault(0))
		{
			case GemContentData pack:
				ShowItem(TextManager.Instance[pack.Name], GemOrCoinPack.ImagePath(pack.Icon), DescribeExtras(pack),
					pack.Iscash ? "blue" : "gold", pack.Amount.ToString(CultureInfo.InvariantCulture));
				SetPrice(PayManager.Instance.GemPackPriceInfo.GetValueOrDefault(pack.Id, ""), null,
					() => PayManager.Instance.EngineToAndroid(IdToSku(pack.Id)));
				break;
			case CoSCoinPackData pack:
				ShowItem(TextManager.Instance[$"TXT_Pack_Coins_{pack.CoinPackId}"], GemOrCoinPack.ImagePath($"pack_coins_{pack.CoinPackId}"),
					TextManager.Instance[Texts.CoinsPurpose], "gold", pack.CoinCount.ToString(CultureInfo.InvariantCulture));
				SetPrice(pack.Price.ToString(CultureInfo.InvariantCulture), DiamondIcon,
					() => PayDiamonds(pack.Price, () => Game.Instance.SendExternalMsg(new CoSShopCoinPackMsg { CoinPackId = pack.CoinPackId })));
				break;
		}
	}

	/// <summary>Lists what the player gets in addition to the diamonds, for example ad tickets.</summary>
	static string DescribeExtras(GemContentData pack)
	{
		var tickets = (int)MathF.Round(pack.Price);
		var extras = $"{TextManager.Instance["TXT_AdTicket"]}: {tickets}\nVIP: +{tickets * GemOrCoinPack.VipExpPerTicket}";
		return pack.Doubled ? string.Create(CultureInfo.InvariantCulture, $"{pack.Amount} x 2 = {2 * pack.Amount}\n") + extras : extras;
	}

	/// <summary>Returns the id under which the payment service sells a pack of diamonds or coins.</summary>
	public static string IdToSku(uint id) => PackageInfoManager.HoldsGifts(id) ? "" : PackageInfoManager.GetPackageSku(id) ?? "";
}
