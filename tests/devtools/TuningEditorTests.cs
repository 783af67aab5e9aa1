/*
 * Tests the developer tools for tuning values and skills through the game's own window. The first
 * test works on a copy of the content folder and follows the edited values from the input field
 * into the running game, the Lua script, a match and a restarted game, repeating the same checks.
 * The second starts a skill in the practice range and then switches to the keeper's skills.
 */
using ZT4.Client;

namespace Tests;

public class TuningEditorTests
{
	const string Script = "GameConfigurations.lua";
	/// <summary>
	/// Holds quotation marks and the Lua comment marker, which must survive being written to the
	/// script and read back.
	/// </summary>
	const string QuotedText = "a \"b\" -- c";

	/// <summary>
	/// Looks up the instance on each use, because the checks also run after a restart.
	/// </summary>
	static GameConfigurations Settings => GameConfigurations.Instance;

	static void EnterValue(GameUnderTest game, string name, string value)
	{
		// Filters the list first, so that the field "Value" belongs to the wanted entry.
		game.Write("Search", name);
		game.Write("Value", value);
	}

	[Fact]
	public void Edited_tuning_values_take_effect_immediately()
	{
		using ContentCopy content = new();
		using GameUnderTest game = new("values", content.Folder, debug: true);
		var scriptBefore = File.ReadAllLines(Path.Combine(content.Folder, Script));
		game.Register("Mara");
		game.Press("F1");
		game.Tap("Range");
		game.Until(() => FrameManager.Instance.InBattle, "the practice range");
		game.Tap("Values");
		game.SaveScreenshot("list");
		var frameId = FrameManager.Instance.FrameId;

		EnterValue(game, "BallGravity", "0.0009");
		// This is not a number, so the 0.0009 entered before must stay.
		EnterValue(game, "BallGravity", "much");
		EnterValue(game, "IgnoreAccForward", "true");
		EnterValue(game, "soundName", QuotedText);
		game.Write("Search", "");
		game.Tap("Open");
		game.SaveScreenshot("attributes");
		game.Touch(GameUnderTest.CenterOf(game.Find("Diving")!.FindChildRecursive("Knob")!) + new System.Numerics.Vector2(60, 0));
		game.Tap("Open");
		game.Tap("SaveButton");
		game.Tap("alertBtn");
		// The match must have stood still while the values were edited.
		Assert.Equal(frameId, FrameManager.Instance.FrameId);
		game.Press("Escape");

		CheckValues();
		Assert.True(DataCenter.Instance.MyAttributes.Diving > 0);
		var scriptAfter = File.ReadAllLines(Path.Combine(content.Folder, Script));
		// Three values were edited, so three lines may differ. Zip stops at the shorter file,
		// which is why the lengths are compared as well.
		Assert.Equal(3, scriptBefore.Zip(scriptAfter).Count(static pair => pair.First != pair.Second));
		Assert.Equal(scriptBefore.Length, scriptAfter.Length);
		game.Tap("Hub");
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		game.Press("F1");
		game.PlayUntil(() => FrameManager.Instance.InBattle, "a match");
		CheckValues();

		game.Restart();
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		CheckValues();

		static void CheckValues()
		{
			Assert.Equal(0.0009f, Settings.GetMyConfig<float>("BallGravity"));
			Assert.Equal(0.0009f, Settings.GetOppConfig<float>("BallGravity"));
			Assert.True(Settings.GetMyConfig<bool>("IgnoreAccForward"));
			Assert.Equal(QuotedText, Settings.GetMyConfig<string>("soundName"));
		}
	}

	[Fact]
	public void Developers_can_try_all_skills_in_the_practice_range()
	{
		using GameUnderTest game = new("skills", debug: true);
		game.Register("Mara");
		game.Press("F1");
		game.Tap("Skills");
		game.Tap("Range");
		game.Until(() => FrameManager.Instance.InBattle, "the practice range");
		game.Tap("1");
		game.SaveScreenshot("panel");
		Assert.True(SkillManager.Instance.IsUsingSkill((SkillName)1));
		game.Press("S");
		game.Until(() => Game.Instance.GameMode == E_GAME_MODE.EGM_GOALKEEPING && FrameManager.Instance.InBattle && game.Shows("skillGrid"),
			"the keeper's skills");
		game.Tap("Skills");
		Assert.False(game.Shows("skillGrid"));
		Nothing.In(game.UnexpectedErrors);
	}
}
