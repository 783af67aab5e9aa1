using Engine;

namespace ZT4.Client;

/// <summary>Divides a level bar into segments, one for each match that the player needs to reach the next level.</summary>
static class LevelBar
{
	const string MarkTemplate = "LoseWindowExpBar";

	public static void Divide(Node bar, float length, int segmentCount, float? height = null)
	{
		foreach (var old in bar.Children.Where(static c => c.Name.Contains(MarkTemplate)).ToArray())
			old.Destroy();
		for (var i = 1; i < segmentCount; i++)
			if (Assets.Spawn("UIPrefab/" + MarkTemplate, bar) is { Rect: { } mark })
			{
				mark.AnchoredPosition = mark.AnchoredPosition with { X = length * i / segmentCount };
				if (height is { } low)
					mark.Size = new(mark.Width / 2, low);
			}
	}
}
