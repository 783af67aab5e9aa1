using Engine;

namespace ZT4.Client;

/// <summary>Shows a short message that fades out automatically.</summary>
public sealed class Win_TipBox : UIWindowBase
{
	const float VisibleTime = 0.8f, FadeTime = 0.8f;

	public override bool EnabledBlock => false;

	public static void Open(string text, bool closeOther = false) => ViewManager.Instance.OpenWindow(WindowID.Win_TipBox, [text], closeOther);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetText("TipText", paras.GetText(0));
		// Only use timers that stop when this window closes. Any other timer could close the next message too early.
		RegisterTimer(VisibleTime, () =>
		{
			foreach (var name in new[] { "TipText", "lock", "bgImage" })
				if (Node.Get<Graphic>(name) is { } part)
					Tween.Colour(part, Colour.White.WithAlpha(0), FadeTime).With(Ease.In);
			RegisterTimer(FadeTime, CloseWindow);
		});
	}
}
