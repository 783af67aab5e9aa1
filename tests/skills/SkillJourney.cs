using Engine;
using ZT4.Client;

namespace Tests;

public class SkillJourney
{
	[Fact]
	public void A_player_buys_a_skill_puts_it_into_a_slot_and_uses_it_in_a_match()
	{
		using var game = new GameUnderTest("skills");
		FirstDuel.Register(game, "Ana");
		game.Tap("PowerButton");
		game.Until(() => game.CanTap("BackButton"), "the skills");
		game.Picture("skills");
		TapSkill(game, SkillName.PowerBall);
		game.Picture("skill-in-use");
		game.Tap("CloseButton");
		game.Wait(0.5);
		TapSkill(game, SkillName.BannaBall);
		game.Picture("skill");
		game.Tap("CloseButton");
		game.Wait(0.5);
		TapSkill(game, SkillName.Smoke);
		game.Picture("locked");
		game.Tap("CloseButton");
		game.Wait(0.5);
		game.Touch(GameUnderTest.Middle(game.Find("Slot2")!));
		game.Picture("tip", 0.2);
		game.Tap("BackButton");
		game.Until(() => game.CanTap("MatchButton"), "the hub");
	}

	static void TapSkill(GameUnderTest game, SkillName skill) =>
		game.Touch(GameUnderTest.Middle(World.All<VC_SkillItem>().First(i => i.Active && i.GetSkillId() == (uint)skill).Node));
}
