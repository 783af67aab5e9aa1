using Engine;

namespace ZT4.Client;

/// <summary>Sets a value and says whether it changed.</summary>
public static class SetPropertyUtilityExt
{
	public static bool SetColor(ref Colour current, Colour value) => UI.SetPropertyUtility.SetStruct(ref current, value);

	public static bool SetClass<T>(ref T? current, T? value) where T : class => UI.SetPropertyUtility.SetClass(ref current, value);
}
