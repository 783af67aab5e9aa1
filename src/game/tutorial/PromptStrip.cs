using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A short text that doesn't block the screen. The next click anywhere removes it.</summary>
public sealed class PromptStrip : UIWindowBase
{
	/// <summary>Where a short tutorial text appears on the screen.</summary>
	public enum Place
	{
		/// <summary>
		/// At the top of the screen. In the hub, in windows and in the tutorial match, the text moves to a free area, so that it doesn't cover
		/// anything important.
		/// </summary>
		Top,
		BesideTabs,
		OverPlayer,
		Bottom,
		BelowTitle,
	}

	const float BelowCounters = 93, WidthBesideTabs = 756, Margin = 24, BottomHeight = 99, BelowStars = 138;

	static readonly Vector2 besidePlayerPosition = new(195, -150), besidePlayerSize = new(480, 210),
		besideWindowPosition = new(Margin, -150), besideWindowSize = new(345, 330),
		overPlayerPosition = new(180, -90), overPlayerSize = new(810, 111),
		belowTitlePosition = new(75, 90), belowTitleSize = new(510, 150);

	Action? onClosed;
	int windowsBelow;
	bool pressed;

	public override bool EnabledBlock => false;

	public override bool NeedAnimation => false;

	public static void Open(string text, Action? onClosed = null, Place place = Place.Top) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_PromptStrip, [text, onClosed, place]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetText("TipText", paras.GetText(0));
		onClosed = paras.Get<Action>(1);
		windowsBelow = ViewManager.Instance.windowsCount - 1;
		if (Node.FindChildRecursive("Bubble")?.Rect is { } bubble)
			if (paras.Get<Place>(2) == Place.BesideTabs)
				PlaceBubble(bubble, new(1, 1), new(-Margin, -BelowCounters), bubble.Size with { X = WidthBesideTabs });
			else if (paras.Get<Place>(2) == Place.OverPlayer)
				PlaceBubble(bubble, new(0, 0.5f), overPlayerPosition, overPlayerSize);
			else if (paras.Get<Place>(2) == Place.Bottom)
				PlaceBubble(bubble, new(0.5f, 0), new(0, Margin / 2), bubble.Size with { Y = BottomHeight });
			else if (paras.Get<Place>(2) == Place.BelowTitle)
				PlaceBubble(bubble, new(0.5f, 0.5f), belowTitlePosition, belowTitleSize);
			else if (ViewManager.Instance.CurrentViewID == ViewID.MainView && windowsBelow > 0)
				PlaceBubble(bubble, new(0, 1), besideWindowPosition, besideWindowSize);
			else if (ViewManager.Instance.CurrentViewID == ViewID.MainView)
				PlaceBubble(bubble, new(0, 1), besidePlayerPosition, besidePlayerSize);
			else if (windowsBelow > 0)
				PlaceBubble(bubble, new(0.5f, 0), new(0, Margin / 2), bubble.Size with { Y = BottomHeight });
			else if (Tutorial.OnPitch)
				bubble.AnchoredPosition = new(0, -BelowStars);
	}

	static void PlaceBubble(UIRect bubble, Vector2 corner, Vector2 position, Vector2 size)
	{
		bubble.AnchorMin = bubble.AnchorMax = bubble.Pivot = corner;
		(bubble.AnchoredPosition, bubble.Size) = (position, size);
	}

	// The click that has opened this text may not have ended yet, so only react to clicks that start afterwards.
	protected override void OnUpdate()
	{
		if (Pointer.Phase == PointerPhase.Began)
			pressed = true;
		// Also remove this tutorial text if the player has closed the window that it explains.
		else if (pressed && Pointer.Phase == PointerPhase.Ended || ViewManager.Instance.windowsCount <= windowsBelow)
			Leave();
	}

	public override void OnBackKey() => Leave();

	// If the player has opened or closed another window in the meantime, don't continue with the next hint.
	void Leave()
	{
		CloseWindow();
		if (ViewManager.Instance.windowsCount == windowsBelow)
			onClosed?.Invoke();
	}
}
