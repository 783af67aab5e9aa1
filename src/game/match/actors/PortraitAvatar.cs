using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The character in a portrait. Only the head and the jersey are visible, and costumes are ignored.</summary>
sealed class PortraitAvatar(string skeletonPath, string rootBoneName) : BuildAvatarCharacter(skeletonPath, rootBoneName)
{
	public override void Build(Appearance?[] appearances, float[]? hues, bool isMale, bool rebuild)
	{
		SetGender(isMale);
		foreach (var appearance in appearances)
			ReplacePart(appearance, 0, rebuild);
		CheckModel();
	}

	protected override void StartScript(Node model, string name)
	{
	}

	public override void ReplacePart(Appearance? a, float hue = 0, bool rebuild = false)
	{
		if (a?.part is Part.Jersey or Part.SkinColor or Part.HairDecorate or Part.EyesDecorate or Part.Beard or Part.Eyes
			or Part.Mouth or Part.FaceTattoo)
			base.ReplacePart(a, hue, rebuild);
	}
}
