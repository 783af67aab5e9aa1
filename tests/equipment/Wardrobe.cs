using Engine;
using Server;
using ZT4.Client;
using Player = Server.Player;

namespace Tests;

/// <summary>A player with something to put on.</summary>
static class Wardrobe
{
	public const uint ParkBall = 1102, ParkBoots = 1202;

	/// <summary>Lets a new player earn things, as if he had played for long, and shows them to him.</summary>
	public static void RegisterWith(this GameUnderTest game, Action<Player> change, params (uint Item, int Count)[] gifts)
	{
		game.Register("Ana");
		Assert.True(game.Server.World.Do("test", () =>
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

	/// <summary>Taps a cell of the list that shows.</summary>
	public static void TapItem(this GameUnderTest game, uint id) => game.Tap(id.ToString());

	/// <summary>Whether the player himself shows something with this picture on it.</summary>
	public static bool Wears(string texture) =>
		ZT4.Client.Player.GetMyPlayer()!.GetModel()!.AllBelow<MeshRenderer>().Any(r => r.Node.ActiveInTree && r.Texture?.Name.EndsWith("/" + texture) == true);

	public static Equipment Item(uint id) => EquipManager.Instance.GetEquipment(id)!;
}
