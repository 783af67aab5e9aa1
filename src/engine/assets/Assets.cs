using System.Collections.Concurrent;
using System.Text.Json;
using Common;

namespace Engine;

/// <summary>
/// Everything the game loads, found by path without extension, letter case ignored. Downloaded folders come before the
/// shipped one; names.tsv leads from other names to files. What is missing is null, never an exception.
/// </summary>
public static class Assets
{
	static readonly List<Dictionary<string, List<string>>> folders = [];
	static readonly Dictionary<string, string> names = new(StringComparer.OrdinalIgnoreCase);
	static readonly ConcurrentDictionary<(Type, string), object?> cache = [];
	static readonly HashSet<string> reported = [];
	static readonly Dictionary<Type, Func<string, object?>> readers = new()
	{
		[typeof(Node)] = LoadNode,
		[typeof(GlbFile)] = path => File(path, ".glb") is { } file ? new GlbFile(System.IO.File.ReadAllBytes(file)) : null,
		[typeof(Clip)] = LoadClip,
		[typeof(Texture)] = Pictures.LoadTexture,
		[typeof(Sprite)] = Pictures.LoadSprite,
		[typeof(AudioClip)] = path => File(path, ".ogg", ".wav") is { } file ? new AudioClip(Path.GetFileNameWithoutExtension(file), file) : null,
		[typeof(ParticleEffect)] = path => File(path, ".json") is { } file ? ParticleEffect.Read(System.IO.File.ReadAllText(file)) : null,
		[typeof(string)] = path => File(path, ".txt", ".json", ".lua", ".csv", ".tsv", ".xml") is { } file ? System.IO.File.ReadAllText(file) : null,
		[typeof(byte[])] = path => File(path, ".bytes", ".bin") is { } file ? System.IO.File.ReadAllBytes(file) : null,
	};

	/// <summary>The shipped folder.</summary>
	public static string Root { get; private set; } = "";

	public static void Open(string root)
	{
		Root = Path.GetFullPath(root);
		folders.Clear();
		folders.Add([]);
		Refresh();
	}

	/// <summary>Looks again what the shipped folder holds, and forgets what was loaded.</summary>
	public static void Refresh()
	{
		folders[^1] = Index(Root);
		Forget();
		names.Clear();
		var list = Path.Combine(Root, "names.tsv");
		if (System.IO.File.Exists(list))
			foreach (var row in Csv.Read(list).Rows)
				names[row["asked for"]] = Bare(row["file"]);
	}

	/// <summary>Puts a downloaded folder before the shipped one and behind those that came earlier.</summary>
	public static void AddDownloaded(string folder)
	{
		folders.Insert(folders.Count - 1, Index(folder));
		cache.Clear();
	}

	/// <summary>A further kind of asset.</summary>
	public static void AddReader<T>(Func<string, T?> read) where T : class => readers[typeof(T)] = read;

	static string Bare(string path) => path.Replace('\\', '/').Trim('/') is var p && Path.GetExtension(p) is { Length: > 1 and < 7 } e && !e.Contains(' ') ? p[..^e.Length] : p;

	static Dictionary<string, List<string>> Index(string root)
	{
		Dictionary<string, List<string>> index = new(StringComparer.OrdinalIgnoreCase);
		foreach (var file in Directory.EnumerateFiles(root, "*", SearchOption.AllDirectories).Where(Path.HasExtension))
		{
			var key = Bare(Path.GetRelativePath(root, file));
			if (index.TryGetValue(key, out var files))
				files.Add(file);
			else
				index[key] = [file];
		}
		return index;
	}

	/// <summary>The file behind a path, of the first extension that exists.</summary>
	public static string? File(string path, params string[] extensions)
	{
		if (path.Split('/', '\\').Contains(".."))
			return null;
		return Look(path, extensions) ?? (names.TryGetValue(path.Trim('/'), out var other) ? Look(other, extensions) : null)
			?? (Bare(path) is var bare && bare != path ? Look(bare, extensions) : null);
	}

	static string? Look(string path, string[] extensions)
	{
		foreach (var folder in folders)
			if (folder.TryGetValue(path.Trim('/'), out var files))
				foreach (var extension in extensions)
					if (files.Find(f => f.EndsWith(extension, StringComparison.OrdinalIgnoreCase)) is { } file)
						return file;
		return null;
	}

	/// <summary>A template (as a node that is not in the world), texture, sprite, clip, sound or text.</summary>
	public static T? Load<T>(string path) where T : class
	{
		if (string.IsNullOrEmpty(path))
			return null;
		return (T?)cache.GetOrAdd((typeof(T), path.ToLowerInvariant()), _ =>
		{
			try
			{
				if (readers[typeof(T)](path) is { } asset)
					return asset;
				if (reported.Add(path))
					Log.Warn($"No {typeof(T).Name} \"{path}\"");
			}
			catch (Exception e)
			{
				Log.Error(e, $"{typeof(T).Name} \"{path}\"");
			}
			return null;
		});
	}

	/// <summary>Whether anything lies in a folder.</summary>
	public static bool HasFolder(string path) =>
		path.Trim('/') + "/" is var prefix && (folders.Any(f => f.Keys.Any(k => k.StartsWith(prefix, StringComparison.OrdinalIgnoreCase))) || names.Keys.Any(k => k.StartsWith(prefix, StringComparison.OrdinalIgnoreCase)));

	public static bool Exists(string path) => folders.Any(f => f.ContainsKey(path.Trim('/'))) || names.ContainsKey(path);

	/// <summary>All assets of a kind that lie in a folder, by file name.</summary>
	public static List<T> LoadAll<T>(string folder) where T : class
	{
		var prefix = folder.Trim('/') + "/";
		return [.. folders.SelectMany(f => f.Keys).Where(k => k.StartsWith(prefix, StringComparison.OrdinalIgnoreCase) && !k[prefix.Length..].Contains('/'))
			.Distinct(StringComparer.OrdinalIgnoreCase).Order(StringComparer.OrdinalIgnoreCase).Select(Load<T>).OfType<T>()];
	}

	/// <summary>A copy of a template in the world; null when there is none.</summary>
	public static Node? Spawn(string path, Node? parent = null) => Load<Node>(path)?.Copy(parent);

	/// <summary>Forgets one asset; whoever still holds it keeps it.</summary>
	public static void Unload<T>(string path) => cache.TryRemove((typeof(T), path.ToLowerInvariant()), out _);

	/// <summary>Lets go of all that nobody else holds. Takes a moment: not for the middle of a match.</summary>
	public static void UnloadUnused()
	{
		var weak = cache.Where(static p => p.Value != null).Select(static p => (p.Key, new WeakReference(p.Value))).ToArray();
		cache.Clear();
		GC.Collect();
		foreach (var (key, asset) in weak)
			if (asset.Target is { } held)
				cache[key] = held;
	}

	/// <summary>Forgets what was loaded, so that changed files are read anew.</summary>
	public static void Forget()
	{
		cache.Clear();
		Template.Forget();
	}

	static Node? LoadNode(string path)
	{
		if (File(path, ".xml") is { } template)
			return Template.Read(template, Path.GetFileNameWithoutExtension(template));
		if (path.StartsWith("Effects/", StringComparison.OrdinalIgnoreCase) && File(path, ".json") != null && Load<ParticleEffect>(path) != null)
		{
			var effect = new Node(path.Split('/')[^1]);
			effect.Add(new Particles { Path = path });
			return effect;
		}
		var node = File(path, ".glb") == null ? null : Load<GlbFile>(path)?.Build(path.Split('/')[^1]);
		if (path.StartsWith("Scenes/", StringComparison.OrdinalIgnoreCase))
			foreach (var renderer in node?.AllBelow<MeshRenderer>() ?? [])
				renderer.Scenery = true;
		return node;
	}

	static Clip? LoadClip(string path)
	{
		if (File(path, ".glb") is not { } file)
			return null;
		var clip = new GlbFile(System.IO.File.ReadAllBytes(file)).Clips.FirstOrDefault();
		var facts = Path.Combine(Path.GetDirectoryName(file)!, "clips.json");
		if (clip == null || !System.IO.File.Exists(facts))
			return clip;

		var list = (JsonDocument)cache.GetOrAdd((typeof(JsonDocument), facts), _ => JsonDocument.Parse(System.IO.File.ReadAllText(facts)))!;
		return clip with { Loop = list.RootElement.TryGetProperty(Path.GetFileNameWithoutExtension(file), out var f) && f.TryGetProperty("loop", out var loop) && loop.GetBoolean() };
	}
}
