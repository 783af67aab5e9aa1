/*
 * Checks that equipment, costume parts and jersey numbers agree between the client, the server and
 * the visible player model. Items are given on the server through OnServer and put on through
 * EquipManager, with a wait in between so that the client has received them before it uses them.
 * The tests of the equipment catalogue instead watch the file ec.cf, whose write time and length
 * reveal whether it was downloaded again.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public class EquipmentTests
{
	/// <summary>
	/// No test gives the player Hairstyle or Jersey, so a newly registered player must be able to
	/// use both.
	/// </summary>
	const uint Boots = 1202, Helmet = 50101, Hairstyle = 20802, NumberThree = 62101, Jersey = 60200;

	[Fact]
	public void Client_and_server_calculate_the_same_player_attributes_from_worn_equipment()
	{
		using var game = new GameUnderTest("equipment");
		game.Register("Ana");
		game.OnServer((world, me) => world.Gifts.Give(me.Player, [new(Boots, 2), new(Helmet, 10), new(NumberThree, 1)], "test"));
		game.Wait(1);
		// FinalAttributes refreshes finalAttr, so it must run before the total is read. This total
		// is for items that are owned but not yet worn.
		EquipManager.Instance.FinalAttributes();
		var totalBefore = EquipManager.Instance.finalAttr.GetTotalValue();

		EquipManager.Instance.ReplaceEquip(Boots, 0);
		EquipManager.Instance.ReplaceCostumePart(Helmet, false);
		EquipManager.Instance.PrintNumber(Jersey, NumberThree);
		game.Wait(1);
		Assert.True(Tips.Instance.HaveNewEquip(Boots));
		CheckAttributes();
		// Relies on CheckAttributes, which has just refreshed finalAttr.
		Assert.True(EquipManager.Instance.finalAttr.GetTotalValue() > totalBefore);

		game.Restart();
		game.ToHub();
		Assert.True(Tips.Instance.HaveNewEquip(Boots));
		CheckAttributes();
		Nothing.In(game.Errors);

		// First makes sure that all three items are in use, because client and server would also
		// agree if both had ignored them. It runs again after the restart, when the client has had
		// to load the equipment anew.
		void CheckAttributes()
		{
			var equipment = EquipManager.Instance;
			Assert.Equal((true, true, NumberThree),
				(equipment.GetEquipment(Boots)!.isEquiping, equipment.CostumePartEquiped(Helmet),
					equipment.GetUsingNumberId(Zt4Proto.Part.Jersey)));
			equipment.FinalAttributes();
			game.OnServer((world, me) => Assert.Equal(world.Outfits.Attributes(me.Player), equipment.finalAttr.Values));
		}
	}

	[Fact]
	public void The_equipment_catalogue_is_only_downloaded_again_if_its_file_is_damaged()
	{
		using var game = new GameUnderTest("catalogue");
		game.Register("Ana");
		var file = Path.Combine(SavedSettings.Folder, "ec.cf");
		var (originalContent, lastWriteTime, itemCount) =
			(File.ReadAllBytes(file), File.GetLastWriteTimeUtc(file), EquipManager.Instance.equipments.Count);

		game.Restart();
		game.ToHub();
		// An unchanged write time shows that nothing was downloaded, and the equal count shows
		// that the stored catalogue could still be read.
		Assert.Equal((lastWriteTime, itemCount), (File.GetLastWriteTimeUtc(file), EquipManager.Instance.equipments.Count));

		// Keeps the first half of the file: of 1001 bytes, 500 remain, as the division rounds
		// down.
		File.WriteAllBytes(file, originalContent[..(originalContent.Length / 2)]);
		game.Restart();
		game.ToHub();
		Assert.Equal(itemCount, EquipManager.Instance.equipments.Count);
		Assert.Equal(originalContent.Length, new FileInfo(file).Length);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Reconnecting_repeats_an_interrupted_download_of_the_equipment_catalogue()
	{
		using var game = new GameUnderTest("catalogue-cut");
		game.Register("Ana");
		var version = Archive.GetEquipConfigVersion();
		// The server has announced a new equipment catalogue, but hasn't sent it yet.
		EquipManager.Instance.ReciveMessage(new Zt4Proto.RequestEquipConfig { Version = version + 1 });
		var lastWriteTime = File.GetLastWriteTimeUtc(Path.Combine(SavedSettings.Folder, "ec.cf"));
		// The announcement alone must not raise the saved version. Otherwise the client would take
		// its old catalogue for the new one after reconnecting.
		Assert.Equal(version, Archive.GetEquipConfigVersion());

		game.Network.Disconnect();
		// Without this wait, ToHub could find the old hub still open before the client has noticed
		// the disconnect.
		game.Until(() => !EquipManager.Instance.Inited, "the disconnect");
		game.ToHub();

		Assert.True(EquipManager.Instance.Inited);
		Assert.Equal(version, Archive.GetEquipConfigVersion());
		// The version is the same as before, so only the later write time proves that the download
		// was repeated.
		Assert.True(File.GetLastWriteTimeUtc(Path.Combine(SavedSettings.Folder, "ec.cf")) > lastWriteTime);
		Nothing.In(game.UnexpectedErrors);
	}

	[Fact]
	public void The_game_announces_that_a_special_jersey_number_has_expired()
	{
		const uint SpecialNumber = 65502;
		using var game = new GameUnderTest("expired-number");
		game.Register("Ana");
		game.OnServer((world, me) => world.Gifts.Give(me.Player, [new(SpecialNumber, 1)], "test"));
		game.Wait(1);
		EquipManager.Instance.PrintNumber(Jersey, SpecialNumber);
		game.Wait(1);
		// The player wins the number on their jersey again. Printed numbers aren't listed in the wardrobe, so this one must not be marked
		// as new.
		Tips.Instance.LookedNumber(SpecialNumber);
		game.OnServer(static (world, me) => world.Gifts.Give(me.Player, [new(SpecialNumber, 1)], "test"));
		game.Wait(1);
		Assert.False(Tips.Instance.NumberHasNew());
		// Leaves the number 60 seconds: enough to restart and find it still in use, and short
		// enough to expire within the 70 seconds allowed below.
		game.OnServer((world, me) => me.Player.Wardrobe.Numbers[SpecialNumber].ExpireTime = (ulong)world.Now + 60);
		game.Restart();
		game.ToHub();
		Assert.Equal(SpecialNumber, EquipManager.Instance.GetUsingNumberId(Zt4Proto.Part.Jersey));

		game.Until(() => EquipManager.Instance.GetUsingNumberId(Zt4Proto.Part.Jersey) == 0, "the number to expire", seconds: 70);

		// The flag must still be set here, since the hub announces the expiry only when it is
		// opened again in the next step.
		Assert.True(EquipManager.Instance.numberExpired);
		ViewManager.Instance.SwitchView(ViewID.MainView);
		game.Tap("confirmBtn");
		game.Until(() => game.Shows("VC_Number"), "the jersey numbers");
		game.SaveScreenshot("numbers", 2);
		// The camera must have moved, so that the lists don't cover the player model.
		Assert.Equal("Cam_Equipment", CameraManager.Instance!.GetCamera(CameraManager.CameraType.Back3DCamera)!.Get<Animator>()!.State);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_new_hairstyle_does_not_remove_the_helmet_of_a_costume()
	{
		using var game = new GameUnderTest("helmet-and-hair");
		game.Register("Ana");
		game.OnServer(static (world, me) => world.Gifts.Give(me.Player, [new(Helmet, 10)], "test"));
		game.Wait(1);
		EquipManager.Instance.ReplaceCostumePart(Helmet, false);
		game.Wait(1);
		EquipManager.Instance.ReplaceBaseAppearance(Hairstyle);
		game.Until(static () => EquipManager.Instance.IsUsingAppearance(Hairstyle), "the new hairstyle");
		game.SaveScreenshot("hub", 1);
		Assert.True(WearsHelmet());
	}

	/// <summary>
	/// Looks at the meshes attached to the model and not at EquipManager, so it also notices if the
	/// client's data is right but the model wasn't updated.
	/// </summary>
	static bool WearsHelmet() =>
		Player.GetMyPlayer()!.GetModel()!.Child("Dummy_hair")!.Children.Any(static c => c.Name == "mesh_costume01_head");

	[Fact]
	public void An_expired_costume_part_disappears_from_the_player_model_immediately()
	{
		using var game = new GameUnderTest("expired-helmet");
		game.Register("Ana");
		game.OnServer(static (world, me) => world.Gifts.Give(me.Player, [new(Helmet, 10)], "test"));
		game.Wait(1);
		EquipManager.Instance.ReplaceCostumePart(Helmet, false);
		game.Wait(1);
		// Without this check, the test would also pass if the helmet had never appeared.
		Assert.True(WearsHelmet());

		game.OnServer(static (world, me) =>
		{
			// An end time one second in the past lets TakeOffExpired remove the helmet now,
			// without waiting for a real expiry.
			me.Player.Wardrobe.Parts[Helmet].EndTime = world.Now - 1;
			world.Expiry.TakeOffExpired(me);
		});
		game.Wait(1);
		Assert.False(WearsHelmet());
	}
}
