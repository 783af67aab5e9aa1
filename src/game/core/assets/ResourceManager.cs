using System.Collections;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Where the game gets assets by path, from <see cref="Assets"/>. Sets remember what belongs together.</summary>
public sealed class ResourceManager : Singleton<ResourceManager>
{
	sealed record Request(Type Type, string Set, string Path, Func<object?> Load)
	{
		public Action<object?>? OnComplete { get; set; }
	}

	readonly List<ResSet> resSets = [];
	readonly Queue<Request> requests = [];
	readonly HashSet<string> bundles = [];
	Routine? serving;

	public override void Init() => Assets.AddReader(path => Assets.HasFolder(path) ? new SpriteReferences(path) : null);

	/// <summary>Null for an empty path. One that leads nowhere is logged and gives null too, or a stand-in for a picture; clothes and looks have their own.</summary>
	public T? Load<T>(string? assetName) where T : class
	{
		if (string.IsNullOrEmpty(assetName))
			return null;
		if (typeof(T) == typeof(Sprite))
			return (T?)(object?)(SpritePool.Instance.GetSprite(assetName) ?? StandIn(assetName)) ?? Load<T>(ResSetId.Default, assetName);
		return Load<T>(ResSetId.Default, assetName);
	}

	static Sprite? StandIn(string path) =>
		path.Contains("AppearanceIcon") || path.Contains("CostumeIcon") ? SpritePool.Instance.GetSprite("UI/CostumeIcon/icon_default") : null;

	public T? Load<T>(string setName, string assetName) where T : class
	{
		if (typeof(T) == typeof(Node) && Assets.Loaded<T>(assetName) is Node { Gone: true })
		{
			Log.Info($"res: {assetName} is null in cache, load again");
			Assets.Unload<T>(assetName);
		}
		var asset = Assets.Load<T>(assetName);
		if (asset != null && GetResSet(setName).Add(typeof(T), assetName))
			CheckUnloadAsset();
		return asset;
	}

	/// <summary>On a weak machine every fiftieth asset makes room first.</summary>
	void CheckUnloadAsset()
	{
		const int Many = 50;
		if (Application.HardwareQuality() == HardwareQuality.Low && resSets.Sum(static s => s.Count) % Many == 0)
			UnloadUnusedAssets();
	}

	/// <summary>Everything of a kind in a folder, not kept.</summary>
	public T[] LoadAll<T>(string path) where T : class => [.. Assets.LoadAll<T>(path)];

	public bool AssetCached<T>(string setName, string assetName) => GetResSet(setName).Has(typeof(T), assetName);

	public void RemoveAsset<T>(string setName, string path) => GetResSet(setName).Remove(typeof(T), path);

	public void RemoveAssets(string setName) => GetResSet(setName).Clear();

	public void UnloadAsset<T>(string setName, T asset) where T : class
	{
		var set = GetResSet(setName);
		if (set.Of(typeof(T)).FirstOrDefault(path => ReferenceEquals(Assets.Loaded<T>(path), asset)) is { } path)
		{
			set.Remove(typeof(T), path);
			Assets.Unload<T>(path);
		}
		else
			Log.Error($"unload asset {setName}- failed");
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

	/// <summary>Loads in the background and calls back on the main thread, with null when there is nothing.</summary>
	public void LoadAsync<T>(string resSet, string assetName, Action<T?>? onComplete) where T : class
	{
		var request = requests.FirstOrDefault(r => (r.Type, r.Set, r.Path) == (typeof(T), resSet, assetName));
		if (request == null)
			requests.Enqueue(request = new(typeof(T), resSet, assetName, () => Assets.Load<T>(assetName)));
		request.OnComplete += asset => onComplete?.Invoke((T?)asset);
		if (serving is not { Done: false })
			serving = MonoHelper.StartRoutine(CheckAsyncLoad());
	}

	IEnumerator CheckAsyncLoad()
	{
		while (requests.TryPeek(out var request))
		{
			var loading = Beside.Run(request.Load);
			// Never within the call that asked, however quick the other thread is.
			do
				yield return null;
			while (!loading.IsCompleted);

			requests.Dequeue();
			var asset = loading.IsCompletedSuccessfully ? loading.Result : null;
			if (asset != null)
				GetResSet(request.Set).Add(request.Type, request.Path);
			foreach (var listener in Delegate.EnumerateInvocationList(request.OnComplete))
				Fault.Guard(listener, asset, $"After loading {request.Path}");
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
