using Engine;
using ZT4.Client;

namespace Tests;

public class LevelUpTests
{
	[Fact]
	public void Reaching_a_new_player_level_shows_the_chest_for_that_level()
	{
		using var game = new GameUnderTest("level-up");
		game.Register("Bea");
		for (var match = 0; match < 6 && !PlayerLevelManager.Instance.Upgrade; match++)
		{
			game.Play(() => game.Shows("Win_Lose(Clone)"), "the end of the match");
			if (!PlayerLevelManager.Instance.Upgrade)
				game.ToHub();
		}

		// Even if the player presses Escape repeatedly, the new level must be announced.
		game.Until(() =>
		{
			if (game.Shows("Win_PlayerLevelUpgrade(Clone)"))
				return true;
			Keys.Push("Escape");
			return false;
		}, "the new level");
		game.Picture("new-level", 1);
		game.Tap("OpenButton");
		game.PassChest();
		game.Until(() => game.CanTap("MatchButton"), "the hub after the match");
	}
}
