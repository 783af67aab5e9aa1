using System.Collections;
using Engine;
using Google.Protobuf;

namespace ZT4.Client;

/// <summary>
/// Base class for all windows, which ViewManager opens and closes. Derived classes must call the base version of OnOpen first.
/// </summary>
public abstract class UIWindowBase : MonoBase, IUIBase
{
	/// <summary>The durations of the opening and closing animations, in seconds.</summary>
	public const float PopOutLength = 0.201f, ZoomInLength = 0.14f;

	readonly ScreenTasks tasks = new();

	public static Canvas? canvas { get; private set; }

	[NoCopy]
	public string WindowId { get; set; } = "";

	[NoCopy]
	public Node? WinParent { get; set; }

	internal object?[] OpenedWith { get; set; } = [];

	/// <summary>Whether the window is animated when it opens and closes.</summary>
	public bool _NeedAnimation { get; set; } = true;

	/// <summary>
	/// Whether the opening animation is still playing. The tutorial waits for its end, because it can't point at moving buttons.
	/// </summary>
	public bool IsPopOutAnimation { get; private set; }

	/// <summary>Whether the window was closed, even if its closing animation is still playing.</summary>
	public bool Closed { get; internal set; }

	protected bool _inited;

	/// <summary>Whether the window's background is a blurred image of the 3D scene.</summary>
	public bool BlurBg { get; set; }

	public Texture? BgTexture { get; set; }

	public Colour BgColor { get; set; } = Colour.White;

	/// <summary>Whether the window blocks input for everything behind it.</summary>
	public virtual bool EnabledBlock => true;

	/// <summary>Whether the Back key can close the window.</summary>
	public virtual bool EscKeyBack => true;

	/// <summary>Called when the player presses the Back key.</summary>
	public virtual void OnBackKey() => CloseWindow();

	public virtual bool NeedAnimation => _NeedAnimation;

	/// <summary>Called when the player clicks outside the window.</summary>
	public virtual Action? ClickAction => null;

	/// <summary>Called as soon as the player presses the mouse button outside the window.</summary>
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

	internal void EndTimersAndRoutines() => tasks.CancelAll();

	public void CloseWindow() => ViewManager.Instance.CloseWindow(WindowId);

	/// <summary>
	/// Runs an action after a delay, unless the window closes first. The delay is counted in logic frames, as required for anything that
	/// affects a shot.
	/// </summary>
	protected void After(float seconds, Action action) => tasks.After(seconds, action);

	/// <summary>Starts a timer that is cancelled when the window closes.</summary>
	public Timer RegisterTimer(float duration, Action? onComplete, string? name = null, Action<float>? onUpdate = null,
		bool isLooped = false, bool useRealTime = false, Component? owner = null) =>
		tasks.Add(Timer.Register(duration, onComplete, name, onUpdate, isLooped, useRealTime, owner));

	/// <summary>Starts a coroutine that keeps running while the window is hidden, and stops when the window closes.</summary>
	public Routine WindowStartCourtine(IEnumerator routine) => tasks.Start(routine);
}
