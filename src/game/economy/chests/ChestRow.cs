/*
 * Fills one row of a chest's contents from a ChestPart: an icon, texts, badges for guaranteed
 * cards and a bar split by chance. Show picks a layout by the number of chances: no bar, a
 * labelled bar, or a taller row with a text list. ColourOf gives the bar and that list matching
 * colours.
 */
using Engine;

namespace ZT4.Client;

/// <summary>Shows a type of item that a chest can contain, with a bar for the chance of each rarity.</summary>
public sealed class ChestRow : Component
{
	const float Gap = 3;

	const float LowHeight = 84, SmallIconSize = 66, TallHeight = 177;

	const int MaxLabelledRarities = 3;

	static readonly string[] colours = ["#63DC5E", "#3FA9F7", "#BC74FF", "#FFC22E", "#FF9C86"];

	public void Show(ChestPart part)
	{
		this.SetSprite("Sign", "UI/kit/" + part.Icon);
		this.ReplaceText("What", part.Name);
		this.ReplaceText("Count", part.Count);
		ShowGuaranteed("SureBlue", part.Sure.ElementAtOrDefault(0));
		ShowGuaranteed("SureViolet", part.Sure.ElementAtOrDefault(1));

		var bar = Node.FindChildRecursive("Bar")!;
		var hasManyRarities = part.Chances.Count > MaxLabelledRarities;
		// Non-breaking spaces keep a chance and its name together, so the text can wrap only
		// between rarities.
		var chances = part.Chances.Select(static (c, i) =>
			$"<color={ColourOf(i)}>{c.Percent}%\u00a0{c.Rarity.Replace(' ', '\u00a0')}</color>");
		this.ReplaceText("Sorts", hasManyRarities ? string.Join("   ", chances) : "");
		bar.Active = part.Chances.Count > 0;
		if (!bar.Active)
		{
			Node.Rect!.Height = LowHeight;
			Node.FindChildRecursive("Sign")!.Rect!.Size = new(SmallIconSize);
			return;
		}
		if (hasManyRarities)
			Node.Rect!.Height = TallHeight;
		// Dividing by the sum fills the bar even if the chances don't add up to 100. With a bar
		// width of 303 and chances of 60 and 30, the segments are 200 and 100 wide, and the second
		// starts at 203.
		float totalPercent = part.Chances.Sum(static c => c.Percent), x = 0, width = bar.Rect!.Width - Gap * (part.Chances.Count - 1);
		for (var i = 0; i < part.Chances.Count; i++)
		{
			var (percent, rarity) = part.Chances[i];
			var segment = UITools.GetItem(bar, i);
			segment.Get<Image>()!.Colour = Colour.Parse(ColourOf(i));
			segment.Rect!.AnchoredPosition = new(x, 0);
			segment.Rect.Width = width * percent / totalPercent;
			x += segment.Rect.Width + Gap;

			// If the name of the rarity doesn't fit into the bar, show only its chance in percent.
			var label = segment.GetBelow<Text>()!;
			label.Node.Active = !hasManyRarities;
			label.Node.Rect!.Width = segment.Rect.Width;
			label.Value = $"{percent}% {rarity}";
			if (label.NaturalSize.X > segment.Rect.Width)
				label.Value = $"{percent}%";
		}
		UITools.HideChild(bar, part.Chances.Count);
	}

	/// <summary>
	/// The colours repeat, so a sixth rarity (index 5) gets the first one again.
	/// </summary>
	static string ColourOf(int rarity) => colours[rarity % colours.Length];

	void ShowGuaranteed(string badge, string? count)
	{
		this.SetShown(badge, count != null);
		if (count != null && Node.FindChildRecursive(badge)?.GetBelow<Text>() is { } text)
			text.Value = count;
	}
}
