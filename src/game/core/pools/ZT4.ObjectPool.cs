using System.Collections;
using Engine;
using ZT4.Client;

namespace ZT4;

/// <summary>Keeps things by their kind. Each kind has one template and some copies made ahead, one a frame.</summary>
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

	/// <summary>The first template of a kind holds.</summary>
	public void RegisterType(PoolType type, Node? template, int count)
	{
		if (template == null || !prefabs.TryAdd(type, template))
			return;
		if (pools.TryGetValue(type, out var old))
			foreach (var node in old)
				node.Destroy();
		pools[type] = [];
		MonoHelper.StartRoutine(Make(type, template, count));
	}

	IEnumerator Make(PoolType type, Node template, int count)
	{
		for (; count > 0; count--)
		{
			if (!pools.TryGetValue(type, out var kept))
				yield break;
			kept.Push(template.Copy(Root));
			yield return null;
		}
	}

	/// <summary>As it was left: inactive after a release, active as its template when made ahead. Null for an unknown kind.</summary>
	public Node? Get(PoolType type)
	{
		if (!pools.TryGetValue(type, out var kept))
			return null;
		while (kept.TryPop(out var node))
			if (!node.Gone)
				return node;
		return prefabs.GetValueOrDefault(type)?.Copy(Root);
	}

	public void Release(PoolType type, Node node)
	{
		node.Active = false;
		node.SetParent(Root, keepWorldPose: false);
		if (!pools.TryGetValue(type, out var kept))
			pools[type] = kept = [];
		kept.Push(node);
	}
}
