using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Base class for all parts of views, widgets and windows. Derived classes must call the base versions of OnOpen and OnClose first.
/// </summary>
public abstract class ViewComponetBase : Component, IUIBase, IRecycleable
{
	readonly ScreenTasks tasks = new();
	bool renderUpdateToggle = true;

	public static Canvas? canvas { get; private set; }

	public static Node? viewRoot { get; private set; }

	public static Node? globalWidgetRoot { get; private set; }

	/// <summary>The local player in the current match.</summary>
	[NoCopy]
	public Player? myPlayer { get; set; }

	[NoCopy]
	public Player? oppPlayer { get; set; }

	[NoCopy]
	public Goal? goal { get; set; }

	[NoCopy]
	public Ball? ball { get; set; }

	/// <summary>Whether the component has been opened.</summary>
	public bool initial { get; private set; }

	/// <summary>Whether the component is updated in every rendered frame.</summary>
	[NoCopy]
	public virtual bool RenderUpdateToggle
	{
		get => renderUpdateToggle;
		set => renderUpdateToggle = value;
	}

	/// <summary>Whether the Back key can leave the view.</summary>
	public virtual bool EscKeyBack => true;

	/// <summary>The button that the Back key clicks while the player could click it with the mouse, or null if there is none.</summary>
	public virtual Button? CancelButton => null;

	[NoCopy]
	public virtual bool Actived
	{
		get => Node.Active;
		set => Node.Active = value;
	}

	/// <summary>Whether the view needs this component. Otherwise, the component is removed.</summary>
	public virtual bool NeedInitial => true;

	public virtual void OnOpen(object?[] paras)
	{
		if (canvas.Live() == null)
		{
			canvas = World.Find("Canvas")?.Get<Canvas>();
			(viewRoot, globalWidgetRoot) = (null, null);
		}
		viewRoot = viewRoot.Live() ?? canvas?.Node.Child("ViewRoot");
		globalWidgetRoot = globalWidgetRoot.Live() ?? canvas?.Node.Child("GlobalWidgetRoot");

		myPlayer = myPlayer.Live() ?? EntityManager.Instance.GetEntity(Etype.MyPlayer) as Player;
		oppPlayer = oppPlayer.Live() ?? EntityManager.Instance.GetEntity(Etype.OppPlayer) as Player;
		goal = goal.Live() ?? EntityManager.Instance.GetEntity(Etype.Goal) as Goal;
		ball = ball.Live() ?? Ball.GetBall();
		initial = true;
	}

	public virtual void OnFixedUpdate() { }

	public virtual void OnRenderUpdate() { }

	public virtual void ReciveMessage(IMessage message) { }

	public virtual void OnStateChanged() { }

	public virtual void OnClose() => tasks.CancelAll();

	/// <summary>Called when the player returns to this view after closing another one.</summary>
	public virtual void OnBack(object?[] paras) { }

	public virtual void OnReleaseToPool() => OnClose();

	public virtual void OnResumeFromPool(object?[] para) => OnOpen(para);

	/// <summary>Returns the player who is the keeper in the current round.</summary>
	public Player GetKeeper() => myPlayer!.IsKeeper ? myPlayer : oppPlayer!;

	public Player GetShooter() => myPlayer!.IsKeeper ? oppPlayer! : myPlayer;

	Node? CurrentView => viewRoot?.FindChildRecursive(ViewManager.Instance.CurrentViewName);

	/// <summary>Returns the first component of a type in the current view.</summary>
	public T? GetComponetInView<T>() where T : class => CurrentView?.GetBelow<T>();

	public void DestroySelf() => ViewManager.Instance.DestroyViewComponet(this);

	/// <summary>
	/// Runs an action after a delay, unless the component closes first. The delay is counted in logic frames, as required for anything that
	/// affects a shot.
	/// </summary>
	protected void After(float seconds, Action action) => tasks.After(seconds, action);

	/// <summary>Starts a timer that is cancelled when the component closes.</summary>
	public Timer RegisterTimer(float duration, Action? onComplete, string? name = null, Action<float>? onUpdate = null,
		bool isLooped = false, bool useRealTime = false, Component? owner = null) =>
		tasks.Add(Timer.Register(duration, onComplete, name, onUpdate, isLooped, useRealTime, owner));

	/// <summary>Starts a coroutine that keeps running while the component is hidden, and stops when the component closes.</summary>
	public Routine ViewStartCourtine(IEnumerator routine) => tasks.Start(routine);
}
