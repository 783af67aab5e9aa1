/*
 * Gives the name and icon path of a jersey part, treating each part other than Jersey as shorts.
 */
using Zt4Proto;

namespace ZT4.Client;

public static class JerseyPartHelper
{
	public const int COUNT = 2;

	public static string GetPartName(Part part) => TextManager.Instance[part == Part.Jersey ? "TXT_00072" : "TXT_00073"];

	public static string GetTexPath(Part part, bool clicked) => $"UI/Equipments/typeicon_{(part == Part.Jersey ? "jersey" : "shorts")}{(clicked ? "02" : "01")}";
}
