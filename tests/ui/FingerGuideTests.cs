using System.Numerics;
using Engine;
using SkiaSharp;
using ZT4.Client;

namespace Tests;

public sealed class FingerGuideTests : IDisposable
{
	readonly ScreensUnderTest screens = new();
	readonly List<string> happened = [];
	readonly Node play;

	public FingerGuideTests()
	{
		var buttons = Template.Parse("""
			<Node anchor="stretch">
				<Button name="Play" style="gold-l" label="Play" at="300 -200"/>
				<Button name="Store" style="gold-l" label="Store" at="-300 -200"/>
			</Node>
			""").Copy(Canvas.Main!.Node);
		foreach (var button in buttons.Children)
			button.Get<Button>()!.SetClick(() => happened.Add(button.Name));
		play = buttons.FindChildRecursive("Play")!;
	}

	/// <summary>Returns the colours at both ends of the button in a screenshot.</summary>
	List<SKColor> ButtonColours(string imageName)
	{
		var file = Path.Combine(Screenshots.Folder, "finger", imageName + ".png");
		Screenshots.Save(file);
		using var pixels = SKBitmap.Decode(file);
		var area = play.Rect!;
		return [.. new[] { 0.08f, 0.92f }
			.Select(share => Canvas.Main!.WorldToScreen(play.ToWorld(new(area.Min + area.Size * new Vector2(share, 0.5f), 0))))
			.Select(at => pixels.GetPixel((int)(at.X * pixels.Width / Screen.Width), (int)((Screen.Height - at.Y) * pixels.Height / Screen.Height)))];
	}

	static bool Open => ScreensUnderTest.Views.IsWindowOpen(WindowID.Win_FingerGuid);

	[Fact]
	public void Only_the_button_that_the_tutorial_finger_points_at_can_be_clicked()
	{
		// Move the pointer away from the button, because hovering changes its colour.
		Pointer.Push(new(Vector2.Zero, false, 0));
		screens.Frames();
		var before = ButtonColours("free");
		FingerGuide.Show(play, () => happened.Add("step"), FingerGuide.MyDirection.up);
		screens.Wait(1.2f);
		Assert.Equal(before, ButtonColours("blocking"));
		screens.Tap("Store");
		ScreensUnderTest.Views.CloseTopWindow();
		Assert.True(Open);

		screens.Tap("Play");
		screens.Frames();
		Assert.Equal(["step", "Play"], happened);
		Assert.False(Open);
	}

	[Theory]
	[InlineData(true, "elsewhere Store")]
	[InlineData(false, "Store")]
	public void Clicking_elsewhere_only_closes_a_tutorial_finger_that_waits_for_any_click(bool acts, string expected)
	{
		FingerGuide.Show(play, () => happened.Add("step"), FingerGuide.MyDirection.down, false, acts ? () => happened.Add("elsewhere") : null);
		screens.Tap("Store");
		screens.Frames();
		Assert.Equal((expected, !acts), (string.Join(' ', happened), Open));
	}

	[Fact]
	public void A_tutorial_finger_is_not_hidden_by_the_click_that_made_it_appear()
	{
		var at = GameUnderTest.Middle(play);
		Pointer.Push(new(at, true, 0));
		screens.Frames();
		FingerGuide.Show(play, null, FingerGuide.MyDirection.up, false, () => happened.Add("elsewhere"));
		Pointer.Push(new(at, false, 0));
		screens.Frames(3);
		Assert.True(Open);
	}

	[Theory]
	[InlineData(FingerGuide.MyDirection.up, 460, "DownFinger")]
	[InlineData(FingerGuide.MyDirection.up, 0, "UpFinger")]
	[InlineData(FingerGuide.MyDirection.down, 0, "DownFinger")]
	[InlineData(FingerGuide.MyDirection.down, -440, "UpFinger")]
	public void The_tutorial_finger_appears_on_a_side_of_its_target_with_enough_space(FingerGuide.MyDirection wanted, float height, string expected)
	{
		play.Rect!.AnchoredPosition = new(0, height);
		FingerGuide.Show(play, null, wanted);
		screens.Frames();
		var pointers = ScreensUnderTest.Views.TryGetWindow<FingerGuide>()!.Node.FindChildRecursive("Obj")!.Children;
		Assert.Equal([expected], pointers.Where(c => c.Active && c.Name.EndsWith("Finger")).Select(c => c.Name));
	}

	[Theory]
	[InlineData("hidden")]
	[InlineData("destroyed")]
	[InlineData("off the screen")]
	public void The_tutorial_finger_stops_blocking_other_buttons_when_its_target_disappears(string how)
	{
		FingerGuide.Show(play, null, FingerGuide.MyDirection.up);
		if (how == "hidden")
			play.Active = false;
		else if (how == "destroyed")
			play.Destroy();
		else
			play.Rect!.AnchoredPosition = new(0, -900);
		screens.Frames();
		screens.Tap("Store");
		Assert.Equal(["Store"], happened);
	}

	public void Dispose() => screens.Dispose();
}
