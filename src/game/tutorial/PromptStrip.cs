using Engine;

namespace ZT4.Client;

/// <summary>A remark. It blocks nothing, and goes with the next press anywhere.</summary>
public sealed class PromptStrip : UIWindowBase
{
	/// <summary>Where it hides nothing: between the hub's keys, below a counter at the head, or at the right of a page's tabs.</summary>
	public enum Place { Foot, Head, BesideTabs }

	const float BelowCounter = 120, BelowPurses = 93, RightOfTabs = 780, Margin = 24;

	Action? read;
	int windowsBelow;
	bool pressed;

	public override bool EnabledBlock => false;

	public override bool NeedAnimation => false;

	public static void Open(string text, Action? read = null, Place place = Place.Foot) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_PromptStrip, [text, read, place]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetText("TipText", paras.GetText(0));
		read = paras.Get<Action>(1);
		if (paras.Get<Place>(2) is not Place.Foot and var place && Node.Find("Bubble")?.Rect is { } bubble)
		{
			var head = place == Place.Head;
			bubble.AnchorMin = bubble.AnchorMax = bubble.Pivot = new(head ? 0.5f : 1, 1);
			bubble.AnchoredPosition = head ? new(0, -BelowCounter) : new(-Margin, -BelowPurses);
			if (!head)
				bubble.Width = RightOfTabs;
		}
		windowsBelow = ViewManager.Instance.windowsCount - 1;
	}

	// The press that brought it up is not one that sends it away.
	protected override void OnUpdate()
	{
		if (Pointer.Phase == PointerPhase.Began)
			pressed = true;
		else if (pressed && Pointer.Phase == PointerPhase.Ended)
			Leave();
	}

	public override void OnBackKey() => Leave();

	// Whoever has opened something else has other things in mind.
	void Leave()
	{
		CloseWindow();
		if (ViewManager.Instance.windowsCount == windowsBelow)
			read?.Invoke();
	}
}
