using System.Collections.Concurrent;
using System.Text.Json;
using System.Xml;
using System.Xml.Linq;
using Base;

namespace Engine;

/// <summary>
/// Loads and caches all assets. Paths have no file extension and aren't case-sensitive, and names.tsv defines aliases for them. Downloaded
/// files take precedence over installed files. Missing or invalid files are logged and don't throw exceptions.
/// </summary>
public static partial class Assets
{
	static volatile FileIndex? index;
	static readonly ConcurrentDictionary<(Type Kind, string Path), object?> cache = [];
	static readonly ConcurrentDictionary<Type, Func<string, object?>> readers = new()
	{
		[typeof(Node)] = LoadNode,
		[typeof(GlbFile)] = path => Read(path, ReadModel, ".glb"),
		[typeof(Clip)] = LoadClip,
		[typeof(Texture)] = Bitmaps.LoadTexture,
		[typeof(Sprite)] = Bitmaps.LoadSprite,
		[typeof(AudioClip)] = path => Read(path, static file => new AudioClip(Path.GetFileNameWithoutExtension(file), file), ".ogg", ".wav"),
		[typeof(ParticleEffect)] = path => Read(path, static file => ParticleEffect.Read(ReadText(file)), ".json"),
		[typeof(Csv)] = path => Read(path, static file => Csv.ReadStrictly(file, DisplayPath(file)), ".csv"),
		[typeof(XElement)] = path => Read(path, static file => XDocument.Load(file, LoadOptions.SetLineInfo).Root, ".xml"),
		[typeof(JsonDocument)] = path => Read(path, static file => JsonDocument.Parse(File.ReadAllBytes(file)), ".json"),
		[typeof(string)] = path => Read(path, ReadText, ".txt", ".json", ".lua", ".csv", ".tsv", ".xml"),
		[typeof(byte[])] = path => Read(path, File.ReadAllBytes, ".bytes", ".bin"),
	};

	/// <summary>The paths of invalid files whose error was already logged.</summary>
	static readonly ConcurrentDictionary<string, bool> brokenPaths = new(StringComparer.OrdinalIgnoreCase);

	/// <summary>The content folder that was installed with the game.</summary>
	public static string Root { get; private set; } = "";

	public static void Open(string root)
	{
		Task.WaitAll(preloads);
		preloads.Clear();
		Root = Path.GetFullPath(root);
		index = FileIndex.Of(Root);
		cache.Clear();
		previousVersions.Clear();
		brokenPaths.Clear();
		MissingAssets.Reset();
	}

	/// <summary>
	/// Adds a folder with downloaded files. They take precedence over the installed content, but not over folders that were added before.
	/// </summary>
	public static void AddDownloaded(string folder)
	{
		// Wait for all preloads to finish. Otherwise, they could add outdated assets to the cache.
		Task.WaitAll(preloads);
		index = index!.WithDownloads(folder);
		cache.Clear();
	}

	/// <summary>Adds a loader for another type of asset.</summary>
	public static void AddReader<T>(Func<string, T?> read) where T : class => readers[typeof(T)] = read;

	/// <summary>
	/// Returns the full file name for an asset path. Tries the extensions in order, and returns null if no such file exists.
	/// </summary>
	public static string? FindFile(string path, params string[] extensions) => index?.FindFile(path, extensions);

	/// <summary>
	/// Loads a required asset. If it's missing, logs a warning and returns a placeholder for textures and sprites, or null for other types.
	/// </summary>
	public static T? Load<T>(string path) where T : class
	{
		// An empty path, or the path of a folder, means that there is no image to show.
		if (string.IsNullOrEmpty(path) || path.EndsWith('/'))
			return null;
		if (TryLoad<T>(path) is { } asset)
			return asset;
		if (!brokenPaths.ContainsKey(path))
			MissingAssets.Report($"No {typeof(T).Name} \"{path}\"");
		return typeof(T) == typeof(Sprite) ? MissingAssets.Sprite as T : typeof(T) == typeof(Texture) ? MissingAssets.Texture as T : null;
	}

	/// <summary>Loads an optional asset. Returns null, without logging, if it doesn't exist.</summary>
	public static T? TryLoad<T>(string path) where T : class => string.IsNullOrEmpty(path) ? null : (T?)TryLoad(typeof(T), path);

	static object? TryLoad(Type kind, string path) => cache.GetOrAdd((kind, path.ToLowerInvariant()), static (key, path) =>
	{
		var old = previousVersions.GetValueOrDefault(key);
		try
		{
			return readers[key.Kind](path) is { } fresh ? ReplaceInPlace(old, fresh) : null;
		}
		catch (Exception e)
		{
			if (brokenPaths.TryAdd(path, true))
				Log.Error(e is InvalidDataException ? e.Message : $"{key.Kind.Name} \"{path}\": {e}");
			return old;
		}
	}, path);

	/// <summary>Reads the file for an asset path, or returns null if there is no such file.</summary>
	/// <exception cref="InvalidDataException">
	/// The file is invalid. The message contains its name, the line if known, and the reason.
	/// </exception>
	internal static T? Read<T>(string path, Func<string, T?> read, params string[] extensions) where T : class
	{
		if (FindFile(path, extensions) is not { } file)
			return null;
		try
		{
			return read(file);
		}
		catch (Exception e) when (!e.Message.StartsWith(DisplayPath(file), StringComparison.Ordinal))
		{
			var line = e switch
			{
				XmlException xml => $":{Math.Max(1, xml.LineNumber)}",
				JsonException { LineNumber: { } zeroBasedLine } => $":{zeroBasedLine + 1}",
				_ => ""
			};
			throw new InvalidDataException($"{DisplayPath(file)}{line}: {e.Message.Split(" LineNumber:")[0]}", e);
		}
	}

	/// <summary>Returns the file name to show in log messages.</summary>
	internal static string DisplayPath(string file) =>
		file.StartsWith(Root, StringComparison.Ordinal) ? Path.GetRelativePath(Root, file).Replace('\\', '/') : file;

	static GlbFile ReadModel(string file) => new(File.ReadAllBytes(file));

	// Validate JSON files here, so that errors are logged with the file name, and the previous version is used after a failed reload.
	static string ReadText(string file)
	{
		var text = File.ReadAllText(file);
		if (file.EndsWith(".json", StringComparison.OrdinalIgnoreCase))
			JsonDocument.Parse(text).Dispose();
		return text;
	}

	/// <summary>Whether a folder exists and contains any files.</summary>
	public static bool HasFolder(string path) => index?.HasFolder(path) == true;

	public static bool Exists(string path) => index?.Exists(path) == true;

	/// <summary>Loads all assets of a type from a folder, sorted by name. Subfolders aren't included.</summary>
	public static List<T> LoadAll<T>(string folder) where T : class => [.. (index?.FilesIn(folder) ?? []).Select(TryLoad<T>).OfType<T>()];

	static readonly List<Task> preloads = [];

	/// <summary>Loads templates and everything they contain in the background, so that the game doesn't have to wait for them later.</summary>
	public static void Preload(params IEnumerable<string> templates) => Preload<Node>(templates);

	/// <summary>Loads assets in the background, including the pixels of textures.</summary>
	public static void Preload<T>(params IEnumerable<string> paths) where T : class
	{
		preloads.RemoveAll(static t => t.IsCompleted);
		preloads.Add(Task.Run(() =>
		{
			foreach (var path in paths)
				(TryLoad<T>(path) as Texture)?.Prepare();
		}));
	}

	/// <summary>Creates a node from a template and adds it to the scene. Returns null if the template doesn't exist.</summary>
	public static Node? Spawn(string path, Node? parent = null) => Load<Node>(path)?.Copy(parent);

	/// <summary>Removes an asset from the cache. Objects that use the asset aren't affected.</summary>
	public static void Unload<T>(string path) => Unload(typeof(T), path);

	public static void Unload(Type kind, string path) => cache.TryRemove((kind, path.ToLowerInvariant()), out _);

	/// <summary>Returns an asset from the cache, or null if it hasn't been loaded.</summary>
	public static T? GetLoaded<T>(string path) where T : class => (T?)cache.GetValueOrDefault((typeof(T), path.ToLowerInvariant()));

	/// <summary>
	/// Removes all assets from the cache that are no longer used. This runs a full garbage collection, so don't call it during a match.
	/// </summary>
	/// <param name="isKept">
	/// A function that receives an asset's type and path, and returns whether to keep the asset in the cache even if it's unused
	/// </param>
	public static void UnloadUnused(Func<Type, string, bool> isKept)
	{
		var unused = cache.Where(p => p.Value != null && !isKept(p.Key.Kind, p.Key.Path))
			.Select(static p => (p.Key, new WeakReference(p.Value))).ToArray();
		foreach (var (key, _) in unused)
			cache.TryRemove(key, out _);
		GC.Collect();
		foreach (var (key, asset) in unused)
			if (asset.Target is { } used)
				cache[key] = used;
	}

	static Node? LoadNode(string path)
	{
		if (Read(path, static file => Template.Read(file, Path.GetFileNameWithoutExtension(file)), ".xml") is { } template)
			return template;
		if (path.StartsWith("Effects/", StringComparison.OrdinalIgnoreCase) && TryLoad<ParticleEffect>(path) != null)
		{
			var effect = new Node(path.Split('/')[^1]);
			effect.Add(new Particles { Path = path });
			return effect;
		}
		var node = TryLoad<GlbFile>(path)?.Build(path.Split('/')[^1]);
		if (path.StartsWith("Scenes/", StringComparison.OrdinalIgnoreCase))
			foreach (var renderer in node?.AllBelow<MeshRenderer>() ?? [])
				renderer.IsScenery = true;
		return node;
	}

	static Clip? LoadClip(string path)
	{
		if (Read(path, ReadModel, ".glb")?.Clips.FirstOrDefault() is not { } clip)
			return null;
		var name = Path.GetFileNameWithoutExtension(FindFile(path, ".glb")!);
		if (TryLoad<JsonDocument>(path[..(path.LastIndexOf('/') + 1)] + "clips") is not { } clipSettings)
			return clip;
		var loops = clipSettings.RootElement.TryGetProperty(name, out var settings) && settings.TryGetProperty("loop", out var loop)
			&& loop.GetBoolean();
		return clip with { Loop = loops };
	}
}
