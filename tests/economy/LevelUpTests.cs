/*
 * Checks how the client announces a new player level and opens the chest for it. The first test
 * plays real matches until the level rises, then goes through the announcement and the chest back
 * to the hub. The second skips the matches: it renumbers the chests in the client's item list and
 * dispatches the server's messages by hand.
 */
using Engine;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public class LevelUpTests
{
	[Fact]
	public void Reaching_a_new_player_level_shows_the_chest_for_that_level()
	{
		using var game = new GameUnderTest("level-up");
		game.Register("Bea");
		// Stays on the result screen once the level has risen, so that the announcement is still
		// to come. Gives up after six matches.
		for (var match = 0; match < 6 && !PlayerLevelManager.Instance.Upgrade; match++)
		{
			game.PlayUntil(() => game.Shows("Win_Lose(Clone)"), "the end of the match");
			if (!PlayerLevelManager.Instance.Upgrade)
				game.ToHub();
		}

		// Even if the player presses Escape repeatedly, the new level must be announced.
		game.Until(() =>
		{
			// Look for the window before pressing the key, or Escape could close it unseen.
			if (game.Shows("Win_PlayerLevelUpgrade(Clone)"))
				return true;
			Keys.Push("Escape");
			return false;
		}, "the new level");
		game.SaveScreenshot("new-level", 1);
		game.Tap("OpenButton");
		game.OpenChest();
		game.Until(() => game.CanTap("MatchButton"), "the hub after the match");
	}

	/// <summary>Servers can choose their own item IDs, so the client must not depend on them.</summary>
	[Theory]
	[InlineData("level chest")]
	[InlineData("sports bag")]
	public void A_chest_with_another_item_ID_opens_under_its_own_name(string source)
	{
		using var game = new GameUnderTest("renumbered-chest");
		game.Register("Bea");
		const int IdOffset = 100000;
		// Change a copy, so that the server's own catalogue keeps its IDs.
		var items = game.Server.World.Catalogues.Items.Message.Clone();
		foreach (var item in items.Indexes)
			if (item.IndexType == ECSIndexes.Types.IndexType.ChestDrop)
				item.GlobalId += IdOffset;
		ECSIndexHelper.Instance.SetEcxIndex(items);
		// The ID becomes 130101, which matches the renumbered list.
		var chest = new ChestContent { ChestLvId = 30101 + IdOffset, Coin = 100 };

		if (source == "level chest")
		{
			Win_PlayerLevelUpgrade.Open(static () => { });
			MessageDispatcher.Instance.DispatchMessage(new RequestPlayerLvUpReward { Content = chest });
		}
		else
			MessageDispatcher.Instance.DispatchMessage(new AdsReward { AdsId = AdsManager.MainAdsId, Successed = true,
				Chests = { chest } });

		game.Until(() => game.Shows("ChestNameText"), "the chest");
		Assert.Equal("Wooden chest", game.Find("ChestNameText")!.Get<Text>()!.DisplayedText);
	}
}
