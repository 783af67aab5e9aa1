using Engine;

namespace ZT4.Client;

// Lets players press Enter or Space instead of clicking on the most important button of the screen.
partial class ViewManager
{
	const string Golden = "button-gold";

	/// <summary>
	/// How wide a button must be to count as covering the whole screen, as a fraction of the screen's width. Such buttons let the player click
	/// anywhere to continue, so Enter and Space click them, too.
	/// </summary>
	const float FullWidthShare = 0.9f;

	/// <summary>Handles the keys that go back or continue.</summary>
	public void HandleKeys()
	{
		HandleReturnKey();
		HandleContinueKey();
	}

	void HandleContinueKey()
	{
		if (InputField.Focused != null || Dropdown.Opened != null || !Keys.WasPressed("Enter") && !Keys.WasPressed("Space")
			|| FindContinueAction() is not { } goOn)
			return;
		Keys.Consume("Enter");
		Keys.Consume("Space");
		goOn();
	}

	/// <summary>Finds the button that is clicked when the player presses Enter or Space.</summary>
	Action? FindContinueAction()
	{
		if (MessageBox.IsOpen)
			return MessageBox.CloseButton is { } button ? button.Click : null;
		foreach (var window in windows.Where(static w => !w.Gone).OrderByDescending(static w => w.Node.Index))
		{
			if (window is FingerGuide finger)
				return finger.Press;
			if (ContinueButton(window.Node) is { } button)
				return button.Click;
			if (window.EnabledBlock)
				return null;
		}
		if (CurrentViewID == ViewID.RoundResultView)
			return viewRoot == null ? null : ContinueButton(viewRoot) is { } next ? next.Click : null;
		// If the screen has several gold buttons, Enter and Space click none of them, because it's unclear which button the player means.
		if (viewRoot != null && GoldenButtons(viewRoot).Take(2).ToArray() is [var only])
			return only.Click;
		return TryGetWindow<PromptStrip>() is { } remark ? remark.OnBackKey : null;
	}

	static Button? ContinueButton(Node place) => GoldenButtons(place).FirstOrDefault()
		?? Touchable(place).LastOrDefault(static b => b.Node.Rect!.Width > Canvas.Main!.Node.Rect!.Width * FullWidthShare);

	static IEnumerable<Button> GoldenButtons(Node place) =>
		Touchable(place).Where(static b => b.Get<Image>()?.Sprite?.Name.Contains(Golden, StringComparison.Ordinal) == true);

	static IEnumerable<Button> Touchable(Node place) => place.AllBelow<Button>().Where(static b =>
		b is { Active: true, Interactable: true, Node: { ActiveInTree: true, Rect: not null } } && ClickTargets.CanClick(b.Node));
}
