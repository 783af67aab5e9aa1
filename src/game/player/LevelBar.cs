using Engine;

namespace ZT4.Client;

/// <summary>The bar of a player's level is parted into the matches that the next one needs.</summary>
static class LevelBar
{
	const string Mark = "LoseWindowExpBar";

	/// <param name="length">of the full bar</param>
	/// <param name="height">of the marks in a small bar, which are thinner too; null leaves them as they are</param>
	public static void Part(Node bar, float length, int matches, float? height = null)
	{
		foreach (var old in bar.Children.Where(static c => c.Name.Contains(Mark)).ToArray())
			old.Destroy();
		for (var i = 1; i < matches; i++)
			if (Assets.Spawn("UIPrefab/" + Mark, bar) is { Rect: { } mark })
			{
				mark.AnchoredPosition = mark.AnchoredPosition with { X = length * i / matches };
				if (height is { } low)
					mark.Size = new(mark.Width / 2, low);
			}
	}
}
