using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Where the game gets assets by path, from <see cref="Assets"/>. Sets remember what belongs together.</summary>
public sealed class ResourceManager : Singleton<ResourceManager>
{
	readonly List<ResSet> resSets = [];
	readonly HashSet<string> bundles = [];

	public override void Init() => Assets.AddReader(path => Assets.HasFolder(path) ? new SpriteReferences(path) : null);

	/// <summary>Null for an empty path. One that leads nowhere is logged and gives null too, or a stand-in for a picture; clothes and looks have their own.</summary>
	public T? Load<T>(string? assetName) where T : class
	{
		if (string.IsNullOrEmpty(assetName))
			return null;
		if (typeof(T) == typeof(Sprite))
			return (T?)(object?)(SpritePool.Instance.GetSprite(assetName) ?? FallbackIcon(assetName)) ?? Load<T>(ResSetId.Default, assetName);
		return Load<T>(ResSetId.Default, assetName);
	}

	static Sprite? FallbackIcon(string path) =>
		path.Contains("AppearanceIcon") || path.Contains("CostumeIcon") ? SpritePool.Instance.GetSprite("UI/CostumeIcon/icon_default") : null;

	public T? Load<T>(string setName, string assetName) where T : class
	{
		if (typeof(T) == typeof(Node) && Assets.GetLoaded<T>(assetName) is Node { Gone: true })
		{
			Log.Info($"res: {assetName} is null in cache, load again");
			Assets.Unload<T>(assetName);
		}
		var asset = Assets.Load<T>(assetName);
		if (asset != null && GetResSet(setName).Add(typeof(T), assetName))
			CheckUnloadAsset();
		return asset;
	}

	/// <summary>Lets go of all that a set names.</summary>
	public void RemoveAssets(string setName) => GetResSet(setName).Clear();

	/// <summary>On a weak machine every fiftieth asset makes room first.</summary>
	void CheckUnloadAsset()
	{
		const int Many = 50;
		if (Application.HardwareQuality() == HardwareQuality.Low && resSets.Sum(static s => s.Count) % Many == 0)
			UnloadUnusedAssets();
	}

	/// <summary>What a set names stays.</summary>
	public void UnloadUnusedAssets() => Assets.UnloadUnused((type, path) => resSets.Exists(s => s.Has(type, path)));

	/// <summary>Puts a folder of downloaded files before the shipped ones. A name that is known keeps its first folder.</summary>
	public void CacheAssetBundle(string bundleName, string? folder)
	{
		if (folder == null || !Directory.Exists(folder))
			Log.Error($"[ResourceManager] asset bundle is null: {bundleName}");
		else if (bundles.Add(bundleName))
			Assets.AddDownloaded(folder);
	}

	ResSet GetResSet(string name)
	{
		var set = resSets.Find(s => s.Name == name);
		if (set == null)
			resSets.Add(set = new(name));
		return set;
	}
}
