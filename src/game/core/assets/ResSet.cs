using Engine;

namespace ZT4.Client;

/// <summary>A group of assets that are unloaded together.</summary>
sealed class ResSet(string name)
{
	readonly Dictionary<Type, HashSet<string>> paths = [];

	public string Name => name;

	public int Count => paths.Values.Sum(static p => p.Count);

	/// <summary>Adds an asset to this group of assets. Returns false if the group already contains the asset.</summary>
	public bool Add(Type type, string path)
	{
		if (!paths.TryGetValue(type, out var typePaths))
			paths[type] = typePaths = new(StringComparer.OrdinalIgnoreCase);
		return typePaths.Add(path);
	}

	public void Clear()
	{
		foreach (var (type, typePaths) in paths)
			foreach (var path in typePaths)
				Assets.Unload(type, path);
		paths.Clear();
	}

	public bool Has(Type type, string path) => paths.GetValueOrDefault(type)?.Contains(path) == true;
}
