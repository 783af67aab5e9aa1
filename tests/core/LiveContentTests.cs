/*
 * Edits content files while a game is running and checks that windows, images, texts and tables
 * follow without a restart. Each edit goes through liveContent.Save or its shortcut Change, which
 * runs frames until the log reports the reload and returns the logged lines that aren't infos, so
 * an edit wrapped in Nothing.In must reload without warnings. The tests share one game and one
 * content folder, and several edits stay in place. An edit must therefore not destroy text that
 * another test searches for. The theory at the end damages files on purpose and restores them
 * itself.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public class LiveContentTests(LiveContentFixture liveContent) : IClassFixture<LiveContentFixture>
{
	const string SettingsWindow = "UIPrefab/Window/Settings/Win_Settings.xml",
		HelpWindow = "UIPrefab/Window/Win_Help.xml", ToggleImage = "UI/kit/toggle-on.svg";

	static ViewManager Views => ViewManager.Instance;

	GameUnderTest Game => liveContent.Game;

	/// <summary>
	/// Goes back to the main view first, because an earlier test may have left the shared game
	/// elsewhere. The wait lets the window open before a test looks for its nodes.
	/// </summary>
	void OpenOverTheHub(string window, params object[] paras)
	{
		Views.SwitchView(ViewID.MainView);
		Game.ToHub();
		Views.OpenWindow(window, paras);
		Game.Wait(0.5);
	}

	[Fact]
	public void Editing_a_template_or_style_file_updates_open_windows()
	{
		OpenOverTheHub(WindowID.Win_Help, "Kept");
		// This is a function and not a variable, so the node is looked up again after each reload.
		// A reference from before an edit could belong to a replaced node.
		Text Content() => Game.Find("ContentText")!.Get<Text>()!;

		// The style is added first, so that it exists when the next edit puts its name in front of
		// the text's other styles.
		Nothing.In(liveContent.Change("UIPrefab/styles.xml", "</Styles>", """<marked tag="first"/></Styles>"""));
		Nothing.In(liveContent.Change(HelpWindow, "name=\"ContentText\" style=\"", "name=\"ContentText\" style=\"marked "));
		// "Kept" was passed when the window was opened. It isn't in the template, so seeing it
		// here shows that the reload preserved the window's state.
		Assert.Equal(("first", "Kept"), (Content().Node.Tag, Content().DisplayedText));

		// Only the style file changes this time, so the new tag can reach the text only through
		// its style.
		Nothing.In(liveContent.Change("UIPrefab/styles.xml", "tag=\"first\"", "tag=\"second\""));
		Assert.Equal(("second", "Kept"), (Content().Node.Tag, Content().DisplayedText));

		// The main view lies under the help window. It must be updated too, but without opening a
		// second window or making its button tappable through the window.
		Nothing.In(liveContent.Change("UIPrefab/Views/Main/MainView.xml", "name=\"MatchButton\"", "name=\"MatchButton\" tag=\"saved\""));
		Assert.Equal("saved", Game.Find("MatchButton")!.Tag);
		Assert.Equal(1, Views.windowsCount);
		Assert.False(Game.CanTap("MatchButton"));
	}

	[Fact]
	public void Editing_the_template_of_a_list_row_updates_open_lists()
	{
		OpenOverTheHub(WindowID.Win_Email);
		// The edited file is the template of one row, not of the window. The check needs at least
		// one row in the list, as it looks up a clone of the template.
		Nothing.In(liveContent.Change("UIPrefab/ViewComponet/VC_EmailInfo.xml", "name=\"VC_EmailInfo\"",
			 "name=\"VC_EmailInfo\" tag=\"saved\""));
		Assert.Equal("saved", Game.Find("VC_EmailInfo(Clone)")!.Tag);
	}

	[Fact]
	public void Editing_an_image_file_updates_the_image_on_the_screen()
	{
		OpenOverTheHub(WindowID.Win_Settings);
		var image = Game.Find("NotificationButton")!.Get<Image>()!;
		// Painting now puts the old picture to use, so the check below can't pass merely because
		// the image is loaded for the first time.
		Canvas.Main!.Paint();

		Nothing.In(liveContent.Save(ToggleImage, static c => c.Write(ToggleImage,
			"""<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"><rect width="8" height="8" fill="#f00"/></svg>""")));

		Assert.False(image.Gone);
		// The new picture is plain red, so its first pixel must be 255, 0, 0, 255. It is declared
		// 8 wide, and a texture wider than 8 shows that it was drawn at a higher resolution.
		Assert.Contains(Canvas.Main!.Paint(), static quad => quad.Texture is { Width: > 8, PixelSpan: [255, 0, 0, 255, ..] });
	}

	[Fact]
	public void Edited_content_files_take_effect_without_a_restart()
	{
		Nothing.In(liveContent.Change("DataDesign/MTF.csv", ",OK,", ",Fine,"));
		Assert.Equal("Fine", TextManager.Instance[Texts.Ok]);
		// Tuning values that the game has changed for all matches must survive when the tuning script is reloaded.
		GameConfigurations.Instance.SetMyGlobalConfig("SkipCartasGuid", true);
		Nothing.In(liveContent.Change("GameConfigurations.lua", "p[\"Stat_Power\"]=50", "p[\"Stat_Power\"]=60"));
		Assert.True(GameConfigurations.Instance.GetMyConfig<bool>("SkipCartasGuid"));
		Assert.Equal(60, GameConfigurations.Instance.GetMyConfig<int>("Stat_Power"));

		// The expected name "Fine" comes from the first edit of this test, so this step fails if
		// the text table is no longer changed above.
		Nothing.In(liveContent.Change("DataDesign/Skill.csv", "1,TXT_Skill_PowerBall,", "1,TXT_00116,"));
		Assert.Equal("Fine", SkillManager.Instance.GetSkillById(1)!.SkillName);
	}

	[Fact]
	public void Saving_a_tuning_value_changes_only_one_line_of_the_tuning_script()
	{
		var file = Path.Combine(liveContent.Content.Folder, "GameConfigurations.lua");
		var before = File.ReadAllText(file);
		GameConfigurations.Instance.SetMyConfig("BallGravity", 0.0008f);

		// The values are written inside the callback, because Save clears its log first and then
		// waits for the reload that this write causes.
		liveContent.Save("GameConfigurations.lua",
			static _ => GameConfigurations.Instance.SaveValues(new Dictionary<string, object> { ["BallGravity"] = 0.0008f }));

		var after = File.ReadAllText(file);
		Assert.Equal(before.Split('\n').Length, after.Split('\n').Length);
		// Except leaves the lines that are new in the file. One new line and an unchanged line
		// count mean that one line was replaced.
		Assert.Contains("p[\"BallGravity\"]=0.0008\t", Assert.Single(after.Split('\n').Except(before.Split('\n'))));
		// Restores the script for the other tests and waits until the game has read it again.
		liveContent.Save("GameConfigurations.lua", _ => File.WriteAllText(file, before));
	}

	[Fact]
	public void A_content_table_edited_on_the_server_takes_effect_when_the_player_reconnects()
	{
		const string Table = "server/costumes.csv";
		OpenOverTheHub(WindowID.Win_Help);
		var world = Game.Server.World;

		// Save returns only after a "Reloaded" line that names the file, so the rejected table
		// must produce one as well. The same world afterwards shows that the server went on with
		// its old content.
		Assert.Equal(["error: costumes.csv:2: costume_id is \"x\", not a UInt32"],
			liveContent.Change(Table, "60501,TXT_Suite_Knight", "x,TXT_Tiger_set"));
		Assert.Same(world, Game.Server.World);

		// Searches for the text that the invalid edit left behind, so the two edits can't be
		// swapped.
		liveContent.Change(Table, "x,TXT_Tiger_set", "60501,TXT_Tiger_set");
		Game.ToHub();
		Assert.Equal("TXT_Tiger_set", EquipManager.Instance.GetCostume(60501)!.CostumeName);
		Assert.Equal("Ana", DataCenter.Instance.MyPlayerMsg!.BasicData.Nickname);
	}

	/// <summary>
	/// Maps each file to a function that reads something from it, to be called before and after an
	/// edit. A file that is added to the theory below needs an entry here, or the lookup throws.
	/// The range [..^4] cuts off ".xml", as assets are loaded without extension.
	/// </summary>
	static readonly Dictionary<string, Func<object?>> currentContent = new()
	{
		[SettingsWindow] = static () => Assets.Load<Node>(SettingsWindow[..^4]),
		["UIPrefab/styles.xml"] = static () => Assets.Load<Node>(SettingsWindow[..^4])!.Get<Text>("TitleText")!.Font,
		["UI/kit/tile.svg"] = static () => Assets.Load<Sprite>("UI/kit/tile")!.Size,
		["DataDesign/MTF.csv"] = static () => (string)TextManager.Instance[Texts.Cancel],
		["DataDesign/PVE.csv"] = static () => ReadExcel.GameReadExcelWithArray("DataDesign/PVE")[1, 0],
		["GameConfigurations.lua"] = static () => GameConfigurations.Instance.GetMyConfig<int>("Stat_Power"),
		["Effects/cells.json"] = static () => Assets.Load<string>("Effects/cells"),
		["platform.glb"] = static () => Assets.Load<GlbFile>("platform"),
	};

	/// <summary>
	/// Math.Min in the test reduces this to the number of lines, so the invalid line is appended.
	/// </summary>
	const int EndOfFile = int.MaxValue;

	/// <param name="invalidLine">The invalid line to insert. "*" stands for empty cells up to the last column</param>
	[Theory]
	[InlineData(SettingsWindow, 3, "<Node <", "Win_Settings.xml:3: Name cannot begin")]
	[InlineData("UIPrefab/styles.xml", 5, "<Node <", "UIPrefab/styles.xml:5: ")]
	[InlineData("UI/kit/tile.svg", 1, "<svg <", "UI/kit/tile.svg:1: ")]
	[InlineData("DataDesign/MTF.csv", 4, "TXT_New,1", "DataDesign/MTF.csv:4: 2 cells instead of")]
	[InlineData("DataDesign/MTF.csv", 2, "TXT_New,many,*", "DataDesign/MTF.csv:2: length limit is \"many\"")]
	[InlineData("DataDesign/PVE.csv", EndOfFile, "1,\"2", "a quote isn't closed")]
	[InlineData("GameConfigurations.lua", 1, "= 3", "GameConfigurations:1: unexpected symbol")]
	[InlineData("Effects/cells.json", 1, "{ oops", "Effects/cells.json:1: 'o' is an invalid start")]
	[InlineData("platform.glb", 1, "no model", "platform.glb: this isn't a binary glTF model")]
	public void The_last_valid_version_of_a_content_file_is_used_if_the_new_one_is_invalid(
		string file, int line, string invalidLine, string expectedMessage)
	{
		var path = Path.Combine(liveContent.Content.Folder, file);
		// Keeps the bytes and not the lines, because WriteAllLines could change line endings when
		// the file is restored.
		var (validBytes, contentBefore) = (File.ReadAllBytes(path), currentContent[file]());
		Assert.NotNull(contentBefore);

		var lines = File.ReadAllLines(path).ToList();
		// The header has one comma less than the table has columns. With 10 commas there and 2 in
		// "TXT_New,many,*", the star becomes 8 commas, so the row has the right length and only
		// its length limit is wrong.
		var missingCells = Math.Max(0, lines[0].Count(',') - invalidLine.Count(','));
		lines.Insert(Math.Min(line - 1, lines.Count), invalidLine.Replace("*", new(',', missingCells)));
		var messages = liveContent.Save(file, _ => File.WriteAllLines(path, lines));
		var contentAfter = currentContent[file]();
		// The file is restored before the assertions, so a failed one doesn't leave it damaged for
		// other tests. The messages are a separate list, which this second Save doesn't clear.
		Nothing.In(liveContent.Save(file, _ => File.WriteAllBytes(path, validBytes)));

		Assert.Contains(expectedMessage, Assert.Single(messages));
		Assert.Equal(contentBefore, contentAfter);
	}
}
