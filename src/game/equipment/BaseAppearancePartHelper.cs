using Zt4Proto;

namespace ZT4.Client;

/// <summary>Tab pictures of the parts of face and body.</summary>
public static class BaseAppearancePartHelper
{
	/// <summary>Parts with a tab: skin to beard. A tattoo is worn but has none.</summary>
	public const int COUNT = 6;

	static readonly string[] words = ["skin", "hair", "eyes", "glasses", "mouth", "facialhair", "tatoo"];

	public static string GetTexPath(Part part, bool clicked) => $"UI/Equipments/typeicon_{words[part - Part.SkinColor]}{(clicked ? "02" : "01")}";
}
