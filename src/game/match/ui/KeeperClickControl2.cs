/*
 * Copies the hint prefab onto the main canvas at the first touch and shares that one copy between
 * touches through a static field. The static touch methods fetch it with CheckInstance, then set
 * the mark, the trail and the position. OnEnter starts a touch without a trail, OnSlide extends
 * the trail, and OnEndSilde starts the timer that hides everything.
 */
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>The keeper's touch hint without its states: a light mark that follows the finger.</summary>
public sealed class KeeperClickControl2 : Component
{
	const float HideAfter = 0.5f;

	static KeeperClickControl2? instance;

	Image? perfectImage;
	SwipeTrail? trail;
	Timer? hideTimer;

	protected override void OnCreated()
	{
		perfectImage = Node.Get<Image>("PerfectImage");
		trail = Node.Get<SwipeTrail>("TraiLine");
		instance = this;
	}

	protected override void OnDestroyed() => Timer.Cancel(hideTimer);

	static KeeperClickControl2? CheckInstance()
	{
		if (instance.Live() == null)
		{
			instance = null;
			if (ResourceManager.Instance.Load<Node>("GamePlay/ClickHint 1")?.Copy(World.FindTag("MainCanvas")) is not { } hint)
				return null;
			hint.Get<KeeperClickControl>()?.Destroy();
			hint.Add<KeeperClickControl2>();
			hint.LocalScale = Vector3.One;
			hint.ToFront();
		}
		// Relies on Add having run OnCreated, which sets instance.
		instance!.Node.Active = true;
		return instance;
	}

	/// <param name="pos">pixels from the lower left, like all places here</param>
	public static void OnEnter(Vector2 pos)
	{
		if (CheckInstance() is not { } hint)
			return;
		// A timer from the previous touch may still be running and would hide the new mark.
		Timer.Cancel(hint.hideTimer);
		hint.ShowTrail(false);
		hint.Place(pos);
		hint.ShowMark(true);
	}

	public static void OnSlide(Vector2 pos)
	{
		if (CheckInstance() is not { } hint)
			return;
		// Must come before Place, which adds points only to an active trail.
		hint.ShowTrail(true);
		hint.Place(pos);
	}

	public static void OnEndSilde(Vector2 pos)
	{
		if (CheckInstance() is not { } hint)
			return;
		hint.Place(pos);
		Timer.Cancel(hint.hideTimer);
		hint.hideTimer = Timer.Register(HideAfter, () =>
		{
			hint.ShowMark(false);
			hint.ShowTrail(false);
			hint.Node.Active = false;
		});
	}

	void ShowMark(bool show)
	{
		if (perfectImage != null)
			perfectImage.Node.Active = show;
	}

	void ShowTrail(bool show)
	{
		// OnSlide calls this repeatedly, so clearing an already visible trail would erase the
		// swipe so far.
		if (trail == null || trail.Node.Active == show)
			return;
		trail.Clear();
		trail.Node.Active = show;
	}

	void Place(Vector2 screen)
	{
		if (Canvas.Main is { } canvas)
			Node.Position = canvas.ScreenToWorld(screen);
		CoordinateSysExt.ResetZ(Node);
		if (trail is { Node.Active: true })
			trail.Add(Node.Position);
	}
}
