using Zt4Proto;

namespace ZT4.Client;

/// <summary>Changes the colour of the opponent's jersey if both players wear similar colours.</summary>
public static class SecondKit
{
	/// <summary>
	/// The hues in which the opponent's jersey can be dyed, in degrees: blue and red. Green would be hard to see on the grass.
	/// </summary>
	static readonly float[] alternativeHues = [220, 355];

	public static void Choose(Appearance?[] opponentAppearances, float[] hues)
	{
		var myAppearances = new Appearance?[(int)Part.Count];
		EquipManager.Instance.GetMyPlayerAppearances(myAppearances, new float[(int)Part.Count]);
		var myColour = KitColours.Of(myAppearances[(int)Part.Jersey]);
		var opponentColour = KitColours.Of(opponentAppearances[(int)Part.Jersey]);
		hues[(int)Part.Jersey] = hues[(int)Part.Shorts] = KitColours.AreSimilar(myColour, opponentColour)
			? alternativeHues.MaxBy(hue => KitColours.Distance(myColour, Dye.ColourOf(hue)))
			: 0;
	}
}
