using System.Collections;
using Engine;
using ZT4.Client;

namespace ZT4;

/// <summary>Keeps unused nodes, so that they can be reused instead of copied from their template again.</summary>
public sealed class ObjectPool : Singleton<ObjectPool>
{
	readonly Dictionary<PoolType, Stack<Node>> pools = [];
	readonly Dictionary<PoolType, Node> prefabs = [];
	Node? root;

	Node Root
	{
		get
		{
			if (root.Live() is { } living)
				return living;
			root = Node.Create("GameObjectRoot");
			root.Add<ObjectPoolRoot>();
			return root;
		}
	}

	/// <summary>
	/// Sets the template for a type of node and creates some copies in advance. Does nothing if the type already has a template.
	/// </summary>
	public void RegisterType(PoolType type, Node? template, int count)
	{
		if (template == null || !prefabs.TryAdd(type, template))
			return;
		if (pools.TryGetValue(type, out var old))
			foreach (var node in old)
				node.Destroy();
		pools[type] = [];
		MonoHelper.StartRoutine(FillPool(type, template, count));
	}

	IEnumerator FillPool(PoolType type, Node template, int count)
	{
		for (; count > 0; count--)
		{
			if (!pools.TryGetValue(type, out var unusedNodes))
				yield break;
			unusedNodes.Push(template.Copy(Root));
			yield return null;
		}
	}

	/// <summary>Returns an unused node of this type, or creates one from the type's template.</summary>
	public Node? Get(PoolType type)
	{
		if (!pools.TryGetValue(type, out var unusedNodes))
			return null;
		while (unusedNodes.TryPop(out var node))
			if (!node.Gone)
				return node;
		return prefabs.GetValueOrDefault(type)?.Copy(Root);
	}

	public void Release(PoolType type, Node node)
	{
		node.Active = false;
		node.SetParent(Root, keepWorldPose: false);
		if (!pools.TryGetValue(type, out var unusedNodes))
			pools[type] = unusedNodes = [];
		unusedNodes.Push(node);
	}
}
