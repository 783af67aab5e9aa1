using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Marks the keeper's swipes on the screen with a light spot and a trail. In the tutorial, a shrinking ring shows where to swipe. The input
/// itself is handled by <see cref="VC_Keeping"/>.
/// </summary>
public sealed class KeeperClickControl : Component
{
	const float SettleAfter = 0.8f, HideAfter = 0.5f, FinalRingScale = 0.28f;

	static KeeperClickControl? instance;

	Image outImage = null!, defaultImage = null!, perfectImage = null!;
	SwipeTrail? trail;
	Tween? currentTweener;
	Timer? timer, hideTimer;
	Vector3 startPosition;
	(Camera Camera, Vector3 Point)? pinned;
	bool isDragging;

	protected override void OnCreated()
	{
		outImage = Node.Get<Image>("OutMask")!;
		defaultImage = Node.Get<Image>("DefaultImage")!;
		perfectImage = Node.Get<Image>("PerfectImage")!;
		trail = Node.Get<SwipeTrail>("TraiLine");
		ShowTrail(false);
		instance = this;
	}

	protected override void OnDestroyed()
	{
		Timer.Cancel(timer);
		Timer.Cancel(hideTimer);
	}

	protected override void OnLateUpdate()
	{
		if (pinned is var (camera, point) && camera.WorldToScreen(point) is var screenPosition)
			MoveTo(new(screenPosition.X, screenPosition.Y));
	}

	static KeeperClickControl? CheckInstance()
	{
		if (instance.Live() == null)
		{
			instance = null;
			var hint = ResourceManager.Instance.Load<Node>("GamePlay/ClickHint 1")?.Copy(World.FindTag("MainCanvas"));
			if (hint == null)
				return null;
			hint.LocalScale = Vector3.One;
			hint.ToFront();
		}
		CoordinateSysExt.ResetZ(instance!.Node);
		instance.Node.Active = true;
		instance.currentTweener?.Kill();
		instance.pinned = null;
		return instance;
	}

	/// <param name="pos">The position of the pointer, in pixels from the lower left corner</param>
	public static void ShowLightState(Vector2 pos)
	{
		if (CheckInstance() is not { } hint)
			return;
		// Cancel the timer that hides the light spot of the previous swipe. Otherwise, it would also hide the new light spot.
		Timer.Cancel(hint.hideTimer);
		hint.Show(ring: false, dark: false, light: true);
		hint.PopUp();
		hint.Place(pos);
		hint.ShowTrail(false);
		hint.startPosition = hint.Node.Position;
	}

	public static void SetScreenPos(Vector2 screenPos)
	{
		if (CheckInstance() is not { } hint)
			return;
		hint.OnDrag();
		hint.Place(screenPos);
	}

	public static void OnEndDrag(Vector2 pos) => CheckInstance()?.Hide(pos);

	/// <summary>Keeps the mark on the point that the keeper dives to, while the camera follows the dive.</summary>
	public static void Pin(Camera camera, Vector3 point)
	{
		if (instance.Live() is { } hint)
			hint.pinned = (camera, point);
	}

	public static void Hide()
	{
		if (CheckInstance() is { } hint)
			hint.Node.Active = false;
	}

	public static void FadeDarkStateAlpha(float desAlpha, float time, Action? callBack = null)
	{
		if (CheckInstance() is not { } hint)
			return;
		hint.Show(ring: false, dark: true, light: false);
		hint.FadeMark(desAlpha, time, callBack);
	}

	/// <summary>
	/// Shows new players where to swipe: a ring shrinks around this position on the screen, then a light spot appears in its centre.
	/// </summary>
	public static void FadeDarkToLight(Vector2 screenPos, float duration)
	{
		if (CheckInstance() is not { } hint)
			return;
		Timer.Cancel(hint.hideTimer);
		hint.Place(screenPos);
		hint.ShrinkRing(duration);
	}

	void MoveTo(Vector2 screenPosition)
	{
		if (Canvas.Main is { } canvas)
			Node.Position = canvas.ScreenToWorld(screenPosition);
		CoordinateSysExt.ResetZ(Node);
	}

	void Place(Vector2 screenPosition)
	{
		MoveTo(screenPosition);
		if (trail is { Node.Active: true })
			trail.Add(Node.Position);
	}

	void Show(bool ring, bool dark, bool light) =>
		(outImage.Node.Active, defaultImage.Node.Active, perfectImage.Node.Active) = (ring, dark, light);

	void PopUp()
	{
		perfectImage.Node.LocalScale = new(0.4f);
		Tween.Scale(perfectImage.Node, Vector3.One, 0.2f).With(Ease.Spring);
	}

	void ShowTrail(bool show)
	{
		if (trail == null || trail.Node.Active == show)
			return;
		trail.Clear();
		trail.Node.Active = show;
		if (show)
			trail.Add(startPosition);
	}

	void OnDrag()
	{
		ShowTrail(true);
		if (isDragging)
			return;
		isDragging = true;
		Timer.Cancel(timer);
		timer = Timer.Register(SettleAfter, () => perfectImage.Colour = Colour.White);
	}

	void Hide(Vector2 pos)
	{
		ShowTrail(true);
		Place(pos);
		isDragging = false;
		Timer.Cancel(hideTimer);
		hideTimer = Timer.Register(HideAfter, () =>
		{
			Node.Active = perfectImage.Node.Active = false;
			ShowTrail(false);
		});
	}

	void ShrinkRing(float seconds)
	{
		outImage.Node.LocalScale = Vector3.One;
		Show(ring: true, dark: true, light: false);
		currentTweener = Tween.Scale(outImage.Node, new(FinalRingScale), seconds).With(Ease.Linear)
			.OnDone(() => Show(ring: true, dark: false, light: true));
	}

	void FadeMark(float alpha, float seconds, Action? onDone)
	{
		currentTweener = Tween.Fade(defaultImage, alpha, seconds);
		if (onDone != null)
			currentTweener.OnDone(onDone);
	}
}
