/*
 * Cloning takes two passes that share one dictionary from each source object to its clone.
 * CopyTree first builds all nodes and components and fills the dictionary, then CopyMembers copies
 * the component values and swaps references through Remap. The result isn't in the scene yet, so
 * the caller must add it.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>
/// Clones a node with all its children. The public properties and fields of all components are copied. References between the cloned nodes
/// and components are updated to refer to the clones.
/// </summary>
static class NodeCopy
{
	static readonly ConcurrentDictionary<Type, MemberInfo[]> Members = [];

	public static Node Of(Node source)
	{
		Dictionary<object, object> copies = [];
		var copy = CopyTree(source, copies);
		// Must run after the whole tree is built, because a component may refer to a node that is
		// cloned later.
		foreach (var (from, to) in copies)
			if (from is Component component)
				CopyMembers(component, (Component)to, copies);
		return copy;
	}

	static Node CopyTree(Node source, Dictionary<object, object> copies)
	{
		var node = source.CopyWithoutChildren();
		copies[source] = node;
		foreach (var component in source.Components)
		{
			// Needs a public parameterless constructor, otherwise this throws.
			var copy = (Component)Activator.CreateInstance(component.GetType())!;
			copies[component] = copy;
			node.Add(copy);
		}
		foreach (var child in source.Children)
			node.Attach(CopyTree(child, copies));
		return node;
	}

	static void CopyMembers(Component from, Component to, Dictionary<object, object> copies)
	{
		to.Enabled = from.Enabled;
		foreach (var member in Members.GetOrAdd(from.GetType(), FindMembers))
			if (member is PropertyInfo property)
				property.SetValue(to, Remap(property.GetValue(from), copies));
			else if (member is FieldInfo field)
				field.SetValue(to, Remap(field.GetValue(from), copies));
	}

	static object? Remap(object? value, Dictionary<object, object> copies)
	{
		// References to nodes or components outside the cloned tree stay unchanged.
		if (value is Node or Component)
			return copies.GetValueOrDefault(value, value);
		// A Node[] with a child and an outside node becomes a new array with the child's clone and
		// the same outside node. Primitive arrays, lists and other objects are shared with the
		// source.
		if (value is Array { Rank: 1 } list && list.GetType().GetElementType() is { IsPrimitive: false })
		{
			var copy = (Array)list.Clone();
			for (var i = 0; i < copy.Length; i++)
				copy.SetValue(Remap(copy.GetValue(i), copies), i);
			return copy;
		}
		return value;
	}

	static MemberInfo[] FindMembers(Type type)
	{
		const BindingFlags Public = BindingFlags.Instance | BindingFlags.Public;
		// Delegates are skipped, so a clone doesn't call the source's handlers.
		var properties = type.GetProperties(Public).Where(p =>
			p.GetMethod is { IsPublic: true } && p.SetMethod is { IsPublic: true } && p.GetIndexParameters().Length == 0
			&& p.DeclaringType != typeof(Component) && !typeof(Delegate).IsAssignableFrom(p.PropertyType));
		var fields = type.GetFields(Public).Where(f => !f.IsInitOnly && !typeof(Delegate).IsAssignableFrom(f.FieldType));
		return [.. properties.Cast<MemberInfo>().Concat(fields).Where(m => m.GetCustomAttribute<NoCopyAttribute>() == null)];
	}
}
