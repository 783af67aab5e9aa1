/*
 * Fills in the text, plays the tip's animation and closes the window on a timer.
 */
using Engine;

namespace ZT4.Client;

/// <summary>Shows a line of text that disappears automatically.</summary>
public sealed class Win_SystemTip : UIWindowBase
{
	const float MaxDuration = 2;

	public override bool EnabledBlock => false;

	public static void Open(string text) => ViewManager.Instance.OpenWindow(WindowID.Win_SystemTip, [text]);

	public override void OnOpen(object?[] paras)
	{
		if (paras.Length > 0)
			this.SetText("Text", paras.GetText(0));
		var animation = Node.GetBelow<TipAnimation>();
		animation?.Play();
		// Lasts for the animation's Length, capped at 2 s (3 gives 2); without an animation, 2 s.
		RegisterTimer(Math.Clamp(animation?.Length ?? MaxDuration, 0, MaxDuration), CloseWindow);
	}
}
