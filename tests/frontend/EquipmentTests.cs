using Engine;
using Server;
using ZT4.Client;

namespace Tests;

public class EquipmentTests
{
	const uint Boots = 1202, Helmet = 50101, NumberThree = 62101, Shirt = 60200;

	[Fact]
	public void What_the_player_puts_on_counts_as_the_server_reckons_and_stays_on()
	{
		using var game = new GameUnderTest("equipment");
		game.Register("Ana");
		OnServer(game, (world, me) => world.Gifts.Give(me, [new(Boots, 2), new(Helmet, 10), new(NumberThree, 1)], "test"));
		game.Wait(1);
		EquipManager.Instance.FinalAttributes();
		var before = EquipManager.Instance.finalAttr.GetTotalValue();

		EquipManager.Instance.ReplaceEquip(Boots, 0);
		EquipManager.Instance.ReplaceCostumePart(Helmet, false);
		EquipManager.Instance.PrintNumber(Shirt, NumberThree);
		game.Wait(1);
		Assert.True(Tips.Instance.HaveNewEquip(Boots));
		Check();
		Assert.True(EquipManager.Instance.finalAttr.GetTotalValue() > before);

		game.Restart();
		game.ToHub();
		Assert.True(Tips.Instance.HaveNewEquip(Boots));
		Check();
		Assert.Empty(game.Errors);

		void Check()
		{
			var wear = EquipManager.Instance;
			Assert.Equal((true, true, NumberThree), (wear.GetEquipment(Boots)!.isEquiping, wear.CostumePartEquiped(Helmet), wear.GetUsingNumberId(Zt4Proto.Part.Jersey)));
			wear.FinalAttributes();
			OnServer(game, (world, me) => Assert.Equal(world.Outfits.Attributes(me), wear.finalAttr.Values));
		}
	}

	[Fact]
	public void The_catalogue_is_kept_and_fetched_again_when_its_file_is_damaged()
	{
		using var game = new GameUnderTest("catalogue");
		game.Register("Ana");
		var file = Path.Combine(Stored.Folder, "ec.cf");
		var (kept, written, items) = (File.ReadAllBytes(file), File.GetLastWriteTimeUtc(file), EquipManager.Instance.equipments.Count);

		game.Restart();
		game.ToHub();
		Assert.Equal((written, items), (File.GetLastWriteTimeUtc(file), EquipManager.Instance.equipments.Count));

		File.WriteAllBytes(file, kept[..(kept.Length / 2)]);
		game.Restart();
		game.ToHub();
		Assert.Equal(items, EquipManager.Instance.equipments.Count);
		Assert.Equal(kept.Length, new FileInfo(file).Length);
		Assert.Empty(game.Errors);
	}

	static void OnServer(GameUnderTest game, Action<Server.World, Server.Player> action)
	{
		var (world, id) = (game.Server.World, DataCenter.Instance.MyId);
		Assert.True(world.Do("test", () => action(world, world.Players[id])));
	}
}
