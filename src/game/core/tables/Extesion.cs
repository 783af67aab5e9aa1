/*
 * Tests string prefixes by comparing character codes, independent of the current culture.
 */
namespace ZT4.Client;

public static class Extesion
{
	public static bool HasPrefix(this string str, string str2) => str.StartsWith(str2, StringComparison.Ordinal);
}
