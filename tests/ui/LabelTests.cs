using System.Numerics;
using Engine;
using ZT4.Client;
using static ZT4.Client.CheckCodingFormat;

namespace Tests;

public class LabelTests : IDisposable
{
	readonly ScreensUnderTest screens = new();

	public void Dispose() => screens.Dispose();

	static T Put<T>(string xml) where T : class => Template.Parse(xml).Copy(Canvas.Main!.Node).Get<T>()!;

	[Theory]
	[InlineData(CodingType.UTF8, "ab中cde", "ab中c")]
	[InlineData(CodingType.ASCII, "a?b?cd", "a?b")]
	[InlineData(CodingType.Unicode, "éé中ab", "éé中a")]
	public void Large_signs_count_twice(CodingType coding, string typed, string kept) => Assert.Equal(kept, Cut(typed, coding, 5));

	[Fact]
	public void A_field_refuses_emoji_and_what_is_too_long()
	{
		var field = Put<UIInputField>("""<UIInputField characterLimit="4" with="CheckCodingFormat"/>""");
		var told = "";
		field.Get<CheckCodingFormat>()!.onChangeValueCallBack += t => told = t;
		field.Focus();
		Keys.Type("a✂😀中b中");
		screens.Frames();
		Assert.Equal("a中b", field.Value);
		Assert.Equal("a中b", told);
	}

	[Fact]
	public void A_text_that_is_too_wide_and_too_high_gives_way_in_its_width_only()
	{
		var text = Put<Text>("""<Text fontSize="40" with="ContentFitter"/>""");
		UITools.AdaptText(text, "short");
		var natural = text.Node.Rect!.Size;
		Assert.Equal(text.NaturalSize, natural);
		UITools.AdaptText(text, "a much longer text than before", 200, 10);
		Assert.Equal((200, natural.Y), (text.Node.Rect.Width, text.Node.Rect.Height));
		Assert.True(text.BestFit);
	}

	[Fact]
	public void Only_the_words_of_a_link_lead_somewhere_and_pictures_stand_in_the_line()
	{
		LinkImageText.funLoadSprite = _ => null;
		var text = Put<LinkImageText>("""<LinkImageText size="900 60" fontSize="30" align="Left" raycastTarget="true"/>""");
		text.Value = $"Go <a href=one>here</a> or <color=#FF0000>to</color> {LinkImageText.AssembImage("coin", 40, "white")} <a href=two>there</a>!";
		List<string> led = [];
		text.onHrefClick += led.Add;
		screens.Frames();
		foreach (var sign in new[] { 4, 9, 17 })
		{
			var (low, high) = text.AreasOf(sign, 1)[0];
			screens.Tap(Canvas.Main!.WorldToScreen(text.Node.ToWorld(new((low + high) / 2, 0))));
		}
		Assert.Equal(["one", "two"], led);
		var picture = text.Node.Children[0].Rect!;
		Assert.Equal(new(40), picture.Size);
		Assert.InRange(picture.Node.LocalPosition.X, text.AreasOf(11, 1)[0].Max.X, text.AreasOf(17, 1)[0].Min.X);
		LinkImageText.funLoadSprite = null;
	}

	[Theory]
	[InlineData("Wednesday afternoon")]
	[InlineData("これは長いです。次の文章は、「改行」の試しです。")]
	public void Lines_break_between_words_and_never_before_a_closing_sign(string words)
	{
		var text = Put<Text>($"""<Text fontSize="30" size="214 400" wrap="true" bestFit="false" value="{words}"/>""");
		List<char> starts = [];
		var top = float.MaxValue;
		for (var i = 0; i < words.Length; i++)
			if (text.AreasOf(i, 1) is [var area] && area.Max.Y < top - 1)
			{
				starts.Add(words[i]);
				top = area.Max.Y;
			}
		Assert.True(starts.Count > 1);
		Assert.DoesNotContain(starts, sign => "。、」".Contains(sign));
		Assert.All(text.AreasOf(0, words.Length), area => Assert.True(area.Max.X - area.Min.X <= 214.5f));
	}

	[Fact]
	public void Rows_of_a_list_are_used_again_and_the_rest_hides()
	{
		var root = Template.Parse("<Node><Node name=\"row\"/></Node>").Copy(Canvas.Main!.Node);
		for (var i = 0; i < 5; i++)
			UITools.GetItem(root, i);
		UITools.HideChild(root, 3);
		Assert.Equal([true, true, true, false, false], root.Children.Select(c => c.Active));
		UITools.GetItem(root, 3);
		Assert.Equal(5, root.Children.Count);
		Assert.True(root.Children[3].Active);
	}
}
