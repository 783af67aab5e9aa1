using System.Collections;
using Engine;
using Google.Protobuf;

namespace ZT4.Client;

/// <summary>
/// The base of every window above a view. It opens by id through the view manager and closes the same way; timers and routines
/// started through it end with it. Derived windows call the base's <see cref="OnOpen"/> first.
/// </summary>
public abstract class UIWindowBase : MonoBase, IUIBase
{
	/// <summary>Seconds that a window pops out, and zooms in when it closes.</summary>
	public const float PopOutLength = 0.201f, ZoomInLength = 0.14f;

	readonly ScreenTasks work = new();

	public static Canvas? canvas { get; private set; }

	[NoCopy]
	public string WindowId { get; set; } = "";

	/// <summary>The container of the view over which it opened.</summary>
	[NoCopy]
	public Node? WinParent { get; set; }

	internal object?[] OpenedWith { get; set; } = [];

	/// <summary>Pops out and zooms in; templates may switch it off.</summary>
	public bool _NeedAnimation { get; set; } = true;

	/// <summary>Still on its way to full size: nothing should point at its buttons yet.</summary>
	public bool IsPopOutAnimation { get; private set; }

	/// <summary>Closed, perhaps still zooming away.</summary>
	public bool Closed { get; internal set; }

	/// <summary>Free for derived windows that set themselves up once.</summary>
	protected bool _inited;

	/// <summary>What lies behind the window: the blurred scene, a picture, or the plain shade, tinted.</summary>
	public bool BlurBg { get; set; }

	public Texture? BgTexture { get; set; }

	public Colour BgColor { get; set; } = Colour.White;

	/// <summary>Nothing below it answers while it is open.</summary>
	public virtual bool EnabledBlock => true;

	/// <summary>The back key closes it.</summary>
	public virtual bool EscKeyBack => true;

	/// <summary>What the back key does where it is allowed.</summary>
	public virtual void OnBackKey() => CloseWindow();

	public virtual bool NeedAnimation => _NeedAnimation;

	/// <summary>Runs when the player taps beside the window.</summary>
	public virtual Action? ClickAction => null;

	/// <summary>Runs as soon as he presses there.</summary>
	public virtual Action? PressAction => null;

	public virtual void OnInit() { }

	public virtual void OnOpen(object?[] paras)
	{
		OnInit();
		canvas = canvas.Live() ?? World.FindTag("MainCanvas")?.Get<Canvas>();
		Node.GetOrAdd<CanvasGroup>();
		IsPopOutAnimation = NeedAnimation;
		if (NeedAnimation)
		{
			Node.GetOrAdd<WindowController>().Play(WindowController.PopOut);
			if (Node.ActiveInTree)
				StartRoutine(EndPopOut());
		}
	}

	IEnumerator EndPopOut()
	{
		yield return Wait.Seconds(PopOutLength);
		IsPopOutAnimation = false;
	}

	public virtual void ReciveMessage(IMessage message) { }

	public virtual void OnStateChanged() { }

	public virtual void OnClose() => EndTimersAndRoutines();

	internal void EndTimersAndRoutines() => work.End();

	public void CloseWindow() => ViewManager.Instance.CloseWindow(WindowId);

	/// <summary>In the match's own time, and in the same step for both players. Nothing of it happens once the window has closed.</summary>
	protected void After(float seconds, Action action) => work.After(seconds, action);

	/// <summary>In the picture's time; ends when the window closes.</summary>
	public Timer RegisterTimer(float duration, Action? onComplete, string? name = null, Action<float>? onUpdate = null, bool isLooped = false, bool useRealTime = false, Component? owner = null) =>
		work.Add(Timer.Register(duration, onComplete, name, onUpdate, isLooped, useRealTime, owner));

	/// <summary>Goes on while this node is inactive, and ends when the window closes.</summary>
	public Routine WindowStartCourtine(IEnumerator routine) => work.Start(routine);
}
