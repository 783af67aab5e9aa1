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
		Head,
		BesideTabs,
		OverPlayer,
		Foot,
		BelowTitle,
	}

	const float BelowPurses = 93, RightOfTabs = 756, Margin = 24, FootHeight = 99, BelowStars = 138;

	static readonly Vector2 besidePlayer = new(195, -150), narrow = new(480, 210),
		besideWindow = new(Margin, -150), slim = new(345, 330),
		overPlayer = new(180, -90), wide = new(810, 111),
		belowTitle = new(75, 90), belowNames = new(510, 150);

	Action? read;
	int windowsBelow;
	bool pressed;

	public override bool EnabledBlock => false;

	public override bool NeedAnimation => false;

	public static void Open(string text, Action? read = null, Place place = Place.Head) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_PromptStrip, [text, read, place]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetText("TipText", paras.GetText(0));
		read = paras.Get<Action>(1);
		windowsBelow = ViewManager.Instance.windowsCount - 1;
		if (Node.FindChildRecursive("Bubble")?.Rect is { } bubble)
			if (paras.Get<Place>(2) == Place.BesideTabs)
				Put(bubble, new(1, 1), new(-Margin, -BelowPurses), bubble.Size with { X = RightOfTabs });
			else if (paras.Get<Place>(2) == Place.OverPlayer)
				Put(bubble, new(0, 0.5f), overPlayer, wide);
			else if (paras.Get<Place>(2) == Place.Foot)
				Put(bubble, new(0.5f, 0), new(0, Margin / 2), bubble.Size with { Y = FootHeight });
			else if (paras.Get<Place>(2) == Place.BelowTitle)
				Put(bubble, new(0.5f, 0.5f), belowTitle, belowNames);
			else if (ViewManager.Instance.CurrentViewID == ViewID.MainView)
				Put(bubble, new(0, 1), windowsBelow > 0 ? besideWindow : besidePlayer, windowsBelow > 0 ? slim : narrow);
			else if (windowsBelow > 0)
				Put(bubble, new(0.5f, 0), new(0, Margin / 2), bubble.Size with { Y = FootHeight });
			else if (Lesson.OnPitch)
				bubble.AnchoredPosition = new(0, -BelowStars);
	}

	static void Put(UIRect bubble, Vector2 corner, Vector2 from, Vector2 size)
	{
		bubble.AnchorMin = bubble.AnchorMax = bubble.Pivot = corner;
		(bubble.AnchoredPosition, bubble.Size) = (from, size);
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
			read?.Invoke();
	}
}
