using Base;

namespace Engine;

/// <summary>Behaviour on a node. Hooks that are not overridden cost nothing; one that throws is logged once and the others go on.</summary>
public abstract class Component
{
	/// <summary>The node it sits on. Set before <see cref="OnCreated"/>.</summary>
	public Node Node { get; internal set; } = null!;

	internal bool Created, Started, Running;
	internal Hooks Hooks;
	internal List<Routine>? Routines;
	bool enabled = true;

	protected Component() => Hooks = Hook.Of(GetType());

	/// <summary>True once it or its node was destroyed.</summary>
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
				World.UpdateRunning(this);
		}
	}

	/// <summary>Enabled, and its node active in the tree.</summary>
	public bool Active => enabled && !Gone && Node is { ActiveInTree: true };

	/// <summary>Once, when the node first stands in the world, active or not at that time.</summary>
	protected internal virtual void OnCreated() { }

	/// <summary>Each time it becomes active.</summary>
	protected internal virtual void OnEnabled() { }

	/// <summary>Once, before its first update or late update.</summary>
	protected internal virtual void OnStarted() { }

	protected internal virtual void OnUpdate() { }

	protected internal virtual void OnLateUpdate() { }

	protected internal virtual void OnDisabled() { }

	protected internal virtual void OnDestroyed() { }

	protected internal virtual void OnFocus(bool focused) { }

	protected internal virtual void OnQuit() { }

	/// <summary>Runs the first stretch now, the rest once a frame, until it ends, this component is destroyed or its node switched off.</summary>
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

	/// <summary>Takes it off its node.</summary>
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
