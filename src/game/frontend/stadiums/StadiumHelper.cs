/*
 * Builds resource paths by joining fixed folders with a stadium's background name or its ID,
 * padded to two digits.
 */
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Returns the paths of stadium images.</summary>
public static class StadiumHelper
{
	public static string GetStadiumBgPath(string bg) => "UI/Stadiums_Block/" + bg;

	public static string GetStadiumBgPath(StadiumItem? stadium) => GetStadiumBgPath(stadium?.Bg ?? "");

	public static string GetStadiumIconPath(uint id) => $"UI/Stadiums_Icon/Icon_Stadium{id:00}";
}
