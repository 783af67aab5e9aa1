/*
 * Drives buttons, toggles, sliders, input fields, dropdowns, lists and message boxes through a
 * Gallery, which supplies the controls and simulates the mouse, the keyboard and the passing of
 * time. A test usually subscribes to events, performs gestures and then compares the recorded
 * events, values and sprites. Dragging leaves the mouse button pressed until Release is called, so
 * a test can look at the state in between. Animations only advance while frames run, so many
 * checks need a wait first.
 */
using System.Numerics;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>Tests all UI controls with simulated mouse and keyboard input.</summary>
public class UIControlTests
{
	[Fact]
	public void A_button_is_only_clicked_if_the_mouse_is_released_on_it()
	{
		using var gallery = new Gallery();
		var clicks = 0;
		// Both buttons share one counter, so a click on the disabled one would also be noticed.
		gallery.Get<Button>("Green").Clicked += () => clicks++;
		gallery.Get<Button>("Off").Clicked += () => clicks++;
		var label = gallery.Node("Green").Children[0].Rect!;
		var restPosition = label.AnchoredPosition;

		gallery.MoveMouse(gallery.PositionOf("Green"));
		gallery.Wait(0.15f);
		Assert.Equal(["button-green-m", "button-light-m"], gallery.SpriteNames("Green"));
		gallery.SaveScreenshot("01-hover");
		gallery.MoveMouse(gallery.PositionOf("Green"), isPressed: true);
		Assert.Equal(["button-green-m-pressed"], gallery.SpriteNames("Green"));
		Assert.True(label.AnchoredPosition.Y < restPosition.Y);
		gallery.SaveScreenshot("02-pressed");

		// The mouse leaves the button while still pressed. The button must look released at once,
		// and letting go over another node must not click it.
		gallery.MoveMouse(gallery.PositionOf("Key"), isPressed: true);
		Assert.Equal(["button-green-m"], gallery.SpriteNames("Green"));
		gallery.Release();
		gallery.Click("Off");
		Assert.Equal(0, clicks);
		Assert.Equal(["button-off-l"], gallery.SpriteNames("Off"));

		gallery.Get<Button>("Off").Interactable = true;
		gallery.Click("Green");
		// The label and the scale are compared exactly with their values at rest, so the release
		// animation must have ended.
		gallery.Wait(0.3f);
		Assert.Equal((1, restPosition, Vector3.One), (clicks, label.AnchoredPosition, gallery.Node("Green").LocalScale));
		Assert.Equal(["button-gold-l"], gallery.SpriteNames("Off"));
		Nothing.In(gallery.Warnings);
	}

	[Fact]
	public void Toggles_and_sliders_respond_to_the_mouse()
	{
		using var gallery = new Gallery();
		List<string> events = [];
		foreach (var name in new[] { "Switch", "Tick", "Locked", "Low", "Middle", "High" })
			gallery.Get<Toggle>(name).Changed += on => events.Add($"{name} {on}");
		// Low has a handler but isn't clicked, and Locked is clicked but must not change. Neither
		// name may appear among the events.
		foreach (var name in new[] { "Switch", "Tick", "Locked", "Middle", "High" })
			gallery.Click(name);
		Assert.Equal(["Switch False", "Tick True", "Middle False", "High True"], events);
		Assert.Equal(["toggle-off"], gallery.SpriteNames("Switch"));

		var volume = gallery.Get<Slider>("Volume");
		// The drag ends far above the slider, at four times its height. Only the horizontal
		// position counts, so a quarter of the width gives 25.
		gallery.Drag(gallery.PositionOf("Knob", y: 0.9f), gallery.PositionOf("Volume", 0.25f, 4), 0.2f);
		Assert.Equal(25, volume.Value);
		Assert.Equal(gallery.PositionOf("Volume", 0.25f).X, gallery.PositionOf("Knob").X, 0.5f);
		gallery.SaveScreenshot("03-chosen");
		// The button is still down from the drag, so this continues it beyond the left end, where
		// the value must stop at 0. Raising Min to 10 afterwards must lift the value with it.
		gallery.MoveMouse(gallery.PositionOf("Volume", -1), isPressed: true);
		gallery.Release();
		Assert.Equal(0, volume.Value);
		volume.Min = 10;
		Assert.Equal(10, volume.Value);
	}

	/// <summary>
	/// Names in braces are keys, the rest is typed text. An emoji counts as one step for the caret.
	/// In Thai, Backspace removes only the last mark, but Left and Delete treat a letter and its
	/// marks as one. Name refuses emojis without losing the selection, and holds 16 characters: of
	/// the 18 typed, "g" and "h" are dropped, "x" doesn't fit, "y" replaces the selected "0" and
	/// "z" doesn't fit again.
	/// </summary>
	[Theory]
	[InlineData("Message", "helo{Left}l{End}!{Home}{Delete}H", "Hello!")]
	[InlineData("Message", "a😀b{Left}{Backspace}", "ab")]
	[InlineData("Message", "a😀b{Home}{Right}{Right}x{Left}{Left}{Delete}", "axb")]
	[InlineData("Message", "点球大战{Left}{Left}{Backspace}心", "点心大战")]
	[InlineData("Message", "ที่นี่{Backspace}", "ที่นี")]
	[InlineData("Message", "ที่นี่{Left}x{Home}{Delete}", "xนี่")]
	[InlineData("Message", "one two{Shift+Left}{Shift+Left}{Shift+Left}six{Home}{Shift+End}{Right}!", "one six!")]
	[InlineData("Message", "{Backspace}{Delete}{Left}two\r\nlines\n", "two lines")]
	[InlineData("Name", "a😀b{Control+A}😀{Right}c", "abc")]
	[InlineData("Name", "0123456789abcdefgh{Home}x{Shift+Right}yz", "y123456789abcdef")]
	public void The_text_in_an_input_field_can_be_edited_with_the_keyboard(string field, string keys, string expectedText)
	{
		using var gallery = new Gallery();
		// The click gives the field the focus, without which the keys wouldn't reach it.
		gallery.Click(field);
		gallery.Type(keys);
		Assert.Equal(expectedText, gallery.Get<InputField>(field).Value);
	}

	[Fact]
	public void The_mouse_moves_the_caret_and_a_long_text_scrolls_to_show_the_caret()
	{
		using var gallery = new Gallery();
		var (nameField, messageField, label) =
			(gallery.Get<InputField>("Name"), gallery.Get<InputField>("Message"), gallery.Get<Text>("MessageText"));
		List<string> submittedTexts = [];
		nameField.Ended += submittedTexts.Add;
		messageField.Ended += submittedTexts.Add;
		// Typing after the click must replace this text completely, which shows that clicking the
		// field selects its content.
		nameField.Value = "Proposal";
		gallery.Click("Name");
		gallery.Type("Ana 王鑫 น้ำฝน");
		// Moving the focus to another field ends the editing of the first one, which submits its
		// text.
		gallery.Click("Message");
		Assert.Equal(["Ana 王鑫 น้ำฝน"], submittedTexts);

		gallery.Type("I wrote <color=#FF0000>this");
		gallery.Wait(0.5f);
		gallery.Click(PositionBefore(2));
		Assert.Equal(2, messageField.Caret);
		gallery.Drag(PositionBefore(8), PositionBefore(23), 0.2f);
		gallery.Release();
		Assert.Equal("<color=#FF0000>", messageField.SelectedText);
		gallery.SaveScreenshot("04-marked");
		gallery.Type("{Control+X}{End}");
		Assert.Equal(("I wrote this", "<color=#FF0000>"), (messageField.Value, Device.Shell.Clipboard));

		gallery.Type(" and went on, in ภาษาไทย and 中文, far beyond the right edge of the field");
		// The label holds just the visible part of the text. That part must reach the caret at the
		// end and nearly fill the field: at most 40 units may stay empty, and at most half a unit
		// may stick out.
		Assert.EndsWith("of the field", label.Value);
		Assert.InRange(label.NaturalSize.X, label.Node.Rect!.Width - 40, label.Node.Rect.Width + 0.5f);
		gallery.SaveScreenshot("05-long");
		gallery.Type("{Home}");
		Assert.StartsWith("I wrote", label.Value);

		gallery.Click("Code");
		Assert.Null(InputField.Focused);
		// Each field has submitted once. Scrolling, cutting and moving the caret must not count as
		// the end of editing.
		Assert.Equal(2, submittedTexts.Count);

		// Aims one unit inside the left edge of a character, so that the caret lands before it and
		// not after it. The index counts in the label's visible text, so it only matches the
		// field's text while that isn't scrolled.
		Vector2 PositionBefore(int characterIndex) => label.AreasOf(characterIndex, 1)[0] is var (min, max)
			? Canvas.Main!.WorldToScreen(label.Node.ToWorld(new(min.X + 1, (min.Y + max.Y) / 2, 0)))
			: default;
	}

	[Fact]
	public void A_dropdown_can_be_scrolled_and_is_closed_by_clicking_outside()
	{
		using var gallery = new Gallery();
		var (language, level) = (gallery.Get<Dropdown>("Language"), gallery.Get<Dropdown>("Level"));
		List<int> chosen = [];
		language.Changed += chosen.Add;
		var clicks = 0;
		gallery.Get<Button>("Gold").Clicked += () => clicks++;

		gallery.Click("Language");
		gallery.MoveMouse(gallery.PositionOf("Option2"));
		gallery.Wait(0.2f);
		gallery.SaveScreenshot("06-drop-down");
		// Option15 is too far down to be clicked at first. A negative number turns the wheel
		// towards the end of the list.
		Pointer.PushWheel(-20);
		gallery.Wait(0.5f);
		gallery.Click("Option15");
		Assert.Equal("ไทย", ScreensUnderTest.TextOf("Language"));
		Assert.Null(InputField.Focused);

		// The dropdown opens at the selected option. Selecting it again, clicking outside or pressing Escape must not change anything.
		foreach (var close in new Action[] { () => gallery.Click("Option15"), () => gallery.Click("Gold"), () => gallery.Type("{Escape}") })
		{
			gallery.Click("Language");
			// No scrolling happens here, so this fails if the list opens at its start.
			Assert.Equal(gallery.Node("Option15"), UIPointer.Hit(gallery.PositionOf("Option15")));
			close();
			Assert.Null(ScreensUnderTest.Find("Option15"));
		}
		// Only the first choice is a change. The click on Gold closed the list and must not have
		// reached the button as well.
		Assert.Equal([15], chosen);
		Assert.Equal(0, clicks);

		// At the bottom of the screen, a dropdown opens upwards.
		gallery.Click("Level");
		gallery.Wait(0.2f);
		gallery.SaveScreenshot("07-drop-up");
		// Screen positions grow upwards, so even the lower edge of this option must be above the
		// field.
		Assert.True(gallery.PositionOf("Option2", y: 0).Y > gallery.PositionOf("Level").Y);
		gallery.Click("Option2");
		Assert.Equal(2, level.Value);
		Nothing.In(gallery.Warnings);
	}

	/// <summary>
	/// Runs at a high and a low frame rate, because the distance that a list glides must not depend
	/// on the length of a frame.
	/// </summary>
	[Theory]
	[InlineData(60)]
	[InlineData(15)]
	public void A_list_keeps_scrolling_after_a_drag_without_clicking_its_rows(int framesPerSecond)
	{
		using var gallery = new Gallery("Lists") { FrameTime = 1f / framesPerSecond };
		var list = gallery.Get<ScrollRect>("List");
		List<int> clicked = [];
		Action<Button> recordClick = button => clicked.Add(button.Get<ProbeRow>()!.GetCellIndex());
		Button.AnyClicked += recordClick;
		// AnyClicked is static, so a handler left behind would keep receiving the clicks of later
		// tests, even if this one fails halfway.
		using var _ = new Finally(() => Button.AnyClicked -= recordClick);
		var (dragStart, dragEnd) = (gallery.PositionOf("List", y: 0.1f), gallery.PositionOf("List", y: 0.1f) + new Vector2(0, 400));

		// A drag of 600 units in 0.2 seconds has a speed of 3000 units per second. The list then continues for 1500 units.
		gallery.Drag(dragStart, dragEnd, 0.2f);
		gallery.Release();
		gallery.Wait(4);
		Assert.Equal(Vector2.Zero, list.Velocity);
		// 600 units of dragging and 1500 of gliding make 2100. The range leaves room for the
		// differences between frame rates.
		Assert.InRange(list.Offset.Y, 1950, 2150);

		var before = list.Offset.Y;
		gallery.Drag(dragStart, dragEnd, 0.2f);
		// Holding the mouse still before the release takes away the speed, so the list moves by
		// the 600 dragged units and no further.
		gallery.Wait(0.3f);
		gallery.Release();
		gallery.Wait(1);
		Assert.Equal(before + 600, list.Offset.Y, 1f);

		gallery.Drag(dragStart, dragEnd, 0.2f);
		gallery.Release();
		// Pressing a gliding list only stops it. The row under the mouse must not take this as a
		// click.
		gallery.Click(dragStart);
		Assert.Equal(Vector2.Zero, list.Velocity);
		Assert.Empty(clicked);

		// Rows are 90 units high, so this puts row 500 at the top, where the click goes. A frame
		// must run first to give the row nodes their new places and indices.
		list.Offset = new(0, 90 * 500);
		gallery.RunFrame();
		gallery.Click(gallery.PositionOf("List", y: 0.95f));
		Assert.Equal([500], clicked);
		// The nodes are reused while scrolling, so about ten of them are enough for the whole
		// list.
		Assert.InRange(gallery.Node("Cells").Children.Count, 9, 12);
	}

	[Fact]
	public void A_list_can_be_scrolled_with_the_mouse_wheel_and_the_scroll_bar()
	{
		using var gallery = new Gallery("Lists");
		var list = gallery.Get<ScrollRect>("List");
		// Pulls the list down although it is already at its start. It gives way by a limited
		// distance and must return to 0 when released.
		gallery.Drag(gallery.PositionOf("List", y: 0.9f), gallery.PositionOf("List", y: 0.1f), 0.3f);
		Assert.InRange(list.Offset.Y, -250, -100);
		gallery.SaveScreenshot("08-pulled");
		gallery.Release();
		gallery.Wait(1);
		Assert.Equal((0, Vector2.Zero), (MathF.Round(list.Offset.Y, 1), list.Velocity));

		// One turn scrolls 160 units, so 1 and 3 more turns lead to 640. Turning back by 9 would
		// lead to -800, but the list must stop at 0 without passing it in any frame.
		foreach (var (wheelTurns, offset) in new[] { (-1, 160), (-3, 640), (9, 0) })
		{
			Pointer.PushWheel(wheelTurns);
			for (var i = 0; i < 30; i++, gallery.RunFrame())
				Assert.True(list.Offset.Y > -0.1f);
			Assert.Equal(offset, list.Offset.Y, 2f);
		}

		gallery.Drag(gallery.PositionOf("Thumb"), gallery.PositionOf("Bar"), 0.2f);
		Assert.Equal(0.5f, list.NormalizedPosition.Y, 0.01f);
		gallery.SaveScreenshot("09-halfway");
		// The mouse goes below the end of the bar, which must scroll to the last row and not
		// beyond it.
		gallery.MoveMouse(gallery.PositionOf("Bar", y: -0.1f), isPressed: true);
		gallery.Release();
		Assert.Equal(999, gallery.Get<ScrollRectEx>("List").Cells[^1].GetCellIndex());

		// Even at full speed, the list must stop at its last row.
		list.Offset -= new Vector2(0, 700);
		gallery.Drag(gallery.PositionOf("List", y: 0.1f), gallery.PositionOf("List", y: 0.7f), 0.1f);
		gallery.Release();
		gallery.Wait(2);
		Assert.Equal(Vector2.Zero, list.Velocity);
		Assert.Equal(list.MaxOffset.Y, list.Offset.Y, 0.2f);

		// In a taller window, the list needs more rows to fill the screen.
		list.NormalizedPosition = Vector2.One;
		Screen.SetSize(1024, 768);
		gallery.RunFrame();
		Assert.NotNull(UIPointer.Hit(gallery.PositionOf("List", y: 0.01f))?.Get<ProbeRow>());
	}

	[Fact]
	public void Message_boxes_block_the_screen_until_they_close()
	{
		using var gallery = new Gallery();
		var views = ScreensUnderTest.Views;
		List<string> events = [];
		gallery.Get<Button>("Gold").Clicked += () => events.Add("gold");

		// Alerts must work even if a match is paused.
		Clock.Scale = 0;
		MessageBox.ShowAlertBox("The connection was lost. Try again?", onFinished: () => events.Add("ok"));
		Show("10-alert");
		// The alert covers the button, so this click must not be recorded.
		gallery.Click("Gold");
		gallery.Click("alertBtn");
		gallery.Wait(0.2f);
		// The scale is shared by everything that uses the clock, so it must be restored before the
		// test goes on.
		Clock.Scale = 1;
		Assert.False(gallery.Node("AlertBox").Active);

		ConfirmBox.Ask("การเชื่อมต่อขาดหาย ลองใหม่อีกครั้งไหม", "ลองอีกครั้ง", "ยกเลิก", yes => events.Add($"{yes}"), "การเชื่อมต่อ");
		Show("11-confirmation");
		gallery.Click("cancelBtn");
		gallery.Wait(0.5f);

		const string Paragraph = "Swipe from the ball towards the goal. "
			+ "A bent swipe bends the shot, and a quick one gives the keeper less time to dive.";
		// Twelve paragraphs are more than the window can show, so that there is something to
		// scroll.
		Win_Help.Open(string.Join("\n\n", Enumerable.Repeat(Paragraph, 12)));
		Show("12-help");
		Assert.True(gallery.Get<ScrollRect>("Scroll").MaxOffset.Y > 300);
		gallery.Type("{Escape}");
		gallery.Wait(0.5f);

		views.OpenCircleLoadingWindow();
		Show("13-spinner");
		gallery.Click("Gold");
		// Nothing in this test closes the spinner. It must disappear by itself, or the last click
		// on Gold would be blocked too.
		gallery.Wait(9.5f);
		Win_TipBox.Open("Unlocks at level 5");
		Show("14-tips");
		gallery.Wait(3);
		gallery.Click("Gold");
		// Of the three clicks on Gold, only the one after all boxes have gone may arrive.
		Assert.Equal(["ok", "False", "gold"], events);
		Nothing.In(gallery.Warnings);

		void Show(string imageName)
		{
			gallery.Wait(0.5f);
			gallery.SaveScreenshot(imageName);
		}
	}

	[Theory]
	[InlineData(960, 540)]
	[InlineData(1280, 720)]
	[InlineData(1920, 1080)]
	[InlineData(2560, 1440)]
	[InlineData(3840, 2160)]
	[InlineData(1024, 768)]
	[InlineData(2560, 1080)]
	[InlineData(1111, 777)]
	public void Text_and_images_are_sharp_immediately_after_resizing_the_window(int width, int height)
	{
		using var gallery = new Gallery("Words");
		gallery.Wait(0.5f);
		gallery.Node("Arc").Active = false;
		// Painting at the old size first makes sure that the checks below see the very first
		// picture after a change of size.
		for (var i = 0; i < 2; i++)
			Canvas.Main!.Paint();
		Screen.SetSize(width, height);
		var textQuads = Canvas.Main!.Paint().Where(quad => quad.Texture != Image.White && quad.Texture.Name == "").ToList();
		// Without this check, the test would also pass if the filter found nothing.
		Assert.True(textQuads.Count > 60);
		foreach (var quad in textQuads)
		{
			// The texture coordinates run from 0 to 1, so multiplying their range by the texture's
			// size gives the number of texture pixels shown.
			Vector2 quadSize = quad.UpperRight - quad.LowerLeft, textureSize = (quad.UvMax - quad.UvMin) * quad.Texture.Size;
			Assert.Equal(Vector2.Round(quad.LowerLeft), quad.LowerLeft);
			// Only the centre of a stretchable image is scaled.
			Assert.True(quad.UvMin.X > 0 && quad.UvMax.X < 1 || MathF.Abs(quadSize.X - textureSize.X) < 0.01f,
				$"{textureSize} pixels drawn as {quadSize} at {quad.LowerLeft}");
			Assert.True(quad.UvMin.Y > 0 && quad.UvMax.Y < 1 || MathF.Abs(quadSize.Y - textureSize.Y) < 0.01f,
				$"{textureSize} pixels drawn as {quadSize} at {quad.LowerLeft}");
		}
		gallery.Node("Arc").Active = true;
		gallery.SaveScreenshot($"15-words-{width}x{height}");
		Nothing.In(gallery.Warnings);
	}

	/// <summary>
	/// Runs an action at the end of a using scope, also when an assertion throws.
	/// </summary>
	sealed class Finally(Action action) : IDisposable
	{
		public void Dispose() => action();
	}
}
