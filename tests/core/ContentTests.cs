/*
 * Searches source code and content files for names with regular expressions and compares them with
 * the names that are defined. FindUnknownNames does this for text IDs, tuning values and screens,
 * and returns one line per unknown name, so an empty string means success. Internal messages are
 * compared in both directions, by sender and receiver. The remaining tests load tables in a
 * HeadlessClient and examine its log for warnings.
 */
using System.Text.RegularExpressions;
using Engine;
using Tests.Net;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

/// <summary>Checks that texts, tuning values, templates and table entries exist if content files or code refer to them.</summary>
public partial class ContentTests
{
	/// <summary>
	/// The parent of the content folder, which also contains src. Folders passed to
	/// FindUnknownNames are relative to it.
	/// </summary>
	static readonly string root = Path.GetDirectoryName(ServerUnderTest.ContentFolder)!;

	// Finds text IDs, except those that are completed at runtime.
	[GeneratedRegex("""\b(TXT_(?>[^",;|<>{}()]+))(?!\{|"\s*(\+|:))""")]
	private static partial Regex TextIds();

	/// <summary>
	/// Captures only names written as literals: GetMyConfig&lt;float&gt;("Stat_Powr") gives
	/// Stat_Powr, but a name held in a variable is not found and thus not checked.
	/// </summary>
	[GeneratedRegex("""Get(?:My|Opp)?(?:Base)?Con(?:fi|i)g<\w+>\("(\w+)"\)""")]
	private static partial Regex UsedTuningValues();

	[GeneratedRegex("""^\tp\["(\w+)"\]=""", RegexOptions.Multiline)]
	private static partial Regex DefinedTuningValues();

	/// <summary>
	/// Captures the class together with the constant, such as ViewID.MainView, because the same
	/// constant name could occur in several of the three classes.
	/// </summary>
	[GeneratedRegex("""(?:OpenWindow|SwitchView|ShowWidget)\(((?:ViewID|WindowID|WidgetID)\.\w+)""")]
	private static partial Regex OpenedScreens();

	// Finds messages that one part of the client sends to another. The group "received" matches if the code receives the message.
	[GeneratedRegex("""(?:(?<received>case|or|is|not|==|!=|Opcode:)\s+)?\bOPCODE_GAME\.(?<name>Msg\w+)""")]
	private static partial Regex ClientMessages();

	/// <summary>Returns all names in content and code that don't exist, with the file and line in which they are used.</summary>
	static string FindUnknownNames(Regex names, IEnumerable<string> known, params string[] folders)
	{
		var set = known.ToHashSet();
		// Group 1 of each pattern must hold the name, and the comparison is case-sensitive. Files
		// are searched line by line, so a call that is split before its name is missed. MTF.csv is
		// left out because it is the text table itself.
		return string.Join('\n',
			from folder in folders
			from file in Directory.EnumerateFiles(Path.Combine(root, folder), "*", SearchOption.AllDirectories)
			where Path.GetExtension(file) is ".csv" or ".xml" or ".cs" && Path.GetFileName(file) != "MTF.csv"
			from line in File.ReadLines(file).Index()
			from System.Text.RegularExpressions.Match name in names.Matches(line.Item)
			where !set.Contains(name.Groups[1].Value)
			select $"{Path.GetRelativePath(root, file)}:{line.Index + 1}: no {name.Groups[1].Value}");
	}

	[Fact]
	public void Every_text_id_used_by_the_game_is_in_the_text_table()
	{
		var texts = Base.Csv.Read(Path.Combine(ServerUnderTest.ContentFolder, "DataDesign", "MTF.csv")).Rows.Select(static r => r["id"]);
		var unknown = FindUnknownNames(TextIds(), texts, "content/DataDesign", "content/server", "content/UIPrefab", "src/game",
			"src/protocol");
		Assert.True(unknown.Length == 0, unknown);
	}

	[Fact]
	public void Every_tuning_value_used_in_the_code_is_defined()
	{
		var script = File.ReadAllText(Path.Combine(ServerUnderTest.ContentFolder, "GameConfigurations.lua"));
		var unknown = FindUnknownNames(UsedTuningValues(), DefinedTuningValues().Matches(script).Select(static m => m.Groups[1].Value),
			"src/game");
		Assert.True(unknown.Length == 0, unknown);
	}

	[Fact]
	public void Every_screen_that_the_code_opens_has_a_template()
	{
		var templates = Path.Combine(ServerUnderTest.ContentFolder, "UIPrefab");
		var files = Directory.EnumerateFiles(templates, "*.xml", SearchOption.AllDirectories)
			.Select(f => Path.ChangeExtension(Path.GetRelativePath(templates, f), null)).ToHashSet(StringComparer.OrdinalIgnoreCase);
		(Type Type, string Folder)[] kinds = [(typeof(ViewID), "Views"), (typeof(WindowID), "Window"), (typeof(WidgetID), "GlobalWidget")];
		// A constant is known only if its value names a template in the folder of its class. A
		// constant without a file is therefore reported just like one that doesn't exist, but only
		// if the code opens it.
		var known =
			from ids in kinds
			from id in ids.Type.GetFields()
			where files.Contains($"{ids.Folder}/{id.GetRawConstantValue()}")
			select $"{ids.Type.Name}.{id.Name}";
		var unknown = FindUnknownNames(OpenedScreens(), known, "src/game");
		Assert.True(unknown.Length == 0, unknown);
	}

	[Fact]
	public void Every_internal_message_of_the_client_has_a_sender_and_a_receiver()
	{
		// Any mention of a message without a preceding word or operator from the pattern counts as
		// sending. "case OPCODE_GAME.MsgUseSkill" is a receiver, while the same name as a method
		// argument is a sender. A new way of receiving messages must be added to the pattern.
		var namesByIsReceived = Directory.EnumerateFiles(Path.Combine(root, "src", "game"), "*.cs", SearchOption.AllDirectories)
			.SelectMany(static file => ClientMessages().Matches(File.ReadAllText(file)))
			.ToLookup(static m => m.Groups["received"].Success, static m => m.Groups["name"].Value);
		var (received, sent) = (namesByIsReceived[true], namesByIsReceived[false]);
		var messagesWithClass = typeof(OPCODE_GAME).Assembly.GetTypes()
			.SelectMany(static t => t.GetCustomAttributes(typeof(MessageIdAttribute), false))
			.Select(static id => ((OPCODE_GAME)((MessageIdAttribute)id).MessageId).ToString());
		var triggers = Base.Csv.Read(Path.Combine(ServerUnderTest.ContentFolder, "DataDesign", "Skill_EffectInst.csv")).Rows
			.Select(static r => r["trigger"]);

		// Skill triggers count as receivers, so they need a sender as well. Messages with a class
		// of their own are exempt, since they can be sent without naming the opcode.
		Nothing.In(received.Concat(triggers.Where(static t => t.Length > 0)).Except(sent).Except(messagesWithClass));
		// Messages that exist only to start skill effects. The skill tables can use them, even if they don't at the moment.
		string[] skillTriggers = [nameof(OPCODE_GAME.MsgUseSkill), nameof(OPCODE_GAME.MsgBallPassThrough)];
		Nothing.In(sent.Except(received).Except(triggers).Except(skillTriggers));
	}

	[Fact]
	public void Every_table_loads_without_warnings()
	{
		using var game = new HeadlessClient();
		ReadTables();
		Nothing.In(game.Log.Where(static l => !l.StartsWith("info")));
	}

	static void ReadTables()
	{
		SkillManager.Instance.ReloadTables();
		PVEServer.Instance.LoadLevelSettings();
		VC_Load.LoadDefaultStadiums();
	}

	[Theory]
	[InlineData("DataDesign/PVE.csv", ",target,fixed,", ",targt,fixed,", "no mode \"targt\"")]
	[InlineData("DataDesign/PVE.csv", "type:trash", "type:trahs", "no obstacle \"trahs\"")]
	[InlineData("DataDesign/PVE.csv", "goal:2\"", "goal:0\"", "Shooting_Series needs a time limit and a number of goals or saves")]
	[InlineData("DataDesign/Skill.csv", "\"101,102,", "\"101,192,", "cant find mechism:192")]
	[InlineData("DataDesign/Skill_EffectInst.csv", "\"\"tomato_crack\"\"", "\"\"tomato_crakc\"\"", "no soundName \"tomato_crakc\"")]
	[InlineData("DataDesign/Skill_EffectInst.csv", "[\"\"soundName\"\"]=\"\"March", "[\"\"soundNaem\"\"]=\"\"March", "no tuning value \"soundNaem\"")]
	public void An_invalid_entry_in_a_content_table_is_logged_with_file_and_line(
		string file, string oldText, string newText, string expectedWarning)
	{
		using ContentCopy content = new(file);
		// Change fails if the old text is missing, so a case can't pass unnoticed after the table
		// was edited. It replaces all occurrences, but returns the line of the first, which is
		// where the warning is expected.
		var line = content.Change(file, oldText, newText);
		using var game = new HeadlessClient();
		// Must come before ReadTables, which then reads the changed file. The copy contains only
		// that one file, and the other tables come from the normal content.
		Assets.AddDownloaded(content.Folder);
		ReadTables();
		Assert.Contains($"warn: {file}:{line}: ", string.Join('\n', game.Log.Where(l => l.EndsWith(expectedWarning))));
	}

	[Fact]
	public void Repeatedly_reading_an_unknown_tuning_value_or_message_field_logs_only_one_warning()
	{
		using var game = new HeadlessClient();
		// The second pass repeats both reads. It creates a new message object, so remembering the
		// warning within the message would not be enough to suppress the repetition.
		for (var i = 0; i < 2; i++)
		{
			Assert.Equal(0, GameConfigurations.Instance.GetMyConfig<float>("Stat_Powr"));
			Assert.False(new Zt4Proto.ClientInnerMsg(OPCODE_GAME.MsgSwitchScene).Put("Roots", true).Get<bool>("Roost"));
		}
		Assert.Equal(["warn: No tuning value \"Stat_Powr\"", "warn: MsgSwitchScene has no \"Roost\""],
			game.Log.Where(static l => !l.StartsWith("info")));
	}
}
