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
		PayManager.Instance.GiftPackPriceInfo.TryGetValue(activityStore.Packid, out var local)
			? GetCurrentPriceFormat(local, activityStore.PackPrice, itemPrice)
			: itemPrice.ToString(CultureInfo.InvariantCulture);

	public static string GetCurrentPriceFormat(string nowPriceStr, float nowPrice, float originPrice)
	{
		var first = nowPriceStr.AsSpan().IndexOfAnyInRange('0', '9');
		var last = nowPriceStr.AsSpan().LastIndexOfAnyInRange('0', '9');
		if (first < 0 || nowPrice <= 0)
			return originPrice.ToString(CultureInfo.InvariantCulture);

		var currency = string.Concat((nowPriceStr[..first] + nowPriceStr[(last + 1)..]).Where(static c => !char.IsWhiteSpace(c)));
		var value = Math.Ceiling(Number(nowPriceStr[first..(last + 1)]) / (decimal)nowPrice * (decimal)originPrice)
			.ToString(CultureInfo.InvariantCulture);
		return first > 0 ? currency + value : value + currency;
	}

	/// <summary>Returns a pack's discount in percent, based on the rounded prices that the player sees.</summary>
	/// <param name="before">The price without the discount, in US dollars</param>
	public static decimal DiscountPercent(NewGiftBag pack, float before) =>
		PayManager.Instance.GiftPackPriceInfo.TryGetValue(pack.Packid, out var now) && now.AsSpan().ContainsAnyInRange('0', '9')
			&& ParsePrice(GetCurrentPriceFormat(pack, before)) is > 0 and var was
			? (1 - ParsePrice(now) / was) * 100
			: (decimal)(1 - pack.PackPrice / before) * 100;

	static decimal ParsePrice(string price) =>
		Number(price[price.AsSpan().IndexOfAnyInRange('0', '9')..(price.AsSpan().LastIndexOfAnyInRange('0', '9') + 1)]);

	/// <summary>
	/// Parses a price with any decimal separator. The last separator only starts the cents if one or two digits follow: "1.999" is 1999.
	/// </summary>
	static decimal Number(string written)
	{
		var mark = written.AsSpan().LastIndexOfAny('.', ',');
		var cents = mark >= 0 && written.Length - mark - 1 is 1 or 2 ? written[(mark + 1)..] : "";
		var whole = cents.Length > 0 ? written[..mark] : written;
		return decimal.Parse($"{string.Concat(whole.Where(char.IsAsciiDigit))}.{cents}0", CultureInfo.InvariantCulture);
	}
}
