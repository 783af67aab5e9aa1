/*
 * Checks the tabs and item windows of the wardrobe in one running game, which WardrobeFixture
 * creates and xUnit shares between the tests of this class. What a test wears, prints or combines
 * therefore remains for the next one. Most tests begin with OpenTab, which closes open windows,
 * selects a tab and scrolls the lists to their start. Some also put back what they changed, such
 * as the worn ball or the list of numbers. The expected amounts depend on the gifts in the
 * fixture, so the two must be changed together.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Engine;
using ZT4.Client;
using Zt4Proto;
using static Tests.WardrobeSteps;
using static Tests.WardrobeFixture;

namespace Tests;

public class WardrobeTests(WardrobeFixture wardrobe) : IClassFixture<WardrobeFixture>
{
	readonly GameUnderTest game = wardrobe.Game;

	static uint Diamonds => DataCenter.Instance.MyPlayerMsg!.BasicData.Diamond;

	[Theory]
	[InlineData(1101, "", "", true, false)] // the default ball only has one rank
	[InlineData(1102, "", "14/14", false, true)]
	[InlineData(1103, "Not found yet", "", false, false)]
	[InlineData(1106, "Lantern Arena", "", false, false)]
	public void Each_item_in_the_wardrobe_shows_the_missing_requirements_for_its_next_rank(
		uint id, string requirement, string cards, bool isWorn, bool canUpgrade)
	{
		wardrobe.OpenTab(PlayerShowView.EquipPanelID);
		var cell = id.ToString();
		// An empty string in the data means that the text isn't visible, because TextOf returns ""
		// in that case. Ball 1102, for example, shows no requirement, but 14/14 cards and the
		// upgrade mark.
		Assert.Equal((requirement, cards, isWorn, canUpgrade),
			(wardrobe.TextOf(cell, "AppendText"), wardrobe.TextOf(cell, "FragCountText"),
				wardrobe.IsVisible(cell, "IsEquipingImage"), wardrobe.IsVisible(cell, "CanUpgrageImage")));
	}

	[Fact]
	public void The_buttons_above_the_equipment_list_scroll_to_a_category()
	{
		wardrobe.OpenTab(PlayerShowView.EquipPanelID);
		var view = PlayerShowView.Instance!;
		view.Node.AllBelow<EquipPartButton>().First(k => k.Part == Part.Boots).Get<Button>()!.Click();
		game.Wait(2);
		Assert.Equal((int)Part.Boots, view.currentPart);
		Assert.True(wardrobe.IsVisible(ParkBoots.ToString(), "EquipNameText"));

		// No button is clicked this time. The current part must follow the position of the list,
		// not just the last button.
		view.Node.Get<ScrollRect>("VC_Equips")!.NormalizedPosition = new(0, 1);
		game.Wait(0.1);
		Assert.Equal((int)Part.Ball, view.currentPart);
	}

	[Fact]
	public void Selecting_boots_shows_how_much_faster_they_make_a_shot()
	{
		wardrobe.OpenTab(PlayerShowView.EquipPanelID);
		var view = PlayerShowView.Instance!;
		var before = Speed()[0];
		view.Node.AllBelow<EquipPartButton>().First(k => k.Part == Part.Boots).Get<Button>()!.Click();
		game.Wait(2);
		game.TapItem(ParkBoots);
		game.Wait(0.5);
		// The text must contain exactly two numbers, the new total and the bonus. With 50 before,
		// "53 +3" passes because 53 - 3 = 50. A bonus of 0 is rejected, since it would satisfy the
		// sum without any effect of the boots.
		Assert.True(Speed() is [var speed, var bonus] && bonus != 0 && speed - bonus == before,
			$"{before}, then {string.Join(' ', Speed())}");
		game.Tap("CloseButton");
		game.Wait(0.5);
		view.Node.Get<ScrollRect>("VC_Equips")!.NormalizedPosition = new(0, 1);

		// Reads the whole numbers from the raw text with its colour tags. Digits that touch a
		// letter, another digit or # on the outside are skipped, so "53 <color=#7BE38A>+3</color>"
		// gives 53 and 3, and nothing from the colour code.
		int[] Speed() => [.. Regex.Matches(wardrobe.FindCell("AttrBox1").Get<Text>("AttrText")!.Value, @"(?<![#\w])[+-]?\d+(?!\w)")
			.Select(static m => int.Parse(m.Value, CultureInfo.InvariantCulture))];
	}

	[Fact]
	public void Selecting_a_ball_in_the_wardrobe_does_not_equip_it()
	{
		wardrobe.OpenTab(PlayerShowView.EquipPanelID);
		var before = wardrobe.TextOf("PlayerAttrPanel", "StatText");
		game.TapItem(ParkBall);
		game.Wait(0.5);
		// The total comes first, followed by a positive bonus in a colour tag, such as "40
		// <color=#7BE38A>+3</color>".
		Assert.Matches(@"^\d+ <color=#7BE38A>\+\d+</color>$", wardrobe.FindCell("AttrBox2").Get<Text>("AttrText")!.Value);
		Assert.NotEqual(before, wardrobe.TextOf("PlayerAttrPanel", "StatText"));
		// Looks up the model again on each call, because the selection changes the ball, and
		// returns the part of the texture name after the last slash.
		string BallTexture() => ZT4.Client.Ball.GetBall()!.GetModel()!.GetBelow<MeshRenderer>()!.Texture!.Name.Split('/')[^1];
		Assert.Equal("ball01", BallTexture());

		game.Tap("CloseButton");
		game.Wait(0.5);
		// Closing the window must undo both parts of the preview, the average and the ball itself.
		Assert.Equal((before, "ball_default"), (wardrobe.TextOf("PlayerAttrPanel", "StatText"), BallTexture()));
	}

	[Fact]
	public void Selecting_the_equipped_ball_shows_the_bonus_of_its_next_rank()
	{
		const uint ClubBall = 1101;
		wardrobe.OpenTab(PlayerShowView.EquipPanelID);
		PlayerShowView.Instance!.ShowEquip(Part.Ball);
		game.Wait(2);
		// The ball is worn before it is tapped, so a bonus that appears on selecting it can't come
		// from a change of ball.
		EquipManager.Instance.ReplaceEquip(ParkBall, 0);
		game.Until(static () => Item(ParkBall).isEquiping, "the second ball to be used");
		game.Wait(0.1);
		Assert.True(Ball.GetBall()!.GetModel()!.GetBelow<MeshRenderer>()!.Floats.ContainsKey("sweep"), "The ball isn't highlighted");
		string Average() => wardrobe.TextOf("PlayerAttrPanel", "StatText");
		string Accuracy() => wardrobe.FindCell("AttrBox2").Get<Text>("AttrText")!.Value;
		// Nothing is selected yet, so the accuracy is a bare number and can be parsed whole. After
		// the tap a bonus follows it, and only the part before the first space is parsed.
		var (average, accuracy) = (Average(), int.Parse(Accuracy(), CultureInfo.InvariantCulture));
		game.TapItem(ParkBall);
		game.Wait(0.5);
		Assert.Equal(average, Average());
		// The displayed accuracy must rise by 1 to 10 while the average stays the same. An
		// accuracy of 40 would allow 41 to 50.
		Assert.InRange(int.Parse(Accuracy().Split(' ')[0], CultureInfo.InvariantCulture), accuracy + 1, accuracy + 10);
		game.Tap("CloseButton");
		// Other tests share this player, and one of them expects the default ball to be worn.
		EquipManager.Instance.ReplaceEquip(ClubBall, 0);
		game.Until(static () => Item(ClubBall).isEquiping, "the default ball to be used");
	}

	[Fact]
	public void Clicking_a_wardrobe_tab_closes_an_open_item_window()
	{
		wardrobe.OpenTab(PlayerShowView.EquipPanelID);
		game.TapItem(ParkBall);
		game.Wait(0.5);
		var tabs = PlayerShowView.Instance!.Node.GetBelow<TabPageController>()!;
		// This must be a touch on the tab itself. OpenTab would close the windows on its own and
		// hide a failure.
		game.Touch(GameUnderTest.CenterOf(tabs.GetTabButton(PlayerShowView.JerseyPanelID).Node));
		game.Wait(1);
		Assert.Equal((0, true), (ViewManager.Instance.windowsCount, game.Shows("VC_Jerseys")));
	}

	[Fact]
	public void The_new_colour_of_an_item_is_only_saved_if_the_player_owns_the_item()
	{
		wardrobe.OpenTab(PlayerShowView.EquipPanelID);
		PlayerShowView.Instance!.ShowEquip(Part.Boots);
		game.Wait(2);
		Texture BootsTexture() => Player.GetMyPlayer()!.GetModel()!.Child("Dummy_boot")!.GetBelow<MeshRenderer>()!.Texture!;
		// The preview shows the new colour for both pairs, but after closing only the first keeps
		// the hue 200. The second, of which the fixture gives a single card, must stay at 0.
		foreach (var (id, savedHue) in new[] { (ParkBoots, 200f), (1203u, 0f) })
		{
			game.TapItem(id);
			game.Wait(0.5);
			var originalTexture = BootsTexture();
			game.Find("DyeHueSlider")!.Get<Slider>()!.Value = 200;
			// Compares the pixels, because a new texture object could still have the old colours.
			Assert.NotEqual(originalTexture.Pixels, BootsTexture().Pixels);
			game.Tap("CloseButton");
			game.Wait(0.5);
			Assert.Equal(savedHue, Item(id).DyeHue);
		}
	}

	[Fact]
	public void A_jersey_with_missing_equipment_cards_cannot_be_worn()
	{
		wardrobe.OpenTab(PlayerShowView.JerseyPanelID);
		// The fixture gives only three cards of this jersey, but ten of SecondJersey, which
		// another test prints on.
		VC_JerseyShow.Open(IncompleteJersey);
		game.Wait(0.5);
		Assert.True(wardrobe.IsVisible("JerseyShowWindow(Clone)", "MaskImage"));
		Assert.False(wardrobe.IsVisible("JerseyShowWindow(Clone)", "PrintButton"));
	}

	[Fact]
	public void A_printed_jersey_number_can_be_replaced_or_removed_for_diamonds()
	{
		wardrobe.OpenTab(PlayerShowView.JerseyPanelID);
		void OpenJersey()
		{
			game.TapItem(SecondJersey);
			game.Tap("PrintButton");
		}
		// Reads the client's record of the jersey, where 0 means that no number is printed.
		uint PrintedNumber() => EquipManager.Instance.GetJerseyRecord(SecondJersey)!.NumberId;
		// Remove the changes that are displayed next to the attributes, such as "+3".
		string Attributes() => string.Join(", ", Enumerable.Range(1, 5)
			.Select(i => wardrobe.FindCell($"AttrBox{i}").Get<Text>("AttrText")!.Value.Split(" <")[0].Trim())
			.Append(wardrobe.TextOf("PlayerAttrPanel", "StatText")));

		OpenJersey();
		game.Until(() => game.Shows("SelectNumberWindow(Clone)"), "the numbers");
		game.Wait(0.5);
		// Searches only inside the window, so that a cell with the same number in the wardrobe's
		// own list isn't touched.
		game.Touch(GameUnderTest.CenterOf(game.Find("SelectNumberWindow(Clone)")!.AllBelow<VC_Number>().First(n => n.numberId == GreenOne).Node));
		game.Tap("ConfirmButton");
		game.Until(() => PrintedNumber() == GreenOne, "the one on the jersey");
		game.SaveScreenshot("printed");

		wardrobe.OpenTab(PlayerShowView.NumberPanelID);
		// Counted after the first number has been printed, so only the later steps are measured:
		// replacing it costs one diamond, and removing it costs another.
		var diamonds = Diamonds;
		wardrobe.TapNumber(GreenSeven);
		game.Tap("PrintButton");
		game.Until(() => game.Shows("SelectJerseyWindow(Clone)"), "the jerseys");
		game.Wait(0.5);
		game.SaveScreenshot("shirts");
		var jersey = game.Find("SelectJerseyWindow(Clone)")!.AllBelow<VC_SelectJersey>().First(static j => j.JerseyId == SecondJersey);
		game.Touch(GameUnderTest.CenterOf(jersey.Node));
		game.SaveScreenshot("replace");
		game.Tap("ConfirmButton");
		game.Until(() => PrintedNumber() == GreenSeven, "the seven on the jersey");
		Assert.Equal(diamonds - 1, Diamonds);

		// The preview must show the same attributes that the player has after putting on the jersey.
		wardrobe.OpenTab(PlayerShowView.JerseyPanelID);
		var ownAttributes = Attributes();
		game.TapItem(SecondJersey);
		game.Wait(0.5);
		var preview = Attributes();
		// If the jersey changed no attributes, the comparison after putting it on would pass even
		// without a working preview.
		Assert.NotEqual(ownAttributes, preview);
		game.Touch(GameUnderTest.CenterOf(game.Find("JerseyShowWindow(Clone)")!.FindChildRecursive("Button")!));
		game.Wait(1);
		Assert.Equal((true, preview), (EquipManager.Instance.IsUsingJersey(SecondJersey), Attributes()));

		wardrobe.OpenTab(PlayerShowView.JerseyPanelID);
		// Confirming without choosing another number removes the printed one.
		OpenJersey();
		game.SaveScreenshot("take-off");
		game.Tap("ConfirmButton");
		game.Until(() => PrintedNumber() == 0 && Diamonds == diamonds - 2, "the number to be removed");
		Nothing.In(game.Errors);
	}

	/// <summary>Expired jersey numbers are still listed, but can't be printed.</summary>
	[Fact]
	public void The_print_button_is_disabled_if_the_player_has_no_valid_jersey_number()
	{
		var numbers = EquipManager.Instance.NumberRecords;
		// A copy is needed, because the manager's own list is cleared next and has to be refilled
		// for the other tests.
		var originalNumbers = numbers.ToList();
		numbers.Clear();
		// The count is 1, so only the expiry five seconds ago can be what disables the button.
		numbers.Add(new() { NumberId = 65503, Count = 1, ExpireTime = (ulong)TimeHelper.utcNow - 5 });
		VC_JerseyShow.Open(61201);
		game.Wait(0.5);
		Assert.False(game.Find("PrintButton")!.Get<Button>()!.Interactable);

		ViewManager.Instance.CloseAllWindow();
		numbers.Clear();
		numbers.AddRange(originalNumbers);
	}

	[Fact]
	public void Clicking_a_rarity_button_scrolls_to_the_jersey_numbers_of_that_rarity()
	{
		wardrobe.OpenTab(PlayerShowView.NumberPanelID);
		var buttons = PlayerShowView.Instance!.Node.AllBelow<JerseyNumberRarityButton>().ToList();

		foreach (var button in buttons)
		{
			game.Touch(GameUnderTest.CenterOf(button.Node));
			game.Wait(1);
			// Exactly one button may be highlighted, and it must be the one that was touched.
			Assert.Equal(button, Assert.Single(buttons, static k => k._iconSelected!.Node.Active));
		}
	}

	[Fact]
	public void If_a_special_jersey_number_expires_while_its_window_is_open_a_button_to_get_it_again_appears()
	{
		const uint LaurelNumber = 65503;
		string ButtonText() => game.Find("SpecialButton")!.Get<Button>()!.Label!.Value;
		// The number expires in five seconds. It is still valid at the first check after one
		// second, and has expired at the second check, six seconds later.
		EquipManager.Instance.GetJerseyNumberRecord(LaurelNumber)!.ExpireTime = (ulong)TimeHelper.utcNow + 5;
		VC_NumberShow.Open(LaurelNumber);
		game.Wait(1);
		Assert.Equal(TextManager.Instance[Texts.PrintNumber], ButtonText());

		game.Wait(6);
		Assert.Equal(TextManager.Instance[Texts.GetItem], ButtonText());
		ViewManager.Instance.CloseWindow(WindowID.Win_VC_NumberShow);
	}

	[Fact]
	public void Three_copies_of_a_jersey_number_can_be_combined_into_a_rarer_number()
	{
		wardrobe.OpenTab(PlayerShowView.NumberPanelID);
		game.SaveScreenshot("numbers");
		// The fixture gives five copies, which is enough for the three combined here even if
		// another test has already printed one.
		wardrobe.TapNumber(GreenSeven);
		game.SaveScreenshot("number");
		game.Tap("CombineButton");
		game.Wait(1);
		game.SaveScreenshot("combining", 0);
		game.Until(() => game.Find("CombineNumberResultWindow(Clone)")?.FindChildRecursive("NewImage") is { ActiveInTree: true }, "the new number");
		game.SaveScreenshot("combined");
		game.Touch(new(100, 100));
		game.Until(() => !game.Shows("CombineNumberResultWindow(Clone)"), "the window to close");
		Assert.Equal(1, EquipManager.Instance.GetJerseyNumberRecord(BlueSeven)!.Count);
		// The list must gain a cell for the new number too, not just the record.
		Assert.Contains(game.Find("NumbersCells")!.AllBelow<VC_Number>(), n => n.numberId == BlueSeven);
	}

	[Fact]
	public void Scrolling_to_a_new_hairstyle_or_face_removes_its_badge()
	{
		wardrobe.OpenTab(PlayerShowView.BaseAppearancePanelID);
		var view = PlayerShowView.Instance!;
		// Takes an appearance from the group with the highest part, which the scroll below brings
		// into view.
		var lastAppearanceId = view.Node.AllBelow<VC_SamePartAppearanceShow>().MaxBy(static g => g.part)!.vc_BaseAppearances[0].id;
		Tips.Instance.AddNewBA(lastAppearanceId);

		// A vertical position of 0 is the end of the list, whereas OpenTab scrolls to 1, the
		// start.
		view.Node.Get<ScrollRect>("VC_BaseAppearance")!.NormalizedPosition = new(0, 0);
		game.Wait(4);

		Assert.False(Tips.Instance.HaveNewBA(lastAppearanceId));
	}

	[Fact]
	public void A_hairstyle_can_only_be_worn_after_all_its_cards_are_collected()
	{
		wardrobe.OpenTab(PlayerShowView.BaseAppearancePanelID);
		PlayerShowView.Instance!.ShowAppearance(Part.HairDecorate);
		game.Wait(1);
		game.SaveScreenshot("hair");
		var hair = PlayerShowView.Instance.Node.AllBelow<VC_SamePartAppearanceShow>().First(g => g.part == Part.HairDecorate).vc_BaseAppearances;
		// The fixture gives four cards of the first hairstyle and one of the second. Both need
		// four, so the second shows 1/4.
		var (complete, incomplete) = (hair.First(h => h.id == 20815), hair.First(h => h.id == 20817));
		Assert.Equal((true, false, "1/4"), (complete.Combined, incomplete.Combined, incomplete.Node.GetBelow<ESlider>()!.numberText!.Value));
		// The list starts with default appearances, followed by complete ones and those with missing cards.
		Assert.True(hair.Where(h => h.IsDefault).All(h => h.Node.Index < complete.Node.Index) && complete.Node.Index < incomplete.Node.Index);

		// The incomplete hairstyle is clicked first, and yet only the complete one may end up
		// selected.
		foreach (var cell in new[] { incomplete, complete })
			cell.Get<Button>()!.Click();
		game.Until(() => EquipManager.Instance.IsUsingAppearance(20815), "the new hair");
		game.Wait(0.2);
		Assert.True(complete.Node.FindChildRecursive("SelectedIcon")!.Active);
		Assert.Single(hair, h => h.Node.Active && h.Node.FindChildRecursive("SelectedIcon")!.Active);
	}

	[Fact]
	public void A_costume_part_can_be_put_on_and_taken_off()
	{
		Assert.True(game.Find("EquipsShow")!.FindChildRecursive("Title")!.Active);
		wardrobe.OpenTab(PlayerShowView.CostumePanelID);
		game.SaveScreenshot("costumes");
		Assert.False(game.Find("EquipsShow")!.FindChildRecursive("Title")!.Active);
		CostumeShowPanel.Open(60501u);
		game.SaveScreenshot("costume");
		// The first round puts the helmet on and the second takes it off, which leaves the shared
		// player without it again.
		foreach (var worn in new[] { true, false })
		{
			game.Tap("VC_CostumePart(Clone)");
			game.SaveScreenshot("part");
			game.Touch(GameUnderTest.CenterOf(game.Find("CostumePartShowWindow(Clone)")!.FindChildRecursive("Button")!));
			// The window must also have closed, because the next round taps the list of parts
			// behind it.
			game.Until(() => EquipManager.Instance.CostumePartEquiped(KnightHelmet) == worn && !game.Shows("CostumePartShowWindow(Clone)"),
				worn ? "the helmet to be worn" : "the helmet to be taken off");
			Assert.Equal(worn, Player.GetMyPlayer()!.GetModel()!.Child("Dummy_hair")!.Children.Any(c => c.Name == "mesh_costume01_head"));
		}
	}
}
