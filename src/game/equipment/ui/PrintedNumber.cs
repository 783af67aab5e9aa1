using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The number on a shirt or shorts, in whatever shows one: digits in its colour, or a special number's own picture.</summary>
static class PrintedNumber
{
	/// <param name="number">null hides it</param>
	public static void Show(Component cell, JerseyNumberBaseData? number, string ground = "NumberBG", string digits = "NumberText", string picture = "NumberIcon")
	{
		cell.SetShown(ground, number != null);
		if (number == null)
			return;
		cell.SetPicture(ground, NumberHelper.GetRarityImagePath(number));
		cell.SetText(digits, number.Number.ToString(CultureInfo.InvariantCulture), show: !number.Special);
		cell.SetShown(picture, number.Special);
		if (number.Special)
			cell.SetPicture(picture, NumberHelper.GetIconPath(number));
	}
}
