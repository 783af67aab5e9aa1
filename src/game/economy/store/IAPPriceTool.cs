using System.Globalization;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Converts prices from US dollars to the player's currency. The exchange rate comes from a pack whose price is known in both currencies.
/// </summary>
public static class IAPPriceTool
{
	/// <param name="itemPrice">The price in US dollars</param>
	public static string GetCurrentPriceFormat(NewGiftBag activityStore, float itemPrice) =>
		PayManager.Instance.GiftPackPriceInfo.TryGetValue(activityStore.Packid, out var localPrice)
			? GetCurrentPriceFormat(localPrice, activityStore.PackPrice, itemPrice)
			: itemPrice.ToString(CultureInfo.InvariantCulture);

	public static string GetCurrentPriceFormat(string nowPriceStr, float nowPrice, float originPrice)
	{
		var first = nowPriceStr.AsSpan().IndexOfAnyInRange('0', '9');
		var last = nowPriceStr.AsSpan().LastIndexOfAnyInRange('0', '9');
		if (first < 0 || nowPrice <= 0)
			return originPrice.ToString(CultureInfo.InvariantCulture);

		var currency = string.Concat((nowPriceStr[..first] + nowPriceStr[(last + 1)..]).Where(static c => !char.IsWhiteSpace(c)));
		var value = Math.Ceiling(ParseNumber(nowPriceStr[first..(last + 1)]) / (decimal)nowPrice * (decimal)originPrice)
			.ToString(CultureInfo.InvariantCulture);
		return first > 0 ? currency + value : value + currency;
	}

	/// <summary>Returns a pack's discount in percent, based on the rounded prices that the player sees.</summary>
	/// <param name="fullPrice">The price without the discount, in US dollars</param>
	public static decimal DiscountPercent(NewGiftBag pack, float fullPrice) =>
		PayManager.Instance.GiftPackPriceInfo.TryGetValue(pack.Packid, out var localPrice)
			&& localPrice.AsSpan().ContainsAnyInRange('0', '9')
			&& ParsePrice(GetCurrentPriceFormat(pack, fullPrice)) is > 0 and var localFullPrice
			? (1 - ParsePrice(localPrice) / localFullPrice) * 100
			: (decimal)(1 - pack.PackPrice / fullPrice) * 100;

	static decimal ParsePrice(string price) =>
		ParseNumber(price[price.AsSpan().IndexOfAnyInRange('0', '9')..(price.AsSpan().LastIndexOfAnyInRange('0', '9') + 1)]);

	/// <summary>
	/// Parses a price with any decimal separator. The last separator only starts the cents if one or two digits follow: "1.999" is 1999.
	/// </summary>
	static decimal ParseNumber(string text)
	{
		var separator = text.AsSpan().LastIndexOfAny('.', ',');
		var cents = separator >= 0 && text.Length - separator - 1 is 1 or 2 ? text[(separator + 1)..] : "";
		var integerPart = cents.Length > 0 ? text[..separator] : text;
		return decimal.Parse($"{string.Concat(integerPart.Where(char.IsAsciiDigit))}.{cents}0", CultureInfo.InvariantCulture);
	}
}
