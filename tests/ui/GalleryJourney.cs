/*
 * Plays through the controls of the gallery page with simulated mouse and key input, and compares
 * their values, events and picture names with what a player should get. Every test opens its own
 * Gallery and disposes it at the end. Within a test the steps build on each other: a later check
 * often relies on the scroll offset, focus or list of events that earlier steps left behind. Some
 * tests also change state that belongs to the whole program, such as Clock.Scale, the screen size
 * or Button.AnyClicked.
 */
using System.Numerics;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>The hand works every control as a player would.</summary>
public class GalleryJourney
{
	[Fact]
	public void A_key_lights_up_sinks_and_counts_only_where_it_is_let_go()
	{
		using var hand = new Gallery();
		var clicks = 0;
		// Both buttons share one counter, so a single check for 0 covers the abandoned press on
		// Green and the click on the disabled Off.
		hand.Get<Button>("Green").Clicked += () => clicks++;
		hand.Get<Button>("Off").Clicked += () => clicks++;
		var label = hand.Node("Green").Children[0].Rect!;
		var rest = label.AnchoredPosition;

		hand.Mouse(hand.At("Green"));
		hand.Wait(0.15f);
		Assert.Equal(["button-green-m", "button-light-m"], hand.Pictures("Green"));
		hand.Picture("01-hover");
		hand.Mouse(hand.At("Green"), down: true);
		Assert.Equal(["button-green-m-pressed"], hand.Pictures("Green"));
		Assert.True(label.AnchoredPosition.Y < rest.Y);
		hand.Picture("02-pressed");

		// The pointer leaves Green while the button is still held, which ends the pressed look.
		// Letting go over another key must not click Green.
		hand.Mouse(hand.At("Key"), down: true);
		Assert.Equal(["button-green-m"], hand.Pictures("Green"));
		hand.LetGo();
		hand.Click("Off");
		Assert.Equal(0, clicks);
		Assert.Equal(["button-off-l"], hand.Pictures("Off"));

		hand.Get<Button>("Off").Interactable = true;
		hand.Click("Green");
		hand.Wait(0.3f);
		// The wait lets the animation finish, so the label and the scale must be back at their
		// exact starting values.
		Assert.Equal((1, rest, Vector3.One), (clicks, label.AnchoredPosition, hand.Node("Green").LocalScale));
		Assert.Equal(["button-gold-l"], hand.Pictures("Off"));
		Nothing.In(hand.Complaints);
	}

	[Fact]
	public void Switches_turn_one_of_a_group_is_chosen_and_the_knob_follows()
	{
		using var hand = new Gallery();
		List<string> heard = [];
		foreach (var name in new[] { "Switch", "Tick", "Locked", "Low", "Middle", "High" })
			hand.Get<Toggle>(name).Changed += on => heard.Add($"{name} {on}");
		foreach (var name in new[] { "Switch", "Tick", "Locked", "Middle", "High" })
			hand.Click(name);
		// Locked reports nothing because it can't be switched. Middle was already chosen, so
		// clicking it changes nothing, and choosing High first turns Middle off.
		Assert.Equal(["Switch False", "Tick True", "Middle False", "High True"], heard);
		Assert.Equal(["toggle-off"], hand.Pictures("Switch"));

		var volume = hand.Get<Slider>("Volume");
		// The drag ends far above the slider, but only the horizontal position counts: a quarter
		// of the width gives 25.
		hand.Pull(hand.At("Knob", y: 0.9f), hand.At("Volume", 0.25f, 4), 0.2f);
		Assert.Equal(25, volume.Value);
		Assert.Equal(hand.At("Volume", 0.25f).X, hand.At("Knob").X, 0.5f);
		hand.Picture("03-chosen");
		// A point to the left of the track gives the minimum and not a negative value.
		hand.Mouse(hand.At("Volume", -1), down: true);
		hand.LetGo();
		Assert.Equal(0, volume.Value);
		// Raising the minimum also lifts a value that is now below it, here from 0 to 10.
		volume.Min = 10;
		Assert.Equal(10, volume.Value);
	}

	/// <summary>
	/// The caret moves over an emoji as one sign, although it is two chars in a string. In Thai,
	/// Backspace removes only the last mark, while Delete removes a letter with all its marks. Name
	/// drops emoji and holds 16 signs: of "0123456789abcdefgh" the first 16 stay, x is refused, y
	/// replaces the selected 0, and z is refused again.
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
	public void Keys_edit_a_line(string field, string keys, string text)
	{
		using var hand = new Gallery();
		hand.Click(field);
		hand.Type(keys);
		Assert.Equal(text, hand.Get<InputField>(field).Value);
	}

	[Fact]
	public void The_mouse_places_the_caret_and_a_long_line_follows_it()
	{
		using var hand = new Gallery();
		var (name, message, label) = (hand.Get<InputField>("Name"), hand.Get<InputField>("Message"), hand.Get<Text>("MessageText"));
		List<string> ended = [];
		name.Ended += ended.Add;
		message.Ended += ended.Add;
		// Typing after the first click has to replace this text completely, as the value in Ended
		// shows.
		name.Value = "Proposal";
		hand.Click("Name");
		hand.Type("Ana 王鑫 น้ำฝน");
		hand.Click("Message");
		Assert.Equal(["Ana 王鑫 น้ำฝน"], ended);

		hand.Type("I wrote <color=#FF0000>this");
		hand.Wait(0.5f);
		// Before(2) is a point just inside the left edge of the third sign, so the caret lands in
		// front of it.
		hand.Click(Before(2));
		Assert.Equal(2, message.Caret);
		hand.Pull(Before(8), Before(23), 0.2f);
		hand.LetGo();
		Assert.Equal("<color=#FF0000>", message.Marked);
		hand.Picture("04-marked");
		hand.Type("{Control+X}{End}");
		Assert.Equal(("I wrote this", "<color=#FF0000>"), (message.Value, Device.Shell.Clipboard));

		hand.Type(" and went on, in ภาษาไทย and 中文, far beyond the right edge of the field");
		// The label holds only the part of the line that fits, here its end, because the caret is
		// there. The width check makes sure that this part fills the field without running over
		// its edge.
		Assert.EndsWith("of the field", label.Value);
		Assert.InRange(label.NaturalSize.X, label.Node.Rect!.Width - 40, label.Node.Rect.Width + 0.5f);
		hand.Picture("05-long");
		hand.Type("{Home}");
		Assert.StartsWith("I wrote", label.Value);

		hand.Click("Code");
		Assert.Null(InputField.Focused);
		// Each field reports its end once, when it loses the focus. Setting Value in code added no
		// report.
		Assert.Equal(2, ended.Count);

		Vector2 Before(int sign) => label.AreasOf(sign, 1)[0] is var (min, max) ? Canvas.Main!.WorldToScreen(label.Node.ToWorld(new(min.X + 1, (min.Y + max.Y) / 2, 0))) : default;
	}

	[Fact]
	public void A_drop_down_opens_over_everything_scrolls_and_closes_on_a_click_beside_it()
	{
		using var hand = new Gallery();
		var (language, level) = (hand.Get<Dropdown>("Language"), hand.Get<Dropdown>("Level"));
		List<int> chosen = [];
		language.Changed += chosen.Add;
		var clicks = 0;
		hand.Get<Button>("Gold").Clicked += () => clicks++;

		hand.Click("Language");
		hand.Mouse(hand.At("Option2"));
		hand.Wait(0.2f);
		hand.Picture("06-drop-down");
		Pointer.PushWheel(-20);
		hand.Wait(0.5f);
		hand.Click("Option15");
		Assert.Equal("ไทย", ScreensUnderTest.TextOf("Language"));
		Assert.Null(InputField.Focused);

		// It opens at what is chosen; choosing that again, a click beside it and the back key change nothing.
		foreach (var close in new Action[] { () => hand.Click("Option15"), () => hand.Click("Gold"), () => hand.Type("{Escape}") })
		{
			hand.Click("Language");
			// The list must open scrolled to the chosen option, or nothing could be hit at that
			// place.
			Assert.Equal(hand.Node("Option15"), UIPointer.Hit(hand.At("Option15")));
			close();
			Assert.Null(ScreensUnderTest.Find("Option15"));
		}
		// Only the first choice counts as a change. The click on Gold closed the list without
		// reaching the button behind it.
		Assert.Equal([15], chosen);
		Assert.Equal(0, clicks);

		// At the foot of the screen it opens upwards.
		hand.Click("Level");
		hand.Wait(0.2f);
		hand.Picture("07-drop-up");
		// The bottom edge of the option is compared with the middle of the closed control.
		Assert.True(hand.At("Option2", y: 0).Y > hand.At("Level").Y);
		hand.Click("Option2");
		Assert.Equal(2, level.Value);
		Nothing.In(hand.Complaints);
	}

	[Theory]
	[InlineData(60)]
	[InlineData(15)]
	public void A_thrown_list_glides_to_a_stop_and_no_row_takes_a_drag_for_a_click(int framesASecond)
	{
		using var hand = new Gallery("Lists") { FrameTime = 1f / framesASecond };
		var list = hand.Get<ScrollRect>("List");
		List<int> clicked = [];
		Action<Button> note = button => clicked.Add(button.Get<ProbeRow>()!.GetCellIndex());
		Button.AnyClicked += note;
		// AnyClicked is a static event, so the handler has to be removed even if an assertion
		// fails. Otherwise it would also run in later tests.
		using var _ = new Finally(() => Button.AnyClicked -= note);
		var (low, high) = (hand.At("List", y: 0.1f), hand.At("List", y: 0.1f) + new Vector2(0, 400));

		// 600 units in 0.2 s: 3000 a second, which carry 1500 further.
		hand.Pull(low, high, 0.2f);
		hand.LetGo();
		hand.Wait(4);
		Assert.Equal(Vector2.Zero, list.Velocity);
		// The drag itself moves the list by 600 units and the glide adds about 1500, so the offset
		// ends near 2100. The range leaves room for different frame rates.
		Assert.InRange(list.Offset.Y, 1950, 2150);

		var before = list.Offset.Y;
		hand.Pull(low, high, 0.2f);
		// Holding the pointer still before letting go removes the speed, so only the 600 units of
		// the drag remain.
		hand.Wait(0.3f);
		hand.LetGo();
		hand.Wait(1);
		Assert.Equal(before + 600, list.Offset.Y, 1f);

		hand.Pull(low, high, 0.2f);
		hand.LetGo();
		// A click on a gliding list only stops it. The row under the pointer must not take it as a
		// click.
		hand.Click(low);
		Assert.Equal(Vector2.Zero, list.Velocity);
		Assert.Empty(clicked);

		// Rows are 90 units high, so this offset puts row 500 at the top, where the next click
		// lands.
		list.Offset = new(0, 90 * 500);
		hand.Frame();
		hand.Click(hand.At("List", y: 0.95f));
		Assert.Equal([500], clicked);
		// The list has 1000 rows, but nodes exist only for about as many as are visible.
		Assert.InRange(hand.Node("Cells").Children.Count, 9, 12);
	}

	[Fact]
	public void A_list_gives_at_its_ends_and_follows_the_wheel_and_its_bar()
	{
		using var hand = new Gallery("Lists");
		var list = hand.Get<ScrollRect>("List");
		hand.Pull(hand.At("List", y: 0.9f), hand.At("List", y: 0.1f), 0.3f);
		// The list can be pulled beyond its start, which gives a negative offset. After the
		// release it springs back to 0.
		Assert.InRange(list.Offset.Y, -250, -100);
		hand.Picture("08-pulled");
		hand.LetGo();
		hand.Wait(1);
		Assert.Equal((0, Vector2.Zero), (MathF.Round(list.Offset.Y, 1), list.Velocity));

		// One turn moves 160 units, and the offsets add up: 160, then 160 + 480 = 640. Nine turns
		// back would lead to -800, but the wheel stops at 0 and must not overshoot in any frame on
		// the way.
		foreach (var (turns, offset) in new[] { (-1, 160), (-3, 640), (9, 0) })
		{
			Pointer.PushWheel(turns);
			for (var i = 0; i < 30; i++, hand.Frame())
				Assert.True(list.Offset.Y > -0.1f);
			Assert.Equal(offset, list.Offset.Y, 2f);
		}

		hand.Pull(hand.At("Thumb"), hand.At("Bar"), 0.2f);
		Assert.Equal(0.5f, list.NormalizedPosition.Y, 0.01f);
		hand.Picture("09-halfway");
		// A press below the foot of the bar scrolls to the end, where the last of the 1000 rows
		// has index 999.
		hand.Mouse(hand.At("Bar", y: -0.1f), down: true);
		hand.LetGo();
		Assert.Equal(999, hand.Get<ScrollRectEx>("List").Cells[^1].GetCellIndex());

		// Thrown against the far end it comes to rest there too.
		list.Offset -= new Vector2(0, 700);
		hand.Pull(hand.At("List", y: 0.1f), hand.At("List", y: 0.7f), 0.1f);
		hand.LetGo();
		hand.Wait(2);
		Assert.Equal(Vector2.Zero, list.Velocity);
		// Room is the largest offset, so the list rests exactly at its end.
		Assert.Equal(list.Room.Y, list.Offset.Y, 0.2f);

		// A higher window has rows down to its foot.
		list.NormalizedPosition = Vector2.One;
		Screen.SetSize(1024, 768);
		hand.Frame();
		// A hit on a row at the bottom edge proves that rows were added for the extra height.
		Assert.NotNull(UIPointer.Hit(hand.At("List", y: 0.01f))?.Get<ProbeRow>());
	}

	[Fact]
	public void Boxes_come_over_the_screen_and_leave_it_as_it_was()
	{
		using var hand = new Gallery();
		var views = ScreensUnderTest.Views;
		List<string> heard = [];
		hand.Get<Button>("Gold").Clicked += () => heard.Add("gold");

		// An alert must also work while a match stands still.
		Clock.Scale = 0;
		MessageBox.ShowAlertBox("The connection was lost. Try again?", onFinished: () => heard.Add("ok"));
		Show("10-alert");
		// The alert covers the page, so this click must not reach Gold. The list of events at the
		// end would show it.
		hand.Click("Gold");
		hand.Click("alertBtn");
		hand.Wait(0.2f);
		// The scale applies to the whole program, so it has to be restored before the following
		// boxes are tested.
		Clock.Scale = 1;
		Assert.False(hand.Node("AlertBox").Active);

		ConfirmBox.Ask("การเชื่อมต่อขาดหาย ลองใหม่อีกครั้งไหม", "ลองอีกครั้ง", "ยกเลิก", yes => heard.Add($"{yes}"), "การเชื่อมต่อ");
		Show("11-confirmation");
		hand.Click("cancelBtn");
		hand.Wait(0.5f);

		Win_Help.Open(string.Join("\n\n", Enumerable.Repeat("Swipe from the ball towards the goal. A bent swipe bends the shot, and a quick one gives the keeper less time to dive.", 12)));
		Show("12-help");
		// The repeated text is much longer than the box, so there must be something to scroll.
		Assert.True(hand.Get<ScrollRect>("Scroll").Room.Y > 300);
		hand.Type("{Escape}");
		hand.Wait(0.5f);

		views.OpenCircleLoadingWindow();
		Show("13-spinner");
		hand.Click("Gold");
		// Nothing in the test closes the spinner. It has to disappear by itself before the last
		// click on Gold can work.
		hand.Wait(9.5f);
		Win_TipBox.Open("Unlocks at level 5");
		Show("14-tips");
		hand.Wait(3);
		hand.Click("Gold");
		// Gold was clicked three times, but only the last click came through, when no box was
		// open.
		Assert.Equal(["ok", "False", "gold"], heard);
		Nothing.In(hand.Complaints);

		void Show(string picture)
		{
			hand.Wait(0.5f);
			hand.Picture(picture);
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
	public void Words_and_drawings_show_pixel_for_pixel_from_the_first_frame_at_a_new_size(int width, int height)
	{
		using var hand = new Gallery("Words");
		hand.Wait(0.5f);
		// Arc is left out of the pixel check and returns for the screenshot.
		hand.Node("Arc").Active = false;
		for (var i = 0; i < 2; i++)
			Canvas.Main!.Paint();
		Screen.SetSize(width, height);
		// The first paint after the change of size is the one that counts, so no frame may run in
		// between. The filter skips plain white areas and textures with a name.
		var pieces = Canvas.Main!.Paint().Where(quad => quad.Texture != Image.White && quad.Texture.Name == "").ToList();
		Assert.True(pieces.Count > 60);
		foreach (var quad in pieces)
		{
			// A picture is sharp if the size on the screen equals the size of its part of the
			// texture in pixels, and if its corner lies on a whole pixel.
			Vector2 drawn = quad.C - quad.A, painted = (quad.UvMax - quad.UvMin) * quad.Texture.Size;
			Assert.Equal(Vector2.Round(quad.A), quad.A);
			// Only the middle of a picture with borders is pulled.
			Assert.True(quad.UvMin.X > 0 && quad.UvMax.X < 1 || MathF.Abs(drawn.X - painted.X) < 0.01f, $"{painted} pixels drawn as {drawn} at {quad.A}");
			Assert.True(quad.UvMin.Y > 0 && quad.UvMax.Y < 1 || MathF.Abs(drawn.Y - painted.Y) < 0.01f, $"{painted} pixels drawn as {drawn} at {quad.A}");
		}
		hand.Node("Arc").Active = true;
		hand.Picture($"15-words-{width}x{height}");
		Nothing.In(hand.Complaints);
	}

	sealed class Finally(Action action) : IDisposable
	{
		/// <summary>
		/// Runs at the end of the using scope, also when an exception leaves it.
		/// </summary>
		public void Dispose() => action();
	}
}
