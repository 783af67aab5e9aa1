using System.Numerics;
using Engine;

namespace Tests;

/// <summary>On slow computers, several clicks and key presses can happen between two frames.</summary>
public sealed class InputOrderTests : IDisposable
{
	readonly ScreensUnderTest screens = new();

	public void Dispose() => screens.Dispose();

	/// <param name="inputs">Input separated by spaces: "@" clicks on a UI element, "!" presses a key, and everything else is typed</param>
	[Theory]
	[InlineData("@First Ana @Send", "Ana,")]
	[InlineData("@First Ana @Second Bob @Send", "Ana,Bob")]
	[InlineData("@First Anx !Backspace a @Send", "Ana,")]
	[InlineData("@First Ana !Enter late @Send", "Ana,")]
	[InlineData("early @Second Bob @Send @Send", ",Bob ,Bob")]
	public void Clicks_and_keys_between_two_frames_are_handled_in_order(string inputs, string expectedForms)
	{
		var form = Template.Parse("""
			<Node name="Form" anchor="stretch">
				<InputField name="First" style="field" at="0 300" size="400 100"/>
				<InputField name="Second" style="field" size="400 100"/>
				<Button name="Send" at="0 -300" size="400 100" label="Send"/>
			</Node>
			""").Copy(Canvas.Main!.Node);
		List<string> sentForms = [];
		form.Get<Button>("Send")!.Clicked += () => sentForms.Add(
			$"{form.Get<InputField>("First")!.Value},{form.Get<InputField>("Second")!.Value}");
		screens.RunFrames();

		foreach (var input in inputs.Split(' '))
			if (input[0] == '@')
				Click(ClickTargets.Center(form.FindChildRecursive(input[1..])!));
			else if (input[0] == '!')
				Keys.Push(input[1..]);
			else
				Keys.Type(input);
		screens.RunFrames(12);

		Assert.Equal(expectedForms, string.Join(' ', sentForms));
	}

	/// <summary>The button moves because its window is still being animated, or because pressed buttons move down.</summary>
	/// <param name="releaseDistance">How far the pointer moves before the mouse button is released, in pixels</param>
	[Theory]
	[InlineData(0, false, 1)]
	[InlineData(30, false, 0)]
	[InlineData(0, true, 0)]
	public void A_button_that_moves_while_pressed_is_clicked_if_the_pointer_is_still_near(
		int releaseDistance, bool isCovered, int expectedClicks)
	{
		var form = Template.Parse("""
			<Node name="Form" anchor="stretch">
				<Button name="Send" size="400 100" label="Send"/>
				<Image name="Cover" anchor="stretch" raycastTarget="true" active="false"/>
			</Node>
			""").Copy(Canvas.Main!.Node);
		var clicks = 0;
		form.Get<Button>("Send")!.Clicked += () => clicks++;
		screens.RunFrames();
		Vector2 position = new(640, 392);

		Pointer.Push(new(position, true, 0));
		screens.RunFrames();
		form.FindChildRecursive("Send")!.Rect!.AnchoredPosition = new(0, -20);
		form.FindChildRecursive("Cover")!.Active = isCovered;
		Pointer.Push(new(position + new Vector2(0, releaseDistance), false, 0));
		screens.RunFrames();

		Assert.Equal(expectedClicks, clicks);
	}

	static void Click(Vector2 at)
	{
		Pointer.Push(new(at, true, 0));
		Pointer.Push(new(at, false, 0));
		Pointer.Push(new(Vector2.Zero, false, 0));
	}
}
