/*
 * Checks GameConfigurations, which keeps separate tuning values for the player ("My") and the
 * opponent ("Opp"). Each test creates a CoreUnderTest before it uses the shared instance. Values
 * are changed directly or by Lua lines and then read back as a requested type, or written out as a
 * script and loaded into a separate Lua environment.
 */
using ZT4.Client;

namespace Tests;

public class TuningTests
{
	[Fact]
	public void Ball_physics_and_player_attributes_are_loaded_from_the_tuning_script()
	{
		using var game = new CoreUnderTest();
		var tuning = GameConfigurations.Instance;
		Assert.True(tuning.GetMyConfig<float>("BallGravity") > 0);
		Assert.Equal(50, tuning.GetOppConfig<int>("Stat_Power"));
		// Reading an unknown key gives the default of the type, whereas SetMyConfig throws for
		// one.
		Assert.False(tuning.GetMyConfig<bool>("no such key"));
		Assert.Equal("Dummy_hair", tuning.bonesDic["mesh_hair00"][^1]);
		Assert.Contains("TimeScale", tuning.GetSectionAllKeys("Skill Mechanism Paras"));
	}

	/// <summary>
	/// Halves go to the even neighbour, so 2.5 becomes 2 and 3.5 becomes 4. Text that is not a
	/// whole number and values beyond the int range give 0 instead of an exception.
	/// </summary>
	[Theory]
	[InlineData(2.5, 2)]
	[InlineData(3.5, 4)]
	[InlineData(true, 1)]
	[InlineData("12", 12)]
	[InlineData("1.5", 0)]
	[InlineData(1e12, 0)]
	public void Tuning_values_can_be_read_as_integers(object value, int expected)
	{
		using var game = new CoreUnderTest();
		GameConfigurations.Instance.SetMyConfig("Stat_Power", value);
		Assert.Equal(expected, GameConfigurations.Instance.GetMyConfig<int>("Stat_Power"));
	}

	[Fact]
	public void Listeners_are_only_notified_if_a_tuning_value_has_really_changed()
	{
		using var game = new CoreUnderTest();
		var tuning = GameConfigurations.Instance;
		List<string> notifications = [];
		tuning.OnMyConfigChanged += (key, value) => notifications.Add($"{key}={value}");
		tuning.SetMyConfig("TimeScale", 9.8);
		// A difference of 0.000001 counts as no change, while the 0.00002 of the next call is
		// reported. Without this tolerance, rounding noise would notify listeners.
		tuning.SetMyConfig("TimeScale", 9.800001);
		tuning.SetMyConfig("TimeScale", 9.80002);
		tuning.SetMyConfig("IsJumpOpp", true);
		tuning.SetMyConfig("IsJumpOpp", true);
		tuning.SetMyConfig("soundName", "Whistle");
		tuning.SetOppConfig("IsJumpOpp", true);
		tuning.RevertMyConfigToGlobal();
		Assert.Equal(["TimeScale=9.8", "TimeScale=9.80002", "IsJumpOpp=True"], notifications);
		Assert.Throws<KeyNotFoundException>(() => tuning.SetMyConfig("no such key", 1));
	}

	[Fact]
	public void Skill_scripts_cannot_access_files()
	{
		using var game = new CoreUnderTest();
		var tuning = GameConfigurations.Instance;
		// A quote, a backslash, a bracket and a line break would damage a script if values were
		// pasted into it unescaped.
		const string SpecialCharacters = "a\"b\\c]\n";
		var leapingScale = tuning.GetMyConfig<float>("Att_LeapingScale");
		tuning.SetMyConfig("particleName", SpecialCharacters);
		// The lines run together as one function body, so the local Param1 is visible in the
		// second line. Unlike SetMyConfig, a script may add new keys: brandNew becomes true only
		// if io, os and load are all missing. The opponent's values must stay as they were.
		tuning.ChangeMyConfig(
		[
			"\tlocal Param1 = 2",
			"\tp[\"Att_LeapingScale\"]=p[\"Att_LeapingScale\"]*Param1",
			"\tp[\"soundName\"]=p[\"particleName\"]",
			"\tp[\"brandNew\"]=io == nil and os == nil and load == nil",
		], "GetGameConfigurations");
		Assert.Equal(2 * leapingScale, tuning.GetMyConfig<float>("Att_LeapingScale"), 3);
		Assert.Equal(leapingScale, tuning.GetOppConfig<float>("Att_LeapingScale"), 3);
		Assert.Equal(SpecialCharacters, tuning.GetMyConfig<string>("soundName"));
		Assert.True(tuning.GetMyConfig<bool>("brandNew"));
		// Indexing a missing global is a Lua error, which must reach the caller as
		// InvalidDataException.
		Assert.Throws<InvalidDataException>(() => tuning.ChangeMyConfig(["\tp[\"TimeScale\"]=nothing.at.all"], "GetGameConfigurations"));

		tuning.ClearMySection("Skill Mechanism Paras");
		Assert.Equal("", tuning.GetMyConfig<string>("soundName"));
		Assert.Equal(0, tuning.GetMyConfig<float>("TimeScale"));
	}

	[Fact]
	public void A_tuning_script_generated_from_changed_values_can_be_loaded_again()
	{
		using var game = new CoreUnderTest();
		var tuning = GameConfigurations.Instance;
		tuning.SetMyConfig("Stat_Power", 77);
		// The extra line adds one key that the dictionary lacks, hence the count plus one at the
		// end.
		var script = tuning.GenerateLuaByDic(tuning.GetMyParameters(), ["\tp[\"added\"]=true"]);
		Assert.Contains("\tp[\"Stat_Power\"]=77\t--Power: how fast the player's shots are\r\n", script);
		using var lua = new LuaEnv();
		lua.DoString(script, "chunk");
		var reloadedTable = lua.CallForTable("GetGameConfigurations");
		// Lua integers arrive as long, hence 77L.
		Assert.Equal(77L, reloadedTable["Stat_Power"]);
		Assert.Equal(true, reloadedTable["added"]);
		Assert.Equal(tuning.GetMyParameters().Count + 1, reloadedTable.Count);
	}
}
