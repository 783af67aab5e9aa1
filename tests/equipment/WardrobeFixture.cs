using Engine;
using ZT4.Client;
using static Tests.WardrobeSteps;

namespace Tests;

/// <summary>A game with the wardrobe open, for a player who owns different kinds of equipment. All tests of a class share it.</summary>
public sealed class WardrobeFixture : IDisposable
{
	public const uint GreenSeven = 62107, BlueSeven = 62207, GreenOne = 62101,
		SecondJersey = 60201, IncompleteJersey = 60204,
		KnightHelmet = 50101, KnightArmour = 50102;

	internal GameUnderTest Game { get; } = new("wardrobe-tests");

	public WardrobeFixture()
	{
		Game.RegisterWith(player => (player.Coins, player.Diamonds, player.Fans) = (600, 20, 75),
			(ParkBall, 16), (ParkBoots, 2), (1203, 1), (SecondJersey, 10), (61201, 10), (IncompleteJersey, 3),
			(GreenSeven, 5), (GreenOne, 1), (KnightHelmet, 10), (KnightArmour, 3), (20815, 4), (20817, 1));
		Game.OpenWardrobe();
	}

	/// <summary>Opens a tab and scrolls its list to the start, because an earlier test may have left it elsewhere.</summary>
	internal void OpenTab(int tab)
	{
		ViewManager.Instance.CloseAllWindow();
		PlayerShowView.Instance!.Node.GetBelow<TabPageController>()!.TaptabButton(tab);
		Game.Wait(1);
		foreach (var list in PlayerShowView.Instance.Node.AllBelow<ScrollRect>())
			list.NormalizedPosition = new(0, 1);
		Game.Wait(0.1);
	}

	/// <summary>
	/// Clicks a jersey number in the list. Unused cells of the list are outside the screen and may still contain the same number.
	/// </summary>
	internal void TapNumber(uint id) => Game.Touch(Game.Find("NumbersCells")!.AllBelow<VC_Number>()
		.Where(n => n.numberId == id)
		.Select(static n => GameUnderTest.CenterOf(n.Node))
		.First(static at => at.X > 0 && at.Y > 0 && at.X < Screen.Size.X && at.Y < Screen.Size.Y));

	internal Node FindCell(string name) => Game.Find(name) ?? throw new Xunit.Sdk.XunitException($"no {name}\n{Game.Describe()}");

	internal string TextOf(string cell, string elementName) =>
		IsVisible(cell, elementName) ? FindCell(cell).Get<Text>(elementName)!.DisplayedText : "";

	internal bool IsVisible(string cell, string elementName) => FindCell(cell).FindChildRecursive(elementName) is { ActiveInTree: true };

	public void Dispose() => Game.Dispose();
}
