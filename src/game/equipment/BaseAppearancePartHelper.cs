using Zt4Proto;

namespace ZT4.Client;

/// <summary>Returns the icons for the parts of the face and body, such as the hair.</summary>
public static class BaseAppearancePartHelper
{
	/// <summary>The number of parts of the face and body that the wardrobe lists. It doesn't list tattoos.</summary>
	public const int COUNT = 6;

	static readonly string[] iconNames = ["skin", "hair", "eyes", "glasses", "mouth", "facialhair", "tatoo"];

	public static string GetTexPath(Part part, bool clicked) => $"UI/Equipments/typeicon_{iconNames[part - Part.SkinColor]}{(clicked ? "02" : "01")}";
}
