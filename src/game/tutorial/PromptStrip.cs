using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A remark. It blocks nothing, and goes with the next press anywhere.</summary>
public sealed class PromptStrip : UIWindowBase
{
	/// <summary>Where it hides nothing: below titles and purses, at the right of a page's tabs, over the shirt of the player in the wardrobe, below large cards, or below a window's title. In the hub it stands beside the player, or beside a window; elsewhere it leaves a window's title free, and in the lesson the stars.</summary>
	public enum Place { Head, BesideTabs, OverPlayer, Foot, BelowTitle }

	const float BelowPurses = 93, RightOfTabs = 756, Margin = 24, FootHeight = 99, BelowStars = 138;

	static readonly Vector2 besidePlayer = new(195, -150), narrow = new(480, 210), besideWindow = new(Margin, -150), slim = new(345, 330), overPlayer = new(180, -90), wide = new(810, 111), belowTitle = new(75, 90), belowNames = new(510, 150);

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

	// The press that brought it up is not one that sends it away.
	protected override void OnUpdate()
	{
		if (Pointer.Phase == PointerPhase.Began)
			pressed = true;
		// A key may have closed the window that it speaks of.
		else if (pressed && Pointer.Phase == PointerPhase.Ended || ViewManager.Instance.windowsCount <= windowsBelow)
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
