using Engine;

namespace ZT4.Client;

/// <summary>Shows a type of item that a chest can contain, with a bar for the chance of each rarity.</summary>
public sealed class ChestRow : Component
{
	const float Gap = 3;

	const float LowHeight = 84, SmallIconSize = 66, TallHeight = 177;

	const int MaxLabelledParts = 3;

	static readonly string[] colours = ["#63DC5E", "#3FA9F7", "#BC74FF", "#FFC22E", "#FF9C86"];

	public void Show(ChestPart part)
	{
		this.SetPicture("Sign", "UI/kit/" + part.Icon);
		this.ReplaceText("What", part.Name);
		this.ReplaceText("Count", part.Count);
		ShowGuaranteed("SureBlue", part.Sure.ElementAtOrDefault(0));
		ShowGuaranteed("SureViolet", part.Sure.ElementAtOrDefault(1));

		var bar = Node.FindChildRecursive("Bar")!;
		var many = part.Chances.Count > MaxLabelledParts;
		var sorts = part.Chances.Select(static (c, i) => $"<color={ColourOf(i)}>{c.Percent}%\u00a0{c.Sort.Replace(' ', '\u00a0')}</color>");
		this.ReplaceText("Sorts", many ? string.Join("   ", sorts) : "");
		bar.Active = part.Chances.Count > 0;
		if (!bar.Active)
		{
			Node.Rect!.Height = LowHeight;
			Node.FindChildRecursive("Sign")!.Rect!.Size = new(SmallIconSize);
			return;
		}
		if (many)
			Node.Rect!.Height = TallHeight;
		float whole = part.Chances.Sum(static c => c.Percent), at = 0, room = bar.Rect!.Width - Gap * (part.Chances.Count - 1);
		for (var i = 0; i < part.Chances.Count; i++)
		{
			var (percent, sort) = part.Chances[i];
			var piece = UITools.GetItem(bar, i);
			piece.Get<Image>()!.Colour = Colour.Parse(ColourOf(i));
			piece.Rect!.AnchoredPosition = new(at, 0);
			piece.Rect.Width = room * percent / whole;
			at += piece.Rect.Width + Gap;

			// If the name of the rarity doesn't fit into the bar, show only its chance in percent.
			var chance = piece.GetBelow<Text>()!;
			chance.Node.Active = !many;
			chance.Node.Rect!.Width = piece.Rect.Width;
			chance.Value = $"{percent}% {sort}";
			if (chance.NaturalSize.X > piece.Rect.Width)
				chance.Value = $"{percent}%";
		}
		UITools.HideChild(bar, part.Chances.Count);
	}

	static string ColourOf(int sort) => colours[sort % colours.Length];

	void ShowGuaranteed(string badge, string? count)
	{
		this.SetShown(badge, count != null);
		if (count != null && Node.FindChildRecursive(badge)?.GetBelow<Text>() is { } text)
			text.Value = count;
	}
}
