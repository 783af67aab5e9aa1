using Engine;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

/// <summary>What the journeys of skills have in common.</summary>
static class SkillSteps
{
	/// <summary>All stadiums, slots and money enough, as after a long time.</summary>
	public static void OpenEverything(this GameUnderTest game)
	{
		var id = DataCenter.Instance.MyId;
		Assert.True(game.Server.World.Do("test", () =>
		{
			var player = game.Server.World.Players[id];
			(player.Stadium, player.Coins, player.Diamonds) = (8, 90000, 900);
			foreach (var slot in player.Slots)
				slot.GrooveState = GrooveState.Opened;
		}));
		game.Restart();
		game.ToHub();
	}

	public static void TapSkill(this GameUnderTest game, SkillName skill) =>
		game.Touch(GameUnderTest.Middle(World.All<VC_SkillItem>().First(i => i.Active && i.GetSkillId() == (uint)skill).Node));

	public static void TapSkillKey(this GameUnderTest game, SkillName skill) =>
		game.Touch(GameUnderTest.Middle(World.All<VC_SkillButton>().First(i => i.Active && i.SkillId == (uint)skill).Node.Find("SkillButton")!));
}
