using Engine;

namespace ZT4.Client;

/// <summary>
/// Puts paint on the opponent's face until the next round begins. The opponent's client doesn't show it, because players don't see their
/// own face.
/// </summary>
public sealed class MChangePlayerModleTexture : MechanismBase
{
	const string TexturePath = "SkillTexture/";

	static bool isFacePainted;

	public override void Apply()
	{
		base.Apply();
		string part = GameConfigurations.Instance.GetMyConfig<string>("Part") ?? "",
			name = GameConfigurations.Instance.GetMyConfig<string>("TextureName") ?? "";
		if (part.Length == 0)
			return;
		if (name.Length == 0)
			EntityGenerator.Instance.OppPlayerHeadReset(part);
		else if (ResourceManager.Instance.Load<Texture>(TexturePath + name) is { } texture)
		{
			EntityGenerator.Instance.OppPlayerChangeTexture(part, texture);
			isFacePainted = true;
		}
	}

	/// <summary>Keeps the paint on the opponent's face when the skill ends. It's removed when the next round begins.</summary>
	public override void Revert() => IsOver = false;

	public static void ResetFaces()
	{
		if (isFacePainted)
			EntityGenerator.Instance.OppPlayerHeadReset();
		isFacePainted = false;
	}
}
