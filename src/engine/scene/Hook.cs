using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

[Flags]
enum Hooks { None = 0, Update = 1, LateUpdate = 2, Started = 4 }

/// <summary>Finds out which update methods a component class overrides, so that only these methods are called.</summary>
static class Hook
{
	static readonly ConcurrentDictionary<Type, Hooks> cache = [];

	public static Hooks Of(Type type) => cache.GetOrAdd(type, t =>
		(Overrides(t, nameof(Component.OnUpdate)) ? Hooks.Update : 0)
		| (Overrides(t, nameof(Component.OnLateUpdate)) ? Hooks.LateUpdate : 0)
		| (Overrides(t, nameof(Component.OnStarted)) ? Hooks.Started : 0));

	static bool Overrides(Type type, string name) =>
		type.GetMethod(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)!.DeclaringType != typeof(Component);
}
