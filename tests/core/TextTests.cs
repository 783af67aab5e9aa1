/*
 * Checks how texts and numbers reach the player: the choice of language, the loading of tables,
 * escaped line breaks and shortened numbers. Tests that need a running game create a CoreUnderTest
 * and then read singletons such as TextManager. The language is picked when the game starts, so a
 * test prepares Device.Language or SavedSettings first and then creates or restarts the game.
 */
using Engine;
using Google.Protobuf;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public class TextTests
{
	[Theory]
	[InlineData("pt-BR", 2, "Portuguese")]
	[InlineData("sv-SE", 0, "english")]
	[InlineData("zh-CN", 1, "zhs")]
	[InlineData("zh-TW", 12, "zht")]
	[InlineData("zh-Hans-HK", 1, "zhs")]
	[InlineData("th", 15, "Thailand")]
	public void The_system_language_determines_the_default_language(string systemLanguage, int expectedIndex, string nameForServer)
	{
		// Device.Language is static and outlives the game, so the old value is kept here and
		// written back at the end.
		var original = Device.Language;
		Device.Language = systemLanguage;
		using var game = new CoreUnderTest();
		Assert.NotEmpty((string)TextManager.Instance[Texts.Cancel]);
		Assert.Equal(expectedIndex, TextManager.Instance.currentLangType);
		Assert.Equal(nameForServer, TextManager.Instance.GetLangStr());
		Device.Language = original;
	}

	[Fact]
	public void A_chosen_language_is_applied_immediately_and_saved()
	{
		using var game = new CoreUnderTest();
		var texts = TextManager.Instance;
		var english = (string)texts[Texts.Cancel];
		// The name in capitals is refused with exactly one logged error, while the lower-case name
		// is accepted and saved as "Français". Matching is therefore not simply case-insensitive.
		texts.SetLangType("FRANÇAIS");
		Assert.Contains("not supported", game.Errors.Single());
		texts.SetLangType("français");
		Assert.NotEqual(english, texts[Texts.Cancel]);
		Assert.Equal("Français", SavedSettings.GetText("LangType"));
		Assert.Equal("Français", texts.GetLangName(texts.GetCurrLangType()));
		Assert.Equal("", texts["TXT_nothing"]);
	}

	[Fact]
	public void The_selected_language_is_restored_even_if_an_old_version_saved_it_as_a_number()
	{
		using var game = new CoreUnderTest();
		// Simulates a setting stored as an index instead of a name. Index 10 must lead to Japanese
		// after the restart.
		SavedSettings.Set("LangType", 10);
		game.Restart();
		Assert.Equal("Japan", TextManager.Instance.GetLangStr());
		TextManager.Instance.SetLangType("polski");
		game.Restart();
		Assert.Equal("poland", TextManager.Instance.GetLangStr());
	}

	[Fact]
	public void Escaped_line_breaks_in_translated_texts_become_real_line_breaks()
	{
		// This literal holds a backslash and the letter n. Converting to string turns the pair
		// into a line break, while the indexer returns the stored characters unchanged. Without
		// any entries the string is empty, not null.
		var text = new MtfText("id", ["a\\nb", "c"], 0, TextType.None);
		Assert.Equal("a\nb", text);
		Assert.Equal("a\\nb", text[0]);
		Assert.Equal(2, ((List<string>)text).Count);
		Assert.Equal("", (string)new MtfText("id", [], 0, TextType.None));
	}

	[Fact]
	public void Tables_can_be_loaded_from_CSV_and_binary_files()
	{
		using var game = new CoreUnderTest();
		Assert.Equal(2, ReadExcel.GameReadExcel("DataDesign/Emoji", 5).Count);
		Assert.Equal("Base_Num", ReadExcel.GameReadExcelWithArray("Assets/Resources/DataDesign/PVE.bytes")[0, 0]);

		// The data row has four cells but the header only three. The header sets the width, so the
		// grid is 2 by 3 and "beyond" is dropped.
		var sheet = new ExcelDataTable
		{
			Rows =
			{
				new ExcelDataRow { Cells = { "id", "", "x" } },
				new ExcelDataRow { Cells = { "7", "", "é", "beyond" } }
			}
		};
		var folder = Path.Combine(game.Folder, "bundle");
		Directory.CreateDirectory(folder);
		File.WriteAllBytes(Path.Combine(folder, "Two.bytes"), new ExcelDataSet { Tables = { sheet } }.ToByteArray());
		ResourceManager.Instance.CacheAssetBundle("tables", folder);
		var grid = ReadExcel.GameReadExcelWithArray("Two");
		Assert.Equal((2, 3), (grid.GetLength(0), grid.GetLength(1)));
		Assert.Equal("é", grid[1, 2]);
		// Rows uses the first row as column names, which leaves one data row whose "x" is the
		// third cell.
		Assert.Equal("é", ReadExcel.Rows("Two").Single().Text("x"));
		Assert.Throws<FileNotFoundException>(() => ReadExcel.GameReadExcel("DataDesign/Nothing", 1));
	}

	/// <summary>
	/// GetValue starts to shorten at a million, GetValueByK already in the thousands. The unit is
	/// chosen before rounding: 999,999 / 1000 = 999.999 becomes "1000.0K", not "1.0M". 1.25 rounds
	/// up to "1.3M", and exactly two million loses its decimal.
	/// </summary>
	[Theory]
	[InlineData(9_999, "9999", "9999")]
	[InlineData(12_345, "12345", "12.3K")]
	[InlineData(999_999, "999999", "1000.0K")]
	[InlineData(1_250_000, "1.3M", "1.3M")]
	[InlineData(2_000_000, "2M", "2M")]
	public void Large_numbers_are_shortened_on_the_screen(int value, string shortenedFromMillions, string shortenedFromThousands)
	{
		Assert.Equal(shortenedFromMillions, GetValueHelper.Instance.GetValue(value));
		Assert.Equal(shortenedFromThousands, GetValueHelper.Instance.GetValueByK(value));
	}

	[Fact]
	public void Numbers_use_the_decimal_separator_of_the_players_language()
	{
		using var game = new CoreUnderTest();
		TextManager.Instance.Initial();
		TextManager.Instance.SetLangType("deutsch");
		Assert.Equal("1,3M", GetValueHelper.Instance.GetValue(1_250_000));
		// The input keeps its decimal point in every language; only the displayed result gets the
		// comma.
		Assert.EndsWith("+2,5", SkillLook.Bonus(new(), "2.5"));
	}
}
