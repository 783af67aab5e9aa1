using Engine;

namespace ZT4.Client;

// Lets players press Enter or Space instead of clicking on the most important button of the screen.
partial class ViewManager
{
	const string GoldImagePrefix = "button-gold";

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
			|| FindContinueAction() is not { } continueAction)
			return;
		Keys.Consume("Enter");
		Keys.Consume("Space");
		continueAction();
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
			if (FindContinueButton(window.Node) is { } button)
				return button.Click;
			if (window.EnabledBlock)
				return null;
		}
		if (CurrentViewID == ViewID.RoundResultView)
			return viewRoot == null ? null : FindContinueButton(viewRoot) is { } continueButton ? continueButton.Click : null;
		// If the screen has several gold buttons, Enter and Space click none of them, because it's unclear which button the player means.
		if (viewRoot != null && GetGoldButtons(viewRoot).Take(2).ToArray() is [var onlyButton])
			return onlyButton.Click;
		return TryGetWindow<PromptStrip>() is { } tip ? tip.OnBackKey : null;
	}

	static Button? FindContinueButton(Node root) => GetGoldButtons(root).FirstOrDefault()
		?? GetClickableButtons(root).LastOrDefault(static b => b.Node.Rect!.Width > Canvas.Main!.Node.Rect!.Width * FullWidthShare);

	static IEnumerable<Button> GetGoldButtons(Node root) =>
		GetClickableButtons(root)
			.Where(static b => b.Get<Image>()?.Sprite?.Name.Contains(GoldImagePrefix, StringComparison.Ordinal) == true);

	static IEnumerable<Button> GetClickableButtons(Node root) => root.AllBelow<Button>().Where(static b =>
		b is { Active: true, Interactable: true, Node: { ActiveInTree: true, Rect: not null } } && ClickTargets.CanClick(b.Node));
}
