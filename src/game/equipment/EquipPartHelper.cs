/*
 * Looks up the icon path and localised name of a part in a table that is indexed by Part and
 * filled once by the static constructor. It also sizes and places a window from the screen's
 * aspect and the shared offsetX, so a new offset only counts for later UpdateWindowShrink calls.
 */
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Returns the names and icons for types of equipment.</summary>
public static class EquipPartHelper
{
	static readonly (string Icon, string Text)[] parts = new (string, string)[(int)Part.Count];

	public static float offsetX { get; private set; }

	public static void SetOffset(float left) => offsetX = left;

	static EquipPartHelper()
	{
		parts[(int)Part.Jersey] = ("jersey", Texts.Jersey);
		parts[(int)Part.Shorts] = ("shorts", Texts.Shorts);
		parts[(int)Part.Boots] = ("boots", Texts.Boots);
		parts[(int)Part.Armband] = ("armband", Texts.Armband);
		parts[(int)Part.Costume] = ("costume", Texts.Costume);
		// These parts have no icon, and their text ids follow the enum order: SkinColor gets
		// TXT_00090, the next part TXT_00091.
		for (var part = Part.SkinColor; part <= Part.FaceTattoo; part++)
			parts[(int)part] = ("", $"TXT_{90 + (part - Part.SkinColor):00000}");
		parts[(int)Part.Ball] = ("ball", Texts.Ball);
		parts[(int)Part.Gloves] = ("gloves", Texts.Gloves);
	}

	/// <summary>Whether the wardrobe's lists are narrow. They are only wide on screens that are wider than 17:9.</summary>
	public static bool needShrink => ZT4.Application.aspect >= 9 / 17f;

	public static string GetTexPath(Part part) => parts[(int)part].Icon is { Length: > 0 } icon ? $"UI/Equipments/typeicon_{icon}01" : "";

	public static string GetString(Part part) => parts[(int)part].Text is { } id ? TextManager.Instance[id] : "";

	public static void UpdateWindowShrink(UIRect trans)
	{
		trans.Width = needShrink ? 700 : 960;
		// Uses the width set just above: with offsetX 0, 700 gives X = 590 and 960 gives 720.
		trans.AnchoredPosition = trans.AnchoredPosition with { X = offsetX + 240 + trans.Width / 2 };
	}
}
