/*
 * Setters that assign through a reference only when the new value differs.
 */
namespace ZT4.UI;

/// <summary>Sets a value and says whether it changed.</summary>
public static class SetPropertyUtility
{
	public static bool SetStruct<T>(ref T current, T value) where T : struct
	{
		if (EqualityComparer<T>.Default.Equals(current, value))
			return false;
		current = value;
		return true;
	}

	public static bool SetClass<T>(ref T? current, T? value) where T : class
	{
		// Two nulls count as equal, and so do separate strings with the same text.
		if (Equals(current, value))
			return false;
		current = value;
		return true;
	}
}
