/*
 * Tests the tutorial finger, a window that points at a button and holds back clicks on the rest of
 * the screen. The constructor builds a page with the buttons Play and Store, whose clicks append
 * their names to the events list. Callbacks of FingerGuide write to the same list, so its content
 * shows both what happened and in which order. Input takes effect when frames run, so the tests
 * run frames before they check the result.
 */
using System.Numerics;
using Engine;
using SkiaSharp;
using ZT4.Client;

namespace Tests;

public sealed class FingerGuideTests : IDisposable
{
	readonly ScreensUnderTest screens = new();
	readonly List<string> events = [];
	readonly Node playButton;

	public FingerGuideTests()
	{
		var buttons = Template.Parse("""
			<Node anchor="stretch">
				<Button name="Play" style="gold-l" label="Play" at="300 -200"/>
				<Button name="Store" style="gold-l" label="Store" at="-300 -200"/>
			</Node>
			""").Copy(Canvas.Main!.Node);
		foreach (var button in buttons.Children)
			button.Get<Button>()!.SetClick(() => events.Add(button.Name));
		playButton = buttons.FindChildRecursive("Play")!;
	}

	/// <summary>Returns the colours at both ends of the button in a screenshot.</summary>
	List<SKColor> ButtonColours(string imageName)
	{
		var file = Path.Combine(Screenshots.Folder, "finger", imageName + ".png");
		Screenshots.Save(file);
		using var pixels = SKBitmap.Decode(file);
		var area = playButton.Rect!;
		// The samples are near the left and right ends, at half the height. Screen positions count
		// upwards from the bottom but bitmap rows count down from the top, so y is flipped: on a
		// screen 720 high, y = 180 becomes row 540. The scaling allows for an image with another
		// size than the screen.
		return [.. new[] { 0.08f, 0.92f }
			.Select(share => Canvas.Main!.WorldToScreen(playButton.ToWorld(new(area.Min + area.Size * new Vector2(share, 0.5f), 0))))
			.Select(at => pixels.GetPixel((int)(at.X * pixels.Width / Screen.Width), (int)((Screen.Height - at.Y) * pixels.Height / Screen.Height)))];
	}

	static bool IsOpen => ScreensUnderTest.Views.IsWindowOpen(WindowID.Win_FingerGuid);

	[Fact]
	public void Only_the_button_that_the_tutorial_finger_points_at_can_be_clicked()
	{
		// Move the pointer away from the button, because hovering changes its colour.
		Pointer.Push(new(Vector2.Zero, false, 0));
		screens.RunFrames();
		var before = ButtonColours("free");
		FingerGuide.Show(playButton, () => events.Add("step"), FingerGuide.MyDirection.up);
		screens.Wait(1.2f);
		// The target must look the same as before, even though the window lies over the page.
		Assert.Equal(before, ButtonColours("blocking"));
		screens.Tap("Store");
		// The finger must also survive a request to close the top window, because the tutorial
		// would otherwise lose its step.
		ScreensUnderTest.Views.CloseTopWindow();
		Assert.True(IsOpen);

		screens.Tap("Play");
		screens.RunFrames();
		// The callback of the tutorial runs before the button's own click, and the tap on Store
		// left no entry.
		Assert.Equal(["step", "Play"], events);
		Assert.False(IsOpen);
	}

	[Theory]
	[InlineData(true, "elsewhere Store")]
	[InlineData(false, "Store")]
	public void Clicking_elsewhere_only_closes_a_tutorial_finger_that_waits_for_any_click(bool waitsForAnyClick, string expected)
	{
		// The last argument decides the case: with a callback any click ends the guide, and with
		// null only the target does.
		FingerGuide.Show(playButton, () => events.Add("step"), FingerGuide.MyDirection.down, false,
			waitsForAnyClick ? () => events.Add("elsewhere") : null);
		screens.Tap("Store");
		screens.RunFrames();
		Assert.Equal((expected, !waitsForAnyClick), (string.Join(' ', events), IsOpen));
	}

	[Fact]
	public void A_tutorial_finger_is_not_hidden_by_the_click_that_made_it_appear()
	{
		// The pointer is pressed before the finger appears and released afterwards. That release
		// must not count as the click elsewhere that closes the window.
		var playPosition = GameUnderTest.CenterOf(playButton);
		Pointer.Push(new(playPosition, true, 0));
		screens.RunFrames();
		FingerGuide.Show(playButton, null, FingerGuide.MyDirection.up, false, () => events.Add("elsewhere"));
		Pointer.Push(new(playPosition, false, 0));
		screens.RunFrames(3);
		Assert.True(IsOpen);
	}

	[Theory]
	[InlineData(FingerGuide.MyDirection.up, 460, "DownFinger")]
	[InlineData(FingerGuide.MyDirection.up, 0, "UpFinger")]
	[InlineData(FingerGuide.MyDirection.down, 0, "DownFinger")]
	[InlineData(FingerGuide.MyDirection.down, -440, "UpFinger")]
	public void The_tutorial_finger_appears_on_a_side_of_its_target_with_enough_space(
		FingerGuide.MyDirection preferredDirection, float targetY, string expected)
	{
		// At 460 there is no space above the target, so the preferred "up" changes to
		// "DownFinger". At -440 the opposite happens.
		playButton.Rect!.AnchoredPosition = new(0, targetY);
		FingerGuide.Show(playButton, null, preferredDirection);
		screens.RunFrames();
		var pointers = ScreensUnderTest.Views.TryGetWindow<FingerGuide>()!.Node.FindChildRecursive("Obj")!.Children;
		Assert.Equal([expected], pointers.Where(c => c.Active && c.Name.EndsWith("Finger")).Select(c => c.Name));
	}

	[Theory]
	[InlineData("hidden")]
	[InlineData("destroyed")]
	[InlineData("off the screen")]
	public void The_tutorial_finger_stops_blocking_other_buttons_when_its_target_disappears(string change)
	{
		FingerGuide.Show(playButton, null, FingerGuide.MyDirection.up);
		if (change == "hidden")
			playButton.Active = false;
		else if (change == "destroyed")
			playButton.Destroy();
		else
			playButton.Rect!.AnchoredPosition = new(0, -900);
		// The guide needs a frame to notice that its target is gone. Only then can the tap reach
		// Store.
		screens.RunFrames();
		screens.Tap("Store");
		Assert.Equal(["Store"], events);
	}

	public void Dispose() => screens.Dispose();
}
