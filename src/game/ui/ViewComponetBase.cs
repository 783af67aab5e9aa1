using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The base of every part of a view, of global widgets and of parts inside windows. Screens override the hooks and call the
/// base's <see cref="OnOpen"/> and <see cref="OnClose"/> first. Timers and routines started through it end when it closes.
/// </summary>
public abstract class ViewComponetBase : Component, IUIBase, IRecycleable
{
	readonly ScreenTasks work = new();
	bool renderUpdateToggle = true;

	/// <summary>The canvas and its roots; they are looked up anew when the canvas was replaced.</summary>
	public static Canvas? canvas { get; private set; }

	public static Node? viewRoot { get; private set; }

	public static Node? globalWidgetRoot { get; private set; }

	/// <summary>Absent outside a match, like the three below.</summary>
	[NoCopy]
	public Player? myPlayer { get; set; }

	[NoCopy]
	public Player? oppPlayer { get; set; }

	[NoCopy]
	public Goal? goal { get; set; }

	[NoCopy]
	public Ball? ball { get; set; }

	/// <summary>Opened at least once; before that the view manager gives it no rendered frames.</summary>
	public bool initial { get; private set; }

	/// <summary>Whether the view manager gives it rendered frames.</summary>
	[NoCopy]
	public virtual bool RenderUpdateToggle
	{
		get => renderUpdateToggle;
		set => renderUpdateToggle = value;
	}

	/// <summary>Lets the back key leave the view.</summary>
	public virtual bool EscKeyBack => true;

	[NoCopy]
	public virtual bool Actived
	{
		get => Node.Active;
		set => Node.Active = value;
	}

	/// <summary>False keeps it out of the view that is being opened.</summary>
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

	public virtual void OnClose() => work.End();

	/// <summary>Its view shows again because the one above it was left.</summary>
	public virtual void OnBack(object?[] paras) { }

	public virtual void OnReleaseToPool() => OnClose();

	public virtual void OnResumeFromPool(object?[] para) => OnOpen(para);

	/// <summary>Only inside a match.</summary>
	public Player GetKeeper() => myPlayer!.IsKeeper ? myPlayer : oppPlayer!;

	public Player GetShooter() => myPlayer!.IsKeeper ? oppPlayer! : myPlayer;

	Node? CurrentView => viewRoot?.FindChildRecursive(ViewManager.Instance.CurrentViewName);

	/// <summary>The first of its kind in the current view, inactive ones included.</summary>
	public T? GetComponetInView<T>() where T : class => CurrentView?.GetBelow<T>();

	public void DestroySelf() => ViewManager.Instance.DestroyViewComponet(this);

	/// <summary>In the match's own time, and in the same step for both players. Nothing of it happens once the component has closed.</summary>
	protected void After(float seconds, Action action) => work.After(seconds, action);

	/// <summary>In the picture's time; ends when the component closes.</summary>
	public Timer RegisterTimer(float duration, Action? onComplete, string? name = null, Action<float>? onUpdate = null, bool isLooped = false, bool useRealTime = false, Component? owner = null) =>
		work.Add(Timer.Register(duration, onComplete, name, onUpdate, isLooped, useRealTime, owner));

	/// <summary>Goes on while this node is inactive, and ends when the component closes.</summary>
	public Routine ViewStartCourtine(IEnumerator routine) => work.Start(routine);
}
