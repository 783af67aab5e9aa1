using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the number on a jersey.</summary>
static class PrintedNumber
{
	/// <param name="number">The number to show, or null to hide it</param>
	public static void Show(Component cell, JerseyNumberBaseData? number, string background = "NumberBG",
		string digits = "NumberText", string image = "NumberIcon")
	{
		cell.SetShown(background, number != null);
		if (number == null)
			return;
		cell.SetSprite(background, NumberHelper.GetRarityImagePath(number));
		cell.SetText(digits, number.Number.ToString(CultureInfo.InvariantCulture), show: !number.Special);
		cell.SetShown(image, number.Special);
		if (number.Special)
			cell.SetSprite(image, NumberHelper.GetIconPath(number));
	}
}
