using Engine;

namespace ZT4.Client;

// The board goes on like the hand: Enter and the space bar press the golden button of what lies on top, what a finger points at, or
// go on where any click would.
partial class ViewManager
{
	const string Golden = "button-gold";

	/// <summary>Share of the picture's width from which on a button counts as "anywhere".</summary>
	const float FullWidthShare = 0.9f;

	/// <summary>Back, and on.</summary>
	public void HandleKeys()
	{
		HandleReturnKey();
		HandleContinueKey();
	}

	void HandleContinueKey()
	{
		if (InputField.Focused != null || Dropdown.Opened != null || !Keys.WasPressed("Enter") && !Keys.WasPressed("Space") || FindContinueAction() is not { } goOn)
			return;
		Keys.Consume("Enter");
		Keys.Consume("Space");
		goOn();
	}

	/// <summary>A remark or an open offer covers nothing, so what lies below it is asked too.</summary>
	Action? FindContinueAction()
	{
		if (MessageBox.IsOpen)
			return MessageBox.CloseButton is { } key ? key.Click : null;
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
		// Where several are golden, as in a shop, only the hand can say which one is meant.
		if (viewRoot != null && GoldenButtons(viewRoot).Take(2).ToArray() is [var only])
			return only.Click;
		return TryGetWindow<PromptStrip>() is { } remark ? remark.OnBackKey : null;
	}

	static Button? ContinueButton(Node place) => GoldenButtons(place).FirstOrDefault()
		?? Touchable(place).LastOrDefault(static b => b.Node.Rect!.Width > Canvas.Main!.Node.Rect!.Width * FullWidthShare);

	static IEnumerable<Button> GoldenButtons(Node place) =>
		Touchable(place).Where(static b => b.Get<Image>()?.Sprite?.Name.Contains(Golden, StringComparison.Ordinal) == true);

	static IEnumerable<Button> Touchable(Node place) =>
		place.AllBelow<Button>().Where(static b => b is { Active: true, Interactable: true, Node: { ActiveInTree: true, Rect: not null } } && ClickTargets.CanClick(b.Node));
}
