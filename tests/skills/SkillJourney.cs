/*
 * Follows one player through the real screens: she buys the smoke skill, equips it, raises its
 * level and uses it for a shot. Taps drive the game, while the singletons of the client show
 * whether each step has taken effect, so every step waits for the state that the next one needs.
 */
using Engine;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public class SkillJourney
{
	[Fact]
	public void A_player_buys_a_skill_puts_it_into_a_slot_and_uses_it_in_a_match()
	{
		using var game = new GameUnderTest("skills");
		game.Register("Ana");
		game.OpenEverything();

		game.Tap("PowerButton");
		game.Until(() => game.CanTap("BackButton"), "the skills");
		game.Picture("skills");
		game.TapSkill(SkillName.Smoke);
		game.Picture("smoke");
		game.Tap("ShopButton");
		game.Picture("bought");
		game.Tap("OKButton");
		Assert.Equal(3, SkillManager.Instance.GetSkillInfo((uint)SkillName.Smoke)!.OwnedCount);
		game.Picture("equip");
		game.Tap("SelectButton");
		// Slots are counted from 0, so 1 is the second.
		game.Until(() => SkillManager.Instance.OnGroove((uint)SkillName.Smoke, GrooveType.ShootGroove) == 1, "the smoke in the second slot");
		game.Wait(1);
		game.TapSkill(SkillName.Smoke);
		game.Tap("UpButton");
		game.Until(() => SkillManager.Instance.GetSkillInfo((uint)SkillName.Smoke)!.SkillLevel == 2, "the second level");
		game.Picture("raised", 0.9);
		game.Tap("BackButton");
		game.ToHub();

		game.Tap("MatchButton");
		game.Until(() => FrameManager.Instance.InBattle && Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING && game.CanTap("SkillButton"), "my first shot");
		game.Picture("bar");
		// Read before the skill is used, because the value must differ while the smoke is active
		// and return to exactly this one after the round.
		var before = GameConfigurations.Instance.GetOppConfig<float>("RobAccuracyOffsetBySkill");
		game.TapSkillKey(SkillName.Smoke);
		game.Until(() => SkillManager.Instance.IsUsingSkill(SkillName.Smoke), "smoke");
		Assert.NotEqual(before, GameConfigurations.Instance.GetOppConfig<float>("RobAccuracyOffsetBySkill"));
		game.Picture("used", 0.4);
		// Of the three bought, one is used up.
		game.Until(() => SkillManager.Instance.GetSkillInfo((uint)SkillName.Smoke)!.OwnedCount == 2, "one less");
		game.Swipe(0.25, new(597, 86), new(770, 400));
		game.Until(() => !SkillManager.Instance.IsUsingSkill(SkillName.Smoke), "the end of the round");
		Assert.Equal(before, GameConfigurations.Instance.GetOppConfig<float>("RobAccuracyOffsetBySkill"));
		Assert.Empty(game.Errors);
	}
}
