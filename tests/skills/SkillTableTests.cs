/*
 * Feeds small handwritten skill tables to a SkillManager and checks what it makes of them. Each
 * test passes the text of Skill.csv to Read, which writes it with two fixed companion tables into
 * a temporary folder, opens that folder in Assets and returns a new manager. Log lines are
 * collected from the constructor until Dispose, so a test can count reported errors. Assets is
 * shared by the whole process, so Dispose opens the normal content folder again before it deletes
 * the temporary one.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public sealed class SkillTableTests : IDisposable
{
	readonly string folder = Directory.CreateTempSubdirectory("penalty-skills-").FullName;
	readonly List<string> log = [];

	public SkillTableTests() => Base.Log.Written += AddToLog;

	void AddToLog(string kind, string text) => log.Add($"{kind}: {text}");

	public void Dispose()
	{
		Base.Log.Written -= AddToLog;
		GameProgram.Stop();
		Assets.Open(ServerUnderTest.ContentFolder);
		Directory.Delete(folder, recursive: true);
	}

	SkillManager Read(string skills)
	{
		Directory.CreateDirectory(Path.Combine(folder, "DataDesign"));
		void Write(string name, string text) => File.WriteAllText(Path.Combine(folder, "DataDesign", name), text);
		Write("Skill.csv", skills);
		Write("Skill_EffectInst.csv",
			"id,skill,step,type,note,trigger,expression\n101,,,401,,,\n102,,,410,,MsgBallShooted,\n103,,,499,,,\n104,,,what,,,\n");
		Write("Skill_Enhancement.csv",
			"skill_id,row,level,param1,param2,param3,param4,param5,param6,param7,param8,param9\n7,,2,25%,3,,,,,,,\n0,,1,9,,,,,,,,\n");
		Assets.Open(folder);
		return new();
	}

	/// <summary>
	/// Commas separate the effects of a group and "&gt;" separates groups. An empty entry between
	/// commas is skipped silently, but an unknown effect such as 999, or nothing after "&gt;",
	/// costs one error and leaves no group behind.
	/// </summary>
	[Theory]
	[InlineData("\"101,102>102\"", "101 102|102", 0)]
	[InlineData("\"101,,102\"", "101 102", 0)]
	[InlineData("\"101,999\"", "101", 1)]
	[InlineData("999>101", "101", 1)]
	[InlineData("101>", "101", 1)]
	public void The_effects_of_a_skill_keep_their_order_from_the_skill_table(string cell, string groups, int errorCount)
	{
		const string Columns = "EffectInstID,SkillID,MaxLevel,SkillName,TriggerType,TurnType,SkillIcon,CNName,Quality,Description,PassionCost";
		var skill = Read($"{Columns}\n{cell},7,3,,,2,,,,,\n,,,,,,,,,,\n").GetSkillById(7)!;
		Assert.Equal(groups, string.Join('|', skill.MechanismGroups.Select(g => string.Join(' ', Ids(g)))));
		Assert.Equal(errorCount, log.Count(l => l.Contains("cant find mechism") || l.Contains("mechanism is empty")));

		static IEnumerable<int> Ids(MechanismGroup group)
		{
			// Removing the first mechanism brings the next one to the front, until First returns
			// null. This empties the group, so it can be read only once.
			while (group.First() is { } mechanism)
			{
				yield return mechanism.Id;
				group.RemoveMechanism(mechanism);
			}
		}
	}

	[Fact]
	public void A_missing_column_in_a_skill_table_is_reported()
	{
		Assert.Equal("DataDesign/Skill.csv:2: no column SkillName",
			Assert.Throws<InvalidDataException>(() => Read("MaxLevel,SkillID\n3,7\n").GetSkillById(7)).Message);
	}

	[Fact]
	public void The_level_of_a_skill_stays_between_1_and_the_maximum_from_the_skill_table()
	{
		const string Columns = "MaxLevel,SkillID,TurnType,SkillIcon,EffectInstID,SkillName,TriggerType,CNName,Description,Quality,PassionCost";
		var manager = Read(Columns + "\n3,7,5,,,,,,,,\n");
		var skill = manager.GetSkillById(7)!;
		Assert.Equal((3, 0, Zt4Proto.SkillType.Unknow, true), (skill.MaxLevel, skill.Quality, skill.SkillType, skill.IsItemSKill));
		skill.SkillLevel = 0;
		Assert.Equal(1, skill.SkillLevel);
		skill.SkillLevel = 9;
		Assert.Equal(3, skill.SkillLevel);
		// The growth table has a row for skill 7 at level 2 only. Its level 1 row belongs to skill
		// 0, so the next lookup finds nothing.
		Assert.Equal("25%", manager.GetGrowthData(7, 2)?.param1);
		Assert.Null(manager.GetGrowthData(7, 1));
	}
}
