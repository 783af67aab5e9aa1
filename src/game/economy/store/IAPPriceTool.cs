using System.Globalization;
using System.Text;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Tells in the player's own currency what something would cost, from a price that is known in both.</summary>
public static class IAPPriceTool
{
	/// <param name="itemprice">US dollars</param>
	public static string GetCurrentPriceFormat(NewGiftBag activityStore, float itemprice) =>
		PayManager.Instance.GiftPackPriceInfo.TryGetValue(activityStore.Packid, out var local)
			? GetCurrentPriceFormat(local, activityStore.PackPrice, itemprice)
			: itemprice.ToString(CultureInfo.InvariantCulture);

	/// <param name="nowPriceStr">how the player reads <paramref name="nowPrice"/></param>
	public static string GetCurrentPriceFormat(string nowPriceStr, float nowPrice, float originPrice)
	{
		StringBuilder number = new(), currency = new();
		var firstDigit = -1;
		for (var i = 0; i < nowPriceStr.Length; i++)
			switch (nowPriceStr[i])
			{
				case var digit when char.IsNumber(digit):
					if (firstDigit < 0)
						firstDigit = i;
					number.Append(digit);
					break;
				case '.' when !number.ToString().Contains('.', StringComparison.Ordinal): number.Append('.'); break;
				case ' ' or ',' or '.': break;
				case var sign: currency.Append(sign); break;
			}
		_ = float.TryParse(number.ToString(), NumberStyles.Float, CultureInfo.InvariantCulture, out var local);
		var value = MathF.Ceiling(local / 100 / nowPrice * originPrice * 100).ToString(CultureInfo.InvariantCulture);
		return firstDigit > 0 ? currency + value : value + currency;
	}
}
