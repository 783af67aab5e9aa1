using Engine;

namespace ZT4.Client;

/// <summary>Keeps what was made from a template, by the template's path, for the next time.</summary>
public sealed class ObjectPool : Singleton<ObjectPool>
{
	readonly Dictionary<string, Stack<Node>> pool = [];
	Node? rootObject;

	Node Root => rootObject.Live() ?? (rootObject = Node.Create("ObjectPool"));

	/// <summary>Makes the place where kept things hang.</summary>
	public void Initial() => _ = Root;

	// It keeps its own place and size, so that a kept thing and a new one look alike to whoever hangs them up.
	public void Push(string path, Node node)
	{
		node.Active = false;
		node.SetParent(Root, keepWorldPose: false);
		Of(path).Push(node);
	}

	/// <summary>The last one that was pushed, inactive; else a new one at the world's root, null when there is no such template.</summary>
	public Node? Pop(string path)
	{
		var kept = Of(path);
		while (kept.TryPop(out var node))
			if (!node.Gone)
				return node;
		return ResourceManager.Instance.Load<Node>(path)?.Copy();
	}

	public void Prepare(string path, int count)
	{
		while (CachedCount(path) < count && ResourceManager.Instance.Load<Node>(path) is { } template)
			Push(path, template.Copy(Root));
	}

	public int CachedCount(string path) => pool.TryGetValue(path, out var kept) ? kept.Count(static n => !n.Gone) : 0;

	public bool HaveCache(string path) => CachedCount(path) > 0;

	public void Clear(string path)
	{
		if (!pool.TryGetValue(path, out var kept))
			return;
		foreach (var node in kept)
			node.Destroy();
		kept.Clear();
	}

	/// <summary>Everything that was made from the templates below a path.</summary>
	public void ClearFolder(string folder)
	{
		foreach (var path in pool.Keys.Where(p => p.StartsWith(folder, StringComparison.Ordinal)))
			Clear(path);
	}

	Stack<Node> Of(string path)
	{
		if (!pool.TryGetValue(path, out var kept))
			pool[path] = kept = [];
		return kept;
	}
}
