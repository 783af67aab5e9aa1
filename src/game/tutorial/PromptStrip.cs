using Engine;

namespace ZT4.Client;

/// <summary>A remark at the foot of the screen. It blocks nothing, and goes with the next press anywhere.</summary>
public sealed class PromptStrip : UIWindowBase
{
	/// <summary>Free room above it at the head of the screen, for a score or a counter.</summary>
	const float Head = 120;

	Action? read;
	int windowsBelow;
	bool pressed;

	public override bool EnabledBlock => false;

	public override bool NeedAnimation => false;

	public static void Open(string text, Action? read = null, bool above = false) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_PromptStrip, [text, read, above]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetText("TipText", paras.GetText(0));
		read = paras.Get<Action>(1);
		if (paras.Get<bool>(2) && Node.Find("Bubble")?.Rect is { } bubble)
			(bubble.AnchorMin, bubble.AnchorMax, bubble.Pivot, bubble.AnchoredPosition) = (new(0.5f, 1), new(0.5f, 1), new(0.5f, 1), new(0, -Head));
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
