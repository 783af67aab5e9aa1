using Zt4Proto;

namespace ZT4.Client;

/// <summary>Changes the colour of the opponent's jersey if both players wear similar colours.</summary>
public static class SecondKit
{
	/// <summary>
	/// The hues in which the opponent's jersey can be dyed, in degrees: blue and red. Green would be hard to see on the grass.
	/// </summary>
	static readonly float[] dyes = [220, 355];

	public static void Choose(Appearance?[] opponentAppearances, float[] hues)
	{
		var mine = new Appearance?[(int)Part.Count];
		EquipManager.Instance.GetMyPlayerAppearances(mine, new float[(int)Part.Count]);
		var (my, opponents) = (KitColours.Of(mine[(int)Part.Jersey]), KitColours.Of(opponentAppearances[(int)Part.Jersey]));
		hues[(int)Part.Jersey] = hues[(int)Part.Shorts] = KitColours.Alike(my, opponents)
			? dyes.MaxBy(dye => KitColours.Distance(my, Dye.ColourOf(dye)))
			: 0;
	}
}
