using Zt4Proto;

namespace ZT4.Client;

/// <summary>Two players in shirts of one colour: on my screen the opponent plays in his second kit.</summary>
public static class SecondKit
{
	/// <summary>Degrees of blue and red. Any green would be lost on the grass.</summary>
	static readonly float[] dyes = [220, 355];

	/// <param name="opponentAppearances">what the opponent wears</param>
	/// <param name="hues">gets the colours of his shirt and shorts</param>
	public static void Choose(Appearance?[] opponentAppearances, float[] hues)
	{
		var mine = new Appearance?[(int)Part.Count];
		EquipManager.Instance.GetMyPlayerAppearances(mine, new float[(int)Part.Count]);
		var (my, opponents) = (KitColours.Of(mine[(int)Part.Jersey]), KitColours.Of(opponentAppearances[(int)Part.Jersey]));
		hues[(int)Part.Jersey] = hues[(int)Part.Shorts] = KitColours.Alike(my, opponents) ? dyes.MaxBy(dye => KitColours.Distance(my, Dye.ColourOf(dye))) : 0;
	}
}
