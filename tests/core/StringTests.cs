using Engine;
using ZT4.Client;

namespace Tests;

public class StringTests
{
	[Theory]
	[InlineData("", 1)]
	[InlineData("a,b", 2)]
	[InlineData("a,,b", 3)]
	[InlineData(",a,", 3)]
	[InlineData("1,2,3,4,5,6,7,8,9", 9)]
	[InlineData("1,2,3,4,5,6,7,8,9,", 0)]
	public void A_text_splits_into_at_most_nine_parts(string text, int parts)
	{
		var helper = SplitStringHelper.pool.Get();
		if (parts == 0)
		{
			Assert.Equal("ret", Assert.Throws<ArgumentOutOfRangeException>(() => helper.SplitString(text, ',')).ParamName);
			return;
		}
		Assert.Equal(parts, helper.SplitString(text, ','));
		List<string> walked = [];
		while (helper.MoveNext())
			walked.Add(helper.curr.ToString());
		Assert.Equal(text.Split(','), walked);
		SplitStringHelper.pool.Release(helper);
	}

	[Theory]
	[InlineData("a\r\nb\r\n", "a|b|")]
	[InlineData("\r\n;a\rb;rest", "||a\rb|")]
	[InlineData("none\r", "")]
	public void Stretches_end_at_separators_of_any_length(string text, string expected)
	{
		var seen = "";
		var count = StringHelper.MakeSeparatorList(text, [null, "", "\r\n", ";"], (all, from, to) => seen += all[from..to] + "|");
		Assert.Equal((expected, expected.Count('|')), (seen, count));
	}

	[Fact]
	public void Texts_are_cut_and_broken_at_widths()
	{
		using var game = new CoreUnderTest();
		var label = Node.Create("Label").Add<Text>();
		label.FontSize = 20;
		var width = StringHelper.CalculateLengthOfText("mmmmm", label) + 1;
		Assert.Equal("mmmmm", StringHelper.StripLengthWithSuffix("mmmmm", width, label));
		var cut = StringHelper.StripLengthWithSuffix("mmmmmmmmmm", width, label);
		Assert.EndsWith("...", cut);
		Assert.InRange(StringHelper.CalculateLengthOfText(cut, label), width / 2, width + 10);

		Assert.Equal("mmmmm\nmmmmm", StringHelper.StringAutoNewline("mmmmmmmmmmmm", width, label, 10, out var rows));
		Assert.Equal(2, rows);
		Assert.Equal("a\nb\ncd", StringHelper.StringAutoNewline("a\nb\nc\nd", 1000, label, 100, out rows));
		Assert.Equal(3, rows);
	}

	[Theory]
	[InlineData("DE", "Germany", "DE")]
	[InlineData("??", "other", "ZZ")]
	[InlineData(null, "other", "ZZ")]
	public void Countries_have_names_codes_and_flags(string? code, string name, string back)
	{
		using var game = new CoreUnderTest();
		Assert.Equal(name, CountryInfo.ShortToLong(code));
		Assert.Equal(back, CountryInfo.LongToShort(name));
		var image = Node.Create("Flag").Add<Image>();
		CountryInfo.SetNationImage(image, code);
		Assert.NotNull(image.Sprite);
	}
}
