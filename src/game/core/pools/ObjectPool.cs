using Engine;

namespace ZT4.Client;

/// <summary>Keeps unused nodes, so that they can be reused instead of created again.</summary>
public sealed class ObjectPool : Singleton<ObjectPool>
{
	readonly Dictionary<string, Stack<Node>> pool = [];
	Node? rootObject;

	Node Root => rootObject.Live() ?? (rootObject = Node.Create("ObjectPool"));

	/// <summary>Creates the parent node for unused nodes.</summary>
	public void Initial() => _ = Root;

	public void Push(string path, Node node)
	{
		node.Active = false;
		node.SetParent(Root, keepWorldPose: false);
		GetUnusedNodes(path).Push(node);
	}

	/// <summary>Returns an unused node that was created from this template, or creates a new one.</summary>
	public Node? Pop(string path)
	{
		var unusedNodes = GetUnusedNodes(path);
		while (unusedNodes.TryPop(out var node))
			if (!node.Gone)
				return node;
		return ResourceManager.Instance.Load<Node>(path)?.Copy();
	}

	public void Prepare(string path, int count)
	{
		while (CachedCount(path) < count && ResourceManager.Instance.Load<Node>(path) is { } template)
			Push(path, template.Copy(Root));
	}

	public int CachedCount(string path) => pool.TryGetValue(path, out var unusedNodes) ? unusedNodes.Count(static n => !n.Gone) : 0;

	public bool HaveCache(string path) => CachedCount(path) > 0;

	public void Clear(string path)
	{
		if (!pool.TryGetValue(path, out var unusedNodes))
			return;
		foreach (var node in unusedNodes)
			node.Destroy();
		unusedNodes.Clear();
	}

	/// <summary>Destroys all unused nodes that were created from the templates in a folder.</summary>
	public void ClearFolder(string folder)
	{
		foreach (var path in pool.Keys.Where(p => p.StartsWith(folder, StringComparison.Ordinal)))
			Clear(path);
	}

	Stack<Node> GetUnusedNodes(string path)
	{
		if (!pool.TryGetValue(path, out var unusedNodes))
			pool[path] = unusedNodes = [];
		return unusedNodes;
	}
}
