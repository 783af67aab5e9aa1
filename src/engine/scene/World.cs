using Base;

namespace Engine;

/// <summary>Contains all nodes and components of the scene, and updates them in each frame.</summary>
public static class World
{
	internal static readonly List<Node> Roots = [];
	static readonly List<Component> alive = [];

	/// <summary>The components that have to be updated in each frame, because they override at least one update method.</summary>
	static readonly List<Component> hooked = [];

	static readonly List<Component> retired = [];
	static readonly List<Component> updatedComponents = [];
	static Action[] updated = [], lateUpdated = [];

	/// <summary>Raised in each frame after all updates, but before coroutines. Used by timers and tweens.</summary>
	public static event Action Updated
	{
		add => updated = [.. updated, value];
		remove => updated = Without(updated, value);
	}

	/// <summary>Raised in each frame after all late updates.</summary>
	public static event Action LateUpdated
	{
		add => lateUpdated = [.. lateUpdated, value];
		remove => lateUpdated = Without(lateUpdated, value);
	}

	static Action[] Without(Action[] listeners, Action removed) =>
		Array.LastIndexOf(listeners, removed) is >= 0 and var i ? [.. listeners[..i], .. listeners[(i + 1)..]] : listeners;

	public static IReadOnlyList<Node> AllRoots => Roots;

	/// <summary>Advances the clock and updates all components. Called once per frame by the main loop or by a test.</summary>
	public static void Frame(float seconds)
	{
		Clock.Advance(seconds);
		Run(Hooks.Update | Hooks.Started, static c => c.OnUpdate(), nameof(Component.OnUpdate));
		Raise(updated, nameof(Updated));
		Routine.RunAll();
		Run(Hooks.LateUpdate, static c => c.OnLateUpdate(), nameof(Component.OnLateUpdate));
		Raise(lateUpdated, nameof(LateUpdated));
		Routine.RunFrameEnd();
		DestroyRetired();
	}

	static void Raise(Action[] listeners, string name)
	{
		foreach (var listener in listeners)
			try
			{
				listener();
			}
			catch (Exception e)
			{
				Fault.Report(e, $"{name}: {listener.Method.DeclaringType?.Name}.{listener.Method.Name}");
			}
	}

	// Calls an update method on all components. Components that are created during the update aren't included until the next update.
	static void Run(Hooks hook, Action<Component> call, string name)
	{
		updatedComponents.Clear();
		foreach (var component in hooked)
			if ((component.Hooks & hook) != 0 && component.Running)
				updatedComponents.Add(component);
		foreach (var component in updatedComponents)
		{
			if (component is { Running: true, Started: false })
				Start(component);
			if (!component.Running)
				continue;
			try
			{
				call(component);
			}
			catch (Exception e)
			{
				component.Report(e, name);
			}
		}
	}

	static void Start(Component component)
	{
		component.Started = true;
		component.Hooks &= ~Hooks.Started;
		component.Guard(component.OnStarted, nameof(Component.OnStarted));
	}

	/// <summary>Finds a node in the scene by its exact name. Top-level nodes are searched first, then their children.</summary>
	public static Node? Find(string name)
	{
		foreach (var root in Roots)
			if (root.Name == name)
				return root;
		foreach (var root in Roots)
			if (root.TryFind(name) is { } found)
				return found;
		return null;
	}

	public static Node? FindTag(string tag) => Roots.SelectMany(r => r.Tree()).FirstOrDefault(n => n.Tag == tag);

	/// <summary>Returns all components of a type in the order of their creation, including inactive components.</summary>
	public static IEnumerable<T> All<T>() where T : class => alive.ToArray().OfType<T>();

	public static void Focus(bool focused)
	{
		foreach (var component in alive.ToArray())
			component.Guard(() => component.OnFocus(focused), nameof(Component.OnFocus));
	}

	/// <summary>
	/// Notifies all components that the game is closing. The newest components are notified first, because they may still need older
	/// components, such as the server connection.
	/// </summary>
	public static void Quit()
	{
		foreach (var component in alive.AsEnumerable().Reverse().ToArray())
			component.Guard(component.OnQuit, nameof(Component.OnQuit));
	}

	/// <summary>Replaces the content of a list with all components of a type. Reusing a list avoids allocations in every frame.</summary>
	public static void Collect<T>(List<T> into) where T : class
	{
		into.Clear();
		foreach (var component in alive)
			if (component is T found && !component.Gone)
				into.Add(found);
	}

	/// <summary>Destroys all nodes and components, and stops all coroutines, tweens and sounds.</summary>
	public static void Clear()
	{
		foreach (var root in Roots.ToArray())
			root.Destroy();
		DestroyRetired();
		Routine.StopAll();
		Tween.Clear();
		Audio.Clear();
		Clock.Restart();
		Fault.Reset();
	}

	internal static void Add(Node node)
	{
		Roots.Add(node);
		AddTree(node);
	}

	internal static void Moved(Node node, bool wasActive)
	{
		var inWorld = node.Parent?.InWorld ?? true;
		if (node.Parent == null && !Roots.Contains(node))
			Roots.Add(node);
		if (inWorld && !node.InWorld)
			AddTree(node);
		else if (inWorld && wasActive != node.ActiveInTree)
			RefreshIsRunningInTree(node);
	}

	static void AddTree(Node node)
	{
		var nodes = node.Tree().ToArray();
		foreach (var n in nodes)
			n.InWorld = true;
		var components = nodes.SelectMany(n => n.Components).ToArray();
		foreach (var component in components)
			Create(component);
		foreach (var component in components)
			RefreshIsRunning(component);
	}

	internal static void AddComponent(Component component)
	{
		Create(component);
		RefreshIsRunning(component);
	}

	static void Create(Component component)
	{
		if (component.Created || component.Gone)
			return;
		component.Created = true;
		alive.Add(component);
		if (component.Hooks != Hooks.None)
			hooked.Add(component);
		component.Guard(component.OnCreated, nameof(Component.OnCreated));
	}

	/// <summary>Calls OnEnabled or OnDisabled if the component has just become active or inactive.</summary>
	internal static void RefreshIsRunning(Component component)
	{
		if (component.Routines is { Count: > 0 } && !component.Node.ActiveInTree)
			component.StopAllRoutines();
		var running = component.Created && component.Active;
		if (running == component.Running)
			return;
		component.Running = running;
		if (running)
			component.Guard(component.OnEnabled, nameof(Component.OnEnabled));
		else
			component.Guard(component.OnDisabled, nameof(Component.OnDisabled));
	}

	internal static void RefreshIsRunningInTree(Node node)
	{
		foreach (var n in node.Tree().ToArray())
			foreach (var component in n.Components.ToArray())
				RefreshIsRunning(component);
	}

	internal static void Remove(Component component)
	{
		component.Node.RemoveComponent(component);
		Retire(component);
	}

	internal static void Destroy(Node node)
	{
		foreach (var n in node.Tree().ToArray())
		{
			n.Gone = true;
			foreach (var component in n.Components.ToArray())
				Retire(component);
		}
	}

	static void Retire(Component component)
	{
		if (component.Gone)
			return;
		component.Gone = true;
		component.StopAllRoutines();
		if (component.Running)
		{
			component.Running = false;
			component.Guard(component.OnDisabled, nameof(Component.OnDisabled));
		}
		if (component.Created)
			retired.Add(component);
	}

	static void DestroyRetired()
	{
		if (retired.Count == 0)
			return;
		alive.RemoveAll(static c => c.Gone);
		// Don't use foreach here, because OnDestroyed may destroy more components, which are then added to this list.
		for (var i = 0; i < retired.Count; i++)
			retired[i].Guard(retired[i].OnDestroyed, nameof(Component.OnDestroyed));
		retired.Clear();
		alive.RemoveAll(static c => c.Gone);
		hooked.RemoveAll(static c => c.Gone);
	}
}
