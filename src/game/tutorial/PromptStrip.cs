using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A remark at the head of the screen, where it hides nothing that it speaks of. It blocks nothing, and goes with the next press anywhere.</summary>
public sealed class PromptStrip : UIWindowBase
{
	static readonly Vector2 besidePlayer = new(195, -150), narrow = new(480, 210);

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
		// In the hub the player stands there.
		if (ViewManager.Instance.CurrentViewID == ViewID.MainView && Node.Find("Bubble")?.Rect is { } bubble)
			(bubble.AnchorMin, bubble.AnchorMax, bubble.Pivot, bubble.AnchoredPosition, bubble.Size) = (new(0, 1), new(0, 1), new(0, 1), besidePlayer, narrow);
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
