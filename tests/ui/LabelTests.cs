/*
 * Checks how text is measured, cut, wrapped, coloured and drawn on a curve, along with a few UI
 * helpers. Each test parses a small XML template, copies it into the live canvas through
 * AddToCanvas and reads the result back. Most wrapping tests rely on AreasOf, which gives one area
 * per line touched by a character range, so a single area means the range was not split. Some
 * tests need frames to process queued input, while the layout tests read their values directly.
 * xUnit creates a new instance for each test case, so each one starts with a fresh canvas.
 */
using Engine;
using ZT4.Client;
using static ZT4.Client.CheckCodingFormat;

namespace Tests;

public class LabelTests : IDisposable
{
	readonly ScreensUnderTest screens = new();

	public void Dispose() => screens.Dispose();

	/// <summary>
	/// Needs the canvas that the screens field has created. The null-forgiving operator hides a
	/// missing component here, so a wrong T shows up only when the test uses the result.
	/// </summary>
	static T AddToCanvas<T>(string xml) where T : class => Template.Parse(xml).Copy(Canvas.Main!.Node).Get<T>()!;

	/// <summary>
	/// The budget is 5. In "ab中cde", a and b take 1 each, 中 takes 2 and c takes 1, so d no longer
	/// fits. In the ASCII case each "?" counts as 2: "a?b" is 4 wide and the next "?" would make 6.
	/// An emoji that doesn't fit into the remaining 3 is dropped whole instead of being cut in
	/// half.
	/// </summary>
	[Theory]
	[InlineData(CodingType.UTF8, "ab中cde", "ab中c")]
	[InlineData(CodingType.ASCII, "a?b?cd", "a?b")]
	[InlineData(CodingType.Unicode, "éé中ab", "éé中a")]
	[InlineData(CodingType.Wide, "Дым中a", "Дым中")]
	[InlineData(CodingType.UTF8, "ab😀", "ab")]
	public void Wide_characters_count_twice_when_measuring_text_length(CodingType coding, string typed, string truncatedText) =>
		Assert.Equal(truncatedText, Cut(typed, coding, 5));

	/// <summary>
	/// The limit of 4 counts widths, not characters: a, 中 and b use 1 + 2 + 1, so the second 中 is
	/// refused although the value has only three characters.
	/// </summary>
	[Fact]
	public void A_text_field_rejects_emojis_and_long_text()
	{
		var field = AddToCanvas<UIInputField>("""<UIInputField characterLimit="4" with="CheckCodingFormat"/>""");
		field.Focus();
		Keys.Type("a✂😀中b中");
		screens.RunFrames();
		Assert.Equal("a中b", field.Value);

		// Starts empty so that the last assertion also proves that the callback ran. The field is
		// already full, so typing "c" must report the unchanged text.
		var reportedValue = "";
		field.Get<CheckCodingFormat>()!.onChangeValueCallBack += t => reportedValue = t;
		Keys.Type("c");
		screens.RunFrames();
		Assert.Equal("a中b", reportedValue);
	}

	/// <summary>
	/// The short text fits into 200 units and keeps its natural size. The long one must get exactly
	/// that width with the same height, which shows that it was shrunk and not wrapped.
	/// </summary>
	[Fact]
	public void Text_that_is_too_wide_is_shrunk_to_fit_its_line()
	{
		var text = AddToCanvas<Text>("""<Text fontSize="40" with="ContentFitter"/>""");
		UITools.AdaptText(text, "short", 200);
		var naturalSize = text.Node.Rect!.Size;
		Assert.Equal(text.NaturalSize, naturalSize);
		UITools.AdaptText(text, "a much longer text than before", 200);
		Assert.Equal((200, naturalSize.Y), (text.Node.Rect.Width, text.Node.Rect.Height));
		Assert.True(text.BestFit);
	}

	/// <summary>
	/// Filling lines greedily would fail here. In the first case the first sentence has 9
	/// characters and the line holds 13, so 4 characters of the second sentence would move up. The
	/// break must come after the sentence instead, leaving the 12 characters of the second one
	/// together.
	/// </summary>
	[Theory]
	[InlineData("接続が切れました。もう一度お試しください。", "もう一度お試しください。", 13)]
	[InlineData("ゆっくりスワイプすると、ボールは高く飛ぶ。", "ボールは高く飛ぶ。", 14)]
	[InlineData("このリーグに到達するとダイヤがもらえます。", "ダイヤがもらえます。", 15)]
	[InlineData("无法连接，请检查你的网络设置。", "请检查你的网络设置。", 11)]
	public void Chinese_and_Japanese_lines_end_with_a_sentence_or_phrase_if_possible(string text, string secondLine, int charactersPerLine)
	{
		const int FontSize = 30;
		// A full-width character is as wide as the font size, so 13 characters need 390 units. The
		// 2 extra units leave a little room for rounding.
		var label = AddToCanvas<Text>($"""<Text size="{charactersPerLine * FontSize + 2} 200" fontSize="{FontSize}" wrap="true"/>""");
		label.Value = text;
		Assert.Single(label.AreasOf(text.IndexOf(secondLine), secondLine.Length));
		Assert.Equal(2, label.AreasOf(0, text.Length).Count);
	}

	[Theory]
	[InlineData("このナンバーを赤いシャツにプリントしますか？", "プリント")]
	[InlineData("このシャツの色は「プリント」しますか？", "プリント")]
	public void Japanese_loanwords_are_not_split_across_lines(string sentence, string word)
	{
		const int FontSize = 30;
		var start = sentence.IndexOf(word);
		// Tries each width at which a plain break would fall inside the word. For the first
		// sentence, the word starts at index 13 and has 4 characters, so lines of 14, 15 and 16
		// characters are tested.
		for (var charactersPerLine = start + 1; charactersPerLine < start + word.Length; charactersPerLine++)
		{
			var text = AddToCanvas<Text>($"""<Text size="{charactersPerLine * FontSize + 2} 200" fontSize="{FontSize}" wrap="true"/>""");
			text.Value = sentence;
			Assert.Single(text.AreasOf(start, word.Length));
		}
	}

	/// <summary>The text box has the size of the one in message windows.</summary>
	[Theory]
	[InlineData("Google：このアカウントと連携できませんでした。すでに別のプレイヤーと連携している可能性があります。", "できませんでした", "している")]
	[InlineData("このコードをコピーして、別の端末に貼り付けてください。誰にも見せないでください。コードを持つ人がアカウントを使えます。", "貼り付けて", "ください")]
	[InlineData("この端末は今のアカウントを忘れます。先にコードを保存しないと、進行状況が失われます。", "忘れます", "しないと")]
	[InlineData("歡迎你，Ana！球隊巴士已裝好行李，草坪剛修剪過，球門寬得沒有門將守得住。這是給你的一點見面禮。", "草坪", "門將")]
	public void Words_in_long_Chinese_and_Japanese_messages_are_not_split(string message, params string[] words)
	{
		var text = AddToCanvas<Text>("""<Text size="840 183" fontSize="42" wrap="true"/>""");
		text.Value = message;
		// More than two lines are required so that the message has several breaks at which a word
		// could be split.
		Assert.True(text.AreasOf(0, message.Length).Count > 2);
		Assert.All(words, word => Assert.Single(text.AreasOf(message.IndexOf(word), word.Length)));
	}

	[Fact]
	public void Text_can_contain_clickable_links_and_images()
	{
		var text = AddToCanvas<LinkImageText>("""<LinkImageText size="900 60" fontSize="30" align="Left"/>""");
		var coin = LinkImageText.AssembImage("UI/Common/coin", 40, "white");
		text.Value = $"Go <a href=one>here</a> or <color=#FF0000>to</color> {coin} <a href=two>there</a>!";
		List<string> clickedLinks = [];
		text.onHrefClick += clickedLinks.Add;
		screens.RunFrames();
		// The indices count visible characters without the tags: 4 is in "here", 9 is in "or" and
		// 17 is in "there". Tapping 9 must not add a link.
		foreach (var character in new[] { 4, 9, 17 })
		{
			var (low, high) = text.AreasOf(character, 1)[0];
			// The middle of the character's area is in the text's own coordinates, so it is
			// converted to world and then to screen coordinates before the tap.
			screens.Tap(Canvas.Main!.WorldToScreen(text.Node.ToWorld(new((low + high) / 2, 0))));
		}
		Assert.Equal(["one", "two"], clickedLinks);
		var image = text.Node.Children[0].Rect!;
		Assert.Equal(new(40), image.Size);
		// The image must lie in the gap between the "t" of "to" (11) and the "there" link (17), so
		// the text has to reserve space for it.
		Assert.InRange(image.Node.LocalPosition.X, text.AreasOf(11, 1)[0].Max.X, text.AreasOf(17, 1)[0].Min.X);
		Assert.NotNull(image.Node.Get<Image>()!.Sprite);
	}

	/// <summary>
	/// At 30 units per character, 7 full-width characters fit into 214 units. "これは長いです" fills the
	/// first line exactly, so without a rule for punctuation the second line would start with "。".
	/// </summary>
	[Theory]
	[InlineData("Wednesday afternoon")]
	[InlineData("これは長いです。次の文章は、「改行」の試しです。")]
	[InlineData("The keeper: -15% power")]
	public void Lines_break_between_words_and_never_before_closing_punctuation(string words)
	{
		var text = AddToCanvas<Text>($"""<Text fontSize="30" size="214 400" wrap="true" bestFit="false" value="{words}"/>""");
		List<char> lineStarts = [];
		// The largest float makes the first measured character count as a line start. After that,
		// a character starts a line if its top is more than 1 unit below the top of the current
		// line. Characters without a single area are skipped.
		var lineTop = float.MaxValue;
		for (var i = 0; i < words.Length; i++)
			if (text.AreasOf(i, 1) is [var area] && area.Max.Y < lineTop - 1)
			{
				lineStarts.Add(words[i]);
				lineTop = area.Max.Y;
			}
		Assert.True(lineStarts.Count > 1);
		// The "1" stands for the text "-15%", which must not be separated after its minus sign.
		Assert.DoesNotContain(lineStarts, character => "。、」1".Contains(character));
		Assert.All(text.AreasOf(0, words.Length), area => Assert.True(area.Max.X - area.Min.X <= 214.5f));
	}

	/// <summary>
	/// Six characters of 30 units fit into 185, so greedy wrapping would leave "放" alone. The last
	/// two must stay together. In the English case, the last 7 characters are " for it" with its
	/// leading space, so "it" can't be alone either.
	/// </summary>
	[Theory]
	[InlineData("スタジアム解放", 185, 2)]
	[InlineData("Watch the ball and dive for it", 370, 7)]
	public void The_last_line_of_wrapped_text_is_never_a_single_character_or_short_word(string words, int width, int unsplitCharacters)
	{
		var text = AddToCanvas<Text>($"""<Text fontSize="30" size="{width} 400" wrap="true" bestFit="false" value="{words}"/>""");
		Assert.Equal(2, text.AreasOf(0, words.Length).Count);
		Assert.Single(text.AreasOf(words.Length - unsplitCharacters, unsplitCharacters));
	}

	[Theory]
	[InlineData("ผู้รักษาประตูพุ่งไปทางซ้ายแต่ลูกบอลลอยเข้ามุมบนขวาอย่างสวยงามทำให้ทีมเจ้าบ้านชนะ")]
	[InlineData("Go😀😀😀😀😀😀😀😀😀😀😀😀😀😀ooooooooooooooooooooooooooooooooal")]
	public void Text_without_spaces_wraps_without_splitting_characters(string words)
	{
		// Sweeps 36 widths from 150 to 395 so that the breaks fall at many different positions in
		// the same text.
		for (var width = 150; width < 400; width += 7)
		{
			var text = AddToCanvas<Text>($"""<Text fontSize="30" size="{width} 900" wrap="true" bestFit="false" value="{words}"/>""");
			Assert.All(text.AreasOf(0, words.Length), area => Assert.True(area.Max.X - area.Min.X <= width + 0.5f));
			// Two areas for a pair of neighbouring characters mean that a line break lies between
			// them. A line must not start with a Thai vowel sign or tone mark, end with a Thai
			// vowel that is written before its consonant, or cut the surrogate pair of an emoji.
			// On failure, the message shows the break as "|".
			foreach (var i in Enumerable.Range(1, words.Length - 1).Where(i => text.AreasOf(i - 1, 2).Count == 2))
				Assert.False("ัิีึืุู็่้๊๋์ะาำ".Contains(words[i]) || "เแโใไ".Contains(words[i - 1]) || char.IsLowSurrogate(words[i]),
					$"{words[..i]}|{words[i..]}");
		}
	}

	[Fact]
	public void The_fonts_contain_every_character_that_the_game_uses()
	{
		var tables = Directory.EnumerateFiles(Path.Combine(ServerUnderTest.ContentFolder, "DataDesign"), "*.csv").Select(File.ReadAllText);
		// Runes are used instead of chars so that a character outside the basic plane is looked up
		// as one code point and not as two surrogates.
		var characters = string.Concat(tables.Append("∞…€£¥₹₩₺₫฿\u0336").Append("鑫淼婷")).EnumerateRunes().Distinct().ToList();
		// Guards against passing without checking much, for example if the folder held hardly any
		// tables.
		Assert.True(characters.Count > 2000);
		// Comparing with an empty string makes a failure list the missing characters.
		foreach (var font in new[] { "Bold", "Black", "BlackItalic" })
			Assert.Equal("", string.Concat(characters.Where(character => !Text.HasCharacter(character.Value, font))));
	}

	[Fact]
	public void Colour_tags_override_the_text_colour()
	{
		// The tags are escaped so that the XML parser passes them on as text. They are nested: the
		// first closing tag must return to red, and the second to the text's own colour.
		AddToCanvas<Text>("""
			<Text fontSize="90" size="900 200" colour="#000080"
				value="I &lt;color=#FF0000&gt;I &lt;color=#00FF00&gt;I&lt;/color&gt; I&lt;/color&gt; I"/>
			""");
		var quad = Canvas.Main!.Paint()[^1];
		// Cuts the texture into rows of width * 4 bytes, takes the middle row and splits it into
		// pixels of 4 bytes. Only opaque pixels are kept, because the blended edges of the letters
		// would add other colours. The tint of the quad is multiplied in, as when drawing.
		var row = quad.Texture.Pixels.Chunk(quad.Texture.Width * 4).ElementAt(quad.Texture.Height / 2).Chunk(4).Where(pixel => pixel[3] == 255)
			.Select(pixel => $"{pixel[0] * quad.Colour.R:0} {pixel[1] * quad.Colour.G:0} {pixel[2] * quad.Colour.B:0}").ToList();
		// Drops repeated neighbours, so each "I" that the row crosses leaves one entry. #000080
		// appears as "0 0 128".
		Assert.Equal(["0 0 128", "255 0 0", "0 255 0", "255 0 0", "0 0 128"], row.Where((colour, i) => i == 0 || colour != row[i - 1]));
	}

	/// <summary>
	/// A single letter stays upright, hence the factor 0. Two letters lean apart by half a letter
	/// each, and a step of 1 divides that angle by 1.3.
	/// </summary>
	[Theory]
	[InlineData("O", 0, 0)]
	[InlineData("OO", 0, 1)]
	[InlineData("OO", 1, 1 / 1.3f)]
	public void Curved_text_is_centred_at_the_top_of_its_circle(string words, int step, float angleFactor)
	{
		var text = AddToCanvas<CurvedText>($"""
			<CurvedText with="CurvedTextHelper" CurvedTextHelper.step="{step}" fontSize="60" size="600 100" value="{words}"/>
			""");
		var (min, max) = text.AreasOf(0, 1)[0];
		// The circle has a radius of 100. For example, half of a 40-unit letter gives asin(0.2),
		// about 0.201 radians, or 0.155 with a step of 1.
		var halfAngle = MathF.Asin((max.X - min.X) / 2 / 100) * angleFactor;
		Canvas.Main!.Paint();
		var quads = Canvas.Main.Paint().TakeLast(words.Length).ToList();
		Assert.Equal(halfAngle, MathF.Atan2(quads[0].LowerRight.Y - quads[0].LowerLeft.Y, quads[0].LowerRight.X - quads[0].LowerLeft.X), 0.002f);
		Assert.Equal(-halfAngle, MathF.Atan2(quads[^1].LowerRight.Y - quads[^1].LowerLeft.Y, quads[^1].LowerRight.X - quads[^1].LowerLeft.X), 0.002f);
		// The mean of two opposite corners is the centre of a quad, so this is the midpoint
		// between the first and the last letter. It must be at X = 0 for the text to be centred.
		var middle = text.Node.ToLocal(Canvas.Main.ScreenToWorld(
			(quads[0].LowerLeft + quads[0].UpperRight + quads[^1].LowerLeft + quads[^1].UpperRight) / 4));
		Assert.Equal(0, middle.X, 1.5f);
		Assert.Equal(100 * MathF.Cos(halfAngle) - 0.4f * max.Y, middle.Y, 1.5f);
	}

	/// <summary>
	/// Five letters must produce four quads, since two of them share one glyph.
	/// </summary>
	[Fact]
	public void Ligatures_stay_together_in_curved_text()
	{
		AddToCanvas<CurvedText>("""<CurvedText font="BlackItalic" with="CurvedTextHelper" fontSize="60" size="600 100" value="stieg"/>""");
		Assert.Equal(4, Canvas.Main!.Paint().Count);
	}

	/// <summary>
	/// The elements reach 100 and 50 units from their centres, so they overlap below a distance of
	/// 150. At -140 they share 10 units, and at -160 there is a gap of 10.
	/// </summary>
	[Theory]
	[InlineData("-140 0", true)]
	[InlineData("-160 0", false)]
	[InlineData("160 0", false)]
	public void IsOverLap_returns_true_only_if_two_UI_elements_overlap(string at, bool expectedOverlap) =>
		Assert.Equal(expectedOverlap, UITools.IsOverLap(AddToCanvas<UIRect>("""<Node size="200 200"/>"""),
			AddToCanvas<UIRect>($"""<Node size="100 100" at="{at}"/>""")));

	/// <summary>
	/// GetItem adds the four missing rows to the existing one. HideChild hides the rows from index
	/// 3 on without removing them, so asking for row 3 again must show it and leave the count at 5.
	/// </summary>
	[Fact]
	public void Unused_list_rows_are_hidden_and_reused_later()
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
