using Engine;
using Server;
using ZT4.Client;
using Player = Server.Player;

namespace Tests;

/// <summary>Sets up players with equipment, and reads what their character wears.</summary>
static class WardrobeSteps
{
	public const uint ParkBall = 1102, ParkBoots = 1202;

	/// <summary>Registers a player and gives them items, currencies and progress. Restarts the game to show the changes.</summary>
	public static void RegisterWith(this GameUnderTest game, Action<Player> change, params (uint Item, int Count)[] gifts)
	{
		game.Register("Ana");
		Assert.True(game.Server.World.RunRequest("test", () =>
		{
			var player = game.Server.World.Players[DataCenter.Instance.MyId];
			(player.Stadium, player.StadiumShown) = (3, 3);
			change(player);
			game.Server.World.Gifts.Give(player, gifts.Select(g => new Grant(g.Item, g.Count)), "test");
		}));
		game.Restart();
		game.ToHub();
	}

	public static void OpenWardrobe(this GameUnderTest game)
	{
		game.Tap("EquipButton");
		game.Until(() => game.Shows("PlayerShowView"), "the wardrobe");
		game.Wait(1);
	}

	/// <summary>Clicks an item in the visible list.</summary>
	public static void TapItem(this GameUnderTest game, uint id) => game.Tap(id.ToString());

	/// <summary>Whether the player's character has a visible mesh with this texture.</summary>
	public static bool Wears(string texture) =>
		ZT4.Client.Player.GetMyPlayer()!.GetModel()!.AllBelow<MeshRenderer>()
			.Any(r => r.Node.ActiveInTree && r.Texture?.Name.EndsWith("/" + texture) == true);

	public static Equipment Item(uint id) => EquipManager.Instance.GetEquipment(id)!;
}
