/*
 * Checks how texts are split at separators and how country codes convert to names and flags.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public class StringTests
{
	[Theory]
	[InlineData("a\r\nb\r\n", "a|b|")]
	[InlineData("\r\n;a\rb;rest", "||a\rb|")]
	[InlineData("none\r", "")]
	public void Strings_are_split_at_separators_of_any_length(string text, string expected)
	{
		var parts = "";
		// Null and empty separators are ignored. Text after the last separator isn't reported, so
		// "rest" is missing from the second result.
		var count = StringHelper.MakeSeparatorList(text, [null, "", "\r\n", ";"], (all, from, to) => parts += all[from..to] + "|");
		Assert.Equal((expected, expected.Count('|')), (parts, count));
	}

	[Theory]
	[InlineData("DE", "Germany", "DE")]
	[InlineData("??", "other", "ZZ")]
	[InlineData(null, "other", "ZZ")]
	public void Country_codes_convert_to_names_and_flags(string? code, string name, string expectedCode)
	{
		using var game = new CoreUnderTest();
		// Unknown codes and null become "other", which converts back to "ZZ" and still has a flag.
		Assert.Equal(name, CountryInfo.ShortToLong(code));
		Assert.Equal(expectedCode, CountryInfo.LongToShort(name));
		var image = Node.Create("Flag").Add<Image>();
		CountryInfo.SetNationImage(image, code);
		Assert.NotNull(image.Sprite);
	}
}
