/*
 * Reads the content tables as plain CSV rows and compares them with each other, with the texts and
 * with the tuning script, mostly without starting a game. Rows loads a table, and each test
 * collects the faulty entries before it fails, so one run lists them together. Cells are strings,
 * and numbers are parsed only where a test calculates with them.
 */
using ZT4.Client;
using System.Globalization;
using System.Text.RegularExpressions;
using Base;

namespace Tests;

/// <summary>Checks that tables and texts are consistent where neither the client nor the server would notice an error.</summary>
public partial class TableTests
{
	/// <summary>
	/// Matches whatever a translator must keep: braces with their content, even if unclosed, single
	/// closing braces, %s and %d, backslash sequences, bars and tags.
	/// </summary>
	[GeneratedRegex(@"\{[^}]*\}?|\}|%[sd]|\\.?|\||<[^>]*>")]
	private static partial Regex Placeholders();

	/// <summary>
	/// The sign may stand before or after the number and may be the full-width one. The number is
	/// in group 1 for "25 %" and in group 2 for "%25".
	/// </summary>
	[GeneratedRegex(@"(\d+)\s?[%％]|[%％]\s?(\d+)")]
	private static partial Regex Percentages();

	[GeneratedRegex(@"\d+")]
	private static partial Regex Numbers();

	[GeneratedRegex(@"type:\w+")]
	private static partial Regex ObstacleTypes();

	[GeneratedRegex(@"count:(\d+)")]
	private static partial Regex ObstacleCounts();

	static List<Csv.Row> Rows(string table) => Csv.Read(Path.Combine(ServerUnderTest.ContentFolder, table + ".csv")).Rows;

	/// <summary>
	/// The tables use a decimal point, whatever the culture of the computer is.
	/// </summary>
	static double ParseNumber(string cell) => double.Parse(cell, CultureInfo.InvariantCulture);

	/// <summary>
	/// The order matters: the first language serves as the English reference for placeholders.
	/// </summary>
	static readonly string[] languages = [.. Rows("DataDesign/Languages").Select(static r => r["name"])];

	[Fact]
	public void Every_translation_contains_the_placeholders_of_the_English_text()
	{
		List<string> faults = [];
		foreach (var row in Rows("DataDesign/MTF"))
			foreach (var language in languages)
			{
				// Each cell is reported for its first fault only. The length is counted in text
				// elements, so a letter with a combining accent counts as one. A limit that isn't
				// a number is not checked.
				var text = row[language];
				if (string.IsNullOrWhiteSpace(text))
					faults.Add($"{row["id"]}, {language}: missing");
				else if (!PlaceholdersIn(text).SequenceEqual(PlaceholdersIn(row[languages[0]])))
					faults.Add($"{row["id"]}, {language}: other placeholders than in English");
				else if (int.TryParse(row["length limit"], out var limit) && new StringInfo(text).LengthInTextElements > limit)
					faults.Add($"{row["id"]}, {language}: longer than {limit}");
			}
		Assert.True(faults.Count == 0, string.Join('\n', faults));

		// Sorting lets a translation use the placeholders in another order, but each must occur as
		// often as in English.
		static IEnumerable<string> PlaceholdersIn(string text) =>
			Placeholders().Matches(text).Select(static m => m.Value).Order(StringComparer.Ordinal);
	}

	[Fact]
	public void The_chances_of_random_rewards_add_up_to_1()
	{
		// Pairs each chance with the name of the draw it belongs to. Bags and the target game are
		// one draw per table, while a bet has its chances in one cell, such as "0.5|0.3|0.2".
		var groups = Rows("server/chest-odds").Select(static r => ($"chest {r["chest_id"]}, {r["group"]}", ParseNumber(r["odds"])))
			.Concat(Rows("server/lottery").Select(static r => ($"wheel {r["type"]}", ParseNumber(r["rate"]))))
			.Concat(Rows("server/bags").Select(static r => ("bag", ParseNumber(r["odds"]))))
			.Concat(Rows("server/target-game").Select(static r => ("target game", ParseNumber(r["odds"]))))
			.Concat(Rows("server/bets")
				.SelectMany(static r => r["chances"].Split('|').Select(c => ($"bet {r["rule_id"]}", ParseNumber(c)))));
		// The tolerance allows for the rounding errors of adding decimal fractions.
		Nothing.In(groups.GroupBy(static g => g.Item1, static g => g.Item2)
			.Where(static g => Math.Abs(g.Sum() - 1) > 1e-6).Select(static g => g.Key));

		// Chance times payout is the average return on a stake. A chance of 0.5 that pays 2
		// returns 1 and passes, while one that pays 2.02 returns 1.01 and fails.
		Assert.DoesNotContain(Rows("server/bets"), static bet =>
			bet["chances"].Split('|')
				.Zip(bet["odds"].Split('|'), static (chance, pays) => ParseNumber(chance) * ParseNumber(pays)).Max() > 1.005);
	}

	[Fact]
	public void The_reward_chances_shown_to_players_match_the_actual_chances()
	{
		var texts = Rows("DataDesign/MTF").ToDictionary(static r => r["id"]);
		List<string> faults = [];
		foreach (var chest in Rows("server/chest-odds").GroupBy(static r => r["chest_id"]))
			Compare($"TXT_Chest_{chest.Key}_Intro", chest.Select(static r => r["odds"]));
		var wheelRows = Rows("server/lottery").Where(static r => r["type"] == "1").ToList();
		Compare(Texts.TaskWheelRules, wheelRows.Select(static r => r["rate"]));
		// The text must also name the amount of each prize. An amount of 1 may be left out.
		foreach (var language in languages)
			foreach (var amount in wheelRows.Select(static r => r["count"]).Where(static c => c != "1"))
				if (!Numbers().Matches(texts[Texts.TaskWheelRules][language]).Any(m => m.Value == amount))
					faults.Add($"{Texts.TaskWheelRules}, {language}: does not name the prize of {amount}");
		Assert.True(faults.Count == 0, string.Join('\n', faults));

		// Adds a fault for each language whose text shows other percentages than the table. Empty
		// texts are skipped here, but an id without a row in the text table throws.
		void Compare(string id, IEnumerable<string> odds)
		{
			// Chances are compared as sorted whole percentages, so the text may list them in
			// another order. Math.Round takes halves to the even number: 0.125 becomes 12, not 13.
			var actualChances = string.Join(' ', odds.Select(static o => (int)Math.Round(100 * ParseNumber(o))).Order());
			foreach (var language in languages)
			{
				var shownChances = string.Join(' ', Percentages().Matches(texts[id][language])
					.Select(static m => int.Parse(m.Groups[1].Length > 0 ? m.Groups[1].Value : m.Groups[2].Value)).Order());
				if (shownChances != actualChances && texts[id][language].Length > 0)
					faults.Add($"{id}, {language}: shows {shownChances} instead of {actualChances}");
			}
		}
	}

	[Fact]
	public void Chest_descriptions_list_the_same_rewards_in_every_language()
	{
		List<string> faults = [];
		// A description is faulty if its rewards differ from the English ones, or if the parser
		// finds a part without a name or a chance without a rarity. Empty translations are
		// skipped.
		foreach (var row in Rows("DataDesign/MTF").Where(static r => r["id"].StartsWith("TXT_Chest_") && r["id"].EndsWith("_Intro")))
			foreach (var language in languages.Where(l => row[l].Length > 0))
				if (DescribeChances(row[language]) is var shownChances && (shownChances != DescribeChances(row["English"])
					|| ChestPart.Parse(Lines(row[language])).Exists(static p =>
					p.Name.Length == 0 || p.Chances.Any(static c => c.Rarity.Length == 0))))
					faults.Add($"{row["id"]}, {language}: {shownChances}");
		Assert.True(faults.Count == 0, string.Join('\n', faults));

		// The cells contain line breaks as a backslash and an n, but the parser is given real
		// ones.
		static string Lines(string cell) => cell.Replace("\\n", "\n");

		// Reduces a description to what doesn't depend on the language. Names and rarities are
		// translated, so they are left out, and only the digits of a count are kept.
		static string DescribeChances(string cell) => string.Join("; ", ChestPart.Parse(Lines(cell)).Select(static p =>
			$"{p.Icon} {string.Join('-', Numbers().Matches(p.Count))} {string.Join(' ', p.Sure)} "
			+ string.Join(' ', p.Chances.Select(static c => c.Percent))));
	}

	/// <param name="column">The column that contains all valid values</param>
	/// <param name="referringColumns">The columns that refer to these values. Empty cells and 0 are allowed</param>
	[Theory]
	[InlineData("server/chest-store.chest_lv_id", "DataDesign/Store_ChestTutorial.chest")]
	[InlineData("server/fan-letters.levelId", "DataDesign/Content_LetterFromFans.id")]
	[InlineData("server/jerseys.id", "server/jerseys.pair_id")]
	[InlineData("server/numbers.number_id", "server/numbers.next_rank_number_id")]
	[InlineData("server/leagues.league_lv", "server/league-rewards.league_lv")]
	[InlineData("DataDesign/IconColor.colour", "server/clubs.flag1_color", "server/clubs.flag2_color")]
	[InlineData("DataDesign/GeoLite2-Country-Locations-en.country_iso_code", "server/clubs.nation", "DataDesign/Languages.country")]
	public void References_between_content_tables_are_valid(string column, params string[] referringColumns)
	{
		var known = Cells(column).ToHashSet();
		Nothing.In(referringColumns.SelectMany(Cells).Where(cell => cell is not ("" or "0") && !known.Contains(cell)));

		// The name must have the form "table.column" with a single dot. Otherwise it yields no
		// cells, and nothing would be checked for a referring column.
		static IEnumerable<string> Cells(string column) =>
			column.Split('.') is [var table, var title] ? Rows(table).Select(r => r[title]) : [];
	}

	[Fact]
	public void Every_entry_in_the_item_table_refers_to_an_existing_skill_or_piece_of_equipment()
	{
		// Maps each kind of item to the ids that exist in its table.
		var known = new (string Kind, string Table, string Id)[]
		{
			("equipment", "server/equipment", "equip_id"), ("skill", "server/skills", "skill_id"),
			("appearance", "server/base-appearances", "base_appearance_id"), ("costume_part", "server/costume-parts", "part_id"),
			("costume", "server/costumes", "costume_id"), ("jersey", "server/jerseys", "id"), ("jersey_number", "server/numbers", "number_id"),
		}.ToDictionary(static k => k.Kind, static k => Rows(k.Table).Select(r => r[k.Id]).ToHashSet());
		// Chest drops have no id column of their own. Their id is the chest followed by the level
		// in two digits, so chest 3 with level 7 gives "307".
		known["chest_drop"] = [.. Rows("server/chest-drops").Select(static r => $"{r["chest_id"]}{int.Parse(r["level"]):00}")];
		// Items of a kind that isn't in the dictionary are not checked.
		Nothing.In(Rows("server/items").Where(i => known.TryGetValue(i["indexType"], out var ids) && !ids.Contains(i["index"]))
			.Select(static i => i["globalId"]));
	}

	[Fact]
	public void The_tables_of_client_and_server_contain_the_same_leagues()
	{
		// The columns are paired by position, because client and server name them differently. A
		// column added to one list needs its counterpart at the same place in the other.
		string[] clientColumns = ["league_lv", "name", "group", "up_ratio", "down_ratio", "icon", "coin_award_per_m", "gems"],
			serverColumns = ["league_lv", "name", "per_group_max_count", "per_group_up_ratio", "per_group_down_ratio", "icon",
				"coin_award_per_m", "division_gemprize"];
		// Compares the cells as text and row by row, so the leagues must also be in the same
		// order.
		Assert.Equal(ReadColumns("server/leagues", serverColumns), ReadColumns("DataDesign/League", clientColumns));

		static IEnumerable<string> ReadColumns(string table, string[] titles) =>
			Rows(table).Select(row => string.Join(' ', titles.Select(title => row[title])));
	}

	[Fact]
	public void The_skill_tables_contain_every_level_of_each_skill()
	{
		// A skill without any rows counts as 0 levels and is reported. Extra rows are accepted.
		var levels = Rows("DataDesign/Skill_Enhancement").CountBy(static r => r["skill_id"]).ToDictionary();
		Nothing.In(Rows("DataDesign/Skill").Where(s => levels.GetValueOrDefault(s["SkillID"]) < int.Parse(s["MaxLevel"]))
			.Select(static s => s["SkillName"]));
	}

	[Fact]
	public void Every_clothing_model_has_a_list_of_its_bones()
	{
		var script = File.ReadAllText(Path.Combine(ServerUnderTest.ContentFolder, "GameConfigurations.lua"));
		const string Ball = "14";
		// The script is searched as text for ["model"], so the key must be written with these
		// quotes and brackets. A cell can name several models, separated by a bar or semicolon.
		Nothing.In(Rows("server/appearances").Where(static a => a["part"] != Ball).SelectMany(static a => a["model"].Split('|', ';'))
			.Where(model => model.Length > 0 && !script.Contains($"[\"{model}\"]")).Distinct());
	}

	[Fact]
	public void Every_career_level_has_a_name() => Assert.Equal([],
		Rows("DataDesign/PVE").Select(static task => $"TXT_PVE_Name_{task["Base_Num"]}")
			.Except(Rows("DataDesign/MTF").Select(static text => text["id"])));

	[Fact]
	public void No_career_task_has_more_obstacles_than_the_game_can_place()
	{
		const int MaxObstacles = 9;
		Nothing.In(Rows("DataDesign/PVE").Where(static level => CountObstacles(level) > MaxObstacles)
			.Select(static level => $"{level["Base_Num"]}-{level["Sub_Num"]}"));

		// Obstacles can be in the five advanced parameters or in the parameter of the mode itself.
		// Within a "blocked" part, each group with a type adds its count, or 1 if it has none:
		// "type:a,count:3;type:b" makes 3 + 1 = 4.
		static int CountObstacles(Csv.Row level) => Enumerable.Range(1, 5)
			.Select(i => (level[$"Advanced_Type{i}"], level[$"Advanced_Param{i}"]))
			.Append((level["Mode"], level["Param"]))
			.Where(static part => part.Item1 == "blocked").SelectMany(static part => part.Item2.Split(';'))
			.Where(static group => ObstacleTypes().IsMatch(group))
			.Sum(static group => ObstacleCounts().Match(group) is { Success: true } count ? int.Parse(count.Groups[1].Value) : 1);
	}
}
