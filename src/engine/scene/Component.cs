using Base;

namespace Engine;

/// <summary>
/// A behaviour that is attached to a node. If one of its update methods throws an exception, this is logged and doesn't affect other
/// components.
/// </summary>
public abstract class Component
{
	/// <summary>The node that this component is attached to. Set before <see cref="OnCreated"/> is called.</summary>
	public Node Node { get; internal set; } = null!;

	internal bool Created, Started, Running;
	internal Hooks Hooks;
	internal List<Routine>? Routines;
	bool enabled = true;

	protected Component() => Hooks = Hook.Of(GetType());

	/// <summary>Whether the component or its node was destroyed.</summary>
	public bool Gone { get; internal set; }

	[NoCopy]
	public bool Enabled
	{
		get => enabled;
		set
		{
			if (enabled == value)
				return;
			enabled = value;
			if (Created && !Gone)
				World.RefreshIsRunning(this);
		}
	}

	/// <summary>Whether the component is enabled, and its node and all parent nodes are active.</summary>
	public bool Active => enabled && !Gone && Node is { ActiveInTree: true };

	/// <summary>Called once when the component becomes part of the scene, even if its node is inactive.</summary>
	protected internal virtual void OnCreated() { }

	/// <summary>Called each time the component becomes active.</summary>
	protected internal virtual void OnEnabled() { }

	/// <summary>Called once, before the first update.</summary>
	protected internal virtual void OnStarted() { }

	protected internal virtual void OnUpdate() { }

	protected internal virtual void OnLateUpdate() { }

	protected internal virtual void OnDisabled() { }

	protected internal virtual void OnDestroyed() { }

	protected internal virtual void OnFocus(bool focused) { }

	protected internal virtual void OnQuit() { }

	/// <summary>Starts a coroutine. It stops when this component is destroyed or its node becomes inactive.</summary>
	/// <inheritdoc cref="Routine.Start"/>
	public Routine StartRoutine(System.Collections.IEnumerator steps, Action<Exception>? onFault = null) => Routine.Start(steps, this, onFault);

	public void StopAllRoutines()
	{
		if (Routines == null)
			return;
		foreach (var routine in Routines.ToArray())
			routine.Stop();
	}

	public T? Get<T>() where T : class => Node.Get<T>();

	/// <summary>Removes the component from its node.</summary>
	public void Destroy()
	{
		if (!Gone)
			World.Remove(this);
	}

	internal void Guard(Action hook, string name)
	{
		try
		{
			hook();
		}
		catch (Exception e)
		{
			Report(e, name);
		}
	}

	internal void Report(Exception e, string hook) => Fault.Report(e, $"{GetType().Name}.{hook} on {Node.Path}");
}
