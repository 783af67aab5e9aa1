namespace ZT4.Client;

/// <summary>Assets that are let go together, by kind and path.</summary>
sealed class ResSet(string name)
{
	readonly Dictionary<Type, Dictionary<string, object?>> resDic = [];

	public string Name => name;

	public Dictionary<string, object?> GetDic(Type type)
	{
		if (!resDic.TryGetValue(type, out var assets))
			resDic[type] = assets = [];
		return assets;
	}

	public int GetAllResCount() => resDic.Values.Sum(static assets => assets.Count);

	/// <summary>Drops the references, unloads nothing.</summary>
	public void Clear()
	{
		foreach (var assets in resDic.Values)
			assets.Clear();
	}
}
