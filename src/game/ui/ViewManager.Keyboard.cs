using Engine;

namespace ZT4.Client;

// The board goes on like the hand: Enter and the space bar press the golden button of the top window, or of the hub, or go on where any
// click would.
partial class ViewManager
{
	const string Golden = "button-gold";

	/// <summary>Share of the picture's width from which on a button counts as "anywhere".</summary>
	const float Anywhere = 0.9f;

	void HandleGoOnKey()
	{
		if (InputField.Focused != null || Dropdown.Opened != null || !Keys.Went("Enter") && !Keys.Went("Space"))
			return;
		var place = GetTopWindow() is { } window ? window.Node : CurrentViewID is ViewID.RoundResultView or MainView ? viewRoot : null;
		if (place == null || GoOnButton(place) is not { } button)
			return;
		Keys.Take("Enter");
		Keys.Take("Space");
		button.Click();
	}

	static Button? GoOnButton(Node place)
	{
		Button? found = null;
		foreach (var button in place.AllBelow<Button>())
			if (button is { Active: true, Interactable: true, Node: { ActiveInTree: true, Rect: { } rect } } && Targets.CanTouch(button.Node))
			{
				if (button.Get<Image>()?.Sprite?.Name.Contains(Golden, StringComparison.Ordinal) == true)
					return button;
				if (rect.Width > Canvas.Main!.Node.Rect!.Width * Anywhere)
					found = button;
			}
		return found;
	}
}
