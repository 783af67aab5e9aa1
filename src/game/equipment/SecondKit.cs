using Zt4Proto;

namespace ZT4.Client;

/// <summary>Two players in one shirt: on my screen the opponent plays in his second kit.</summary>
public static class SecondKit
{
	/// <summary>Degrees by which its colours are turned: red becomes blue. Any green would be lost on the grass.</summary>
	const float Turned = 220;

	/// <param name="his">what the opponent wears</param>
	/// <param name="hues">gets the colours of his shirt and shorts</param>
	public static void Choose(Appearance?[] his, float[] hues)
	{
		var mine = new Appearance?[(int)Part.Count];
		EquipManager.Instance.GetMyPlayerAppearances(mine, new float[(int)Part.Count]);
		var same = his[(int)Part.Jersey] is { } shirt && shirt.texture == mine[(int)Part.Jersey]?.texture;
		hues[(int)Part.Jersey] = hues[(int)Part.Shorts] = same ? Turned : 0;
	}
}
