using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Loads assets by path, and unloads groups of assets that are no longer needed.</summary>
public sealed class ResourceManager : Singleton<ResourceManager>
{
	readonly List<ResSet> resSets = [];
	readonly HashSet<string> bundles = [];

	public override void Init() => Assets.AddReader(path => Assets.HasFolder(path) ? new SpriteReferences(path) : null);

	/// <summary>
	/// Loads an asset. If a sprite or texture doesn't exist, returns a placeholder image. Returns null for all other missing assets.
	/// </summary>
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

	/// <summary>Unloads all assets of a group.</summary>
	public void RemoveAssets(string setName) => GetResSet(setName).Clear();

	/// <summary>On slow computers, unloads unused assets regularly to save memory.</summary>
	void CheckUnloadAsset()
	{
		const int UnloadInterval = 50;
		if (Application.HardwareQuality() == HardwareQuality.Low && resSets.Sum(static s => s.Count) % UnloadInterval == 0)
			UnloadUnusedAssets();
	}

	/// <summary>Unloads all assets that don't belong to any asset group.</summary>
	public void UnloadUnusedAssets() => Assets.UnloadUnused((type, path) => resSets.Exists(s => s.Has(type, path)));

	/// <summary>
	/// Adds a folder with downloaded assets, which replace installed assets with the same path. Each asset bundle is only added once.
	/// </summary>
	public void CacheAssetBundle(string bundleName, string? folder)
	{
		if (folder == null || !Directory.Exists(folder))
			Log.Error($"[ResourceManager] asset bundle is null: {bundleName}");
		else if (bundles.Add(bundleName))
		{
			Assets.AddDownloaded(folder);
			// Downloaded SVG images aren't in the cache that ships with the game. Initialise the SVG library now, because the first view
			// with such an image would otherwise open late.
			if (Directory.EnumerateFiles(folder, "*.svg", SearchOption.AllDirectories).Any())
				_ = Task.Run(SvgCache.WarmUp);
		}
	}

	ResSet GetResSet(string name)
	{
		var set = resSets.Find(s => s.Name == name);
		if (set == null)
			resSets.Add(set = new(name));
		return set;
	}
}
