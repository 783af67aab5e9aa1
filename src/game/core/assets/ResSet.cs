using Engine;

namespace ZT4.Client;

/// <summary>The names of assets that are let go together, by kind. The assets themselves are in <see cref="Assets"/>.</summary>
sealed class ResSet(string name)
{
	readonly Dictionary<Type, HashSet<string>> paths = [];

	public string Name => name;

	public int Count => paths.Values.Sum(static p => p.Count);

	/// <returns>False when it was there already.</returns>
	public bool Add(Type type, string path)
	{
		if (!paths.TryGetValue(type, out var known))
			paths[type] = known = new(StringComparer.OrdinalIgnoreCase);
		return known.Add(path);
	}

	public void Clear()
	{
		foreach (var (type, known) in paths)
			foreach (var path in known)
				Assets.Unload(type, path);
		paths.Clear();
	}

	public bool Has(Type type, string path) => paths.GetValueOrDefault(type)?.Contains(path) == true;
}
