using System.Collections.Concurrent;
using System.Text.Json;
using System.Xml;
using System.Xml.Linq;
using Base;

namespace Engine;

/// <summary>
/// Everything the game loads, found by path without extension, letter case ignored. Downloaded folders come before the
/// shipped one; names.tsv leads from other names to files. What is missing or broken is a line in the log, never an exception.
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
		[typeof(JsonDocument)] = path => Read(path, static file => JsonDocument.Parse(System.IO.File.ReadAllBytes(file)), ".json"),
		[typeof(string)] = path => Read(path, ReadText, ".txt", ".json", ".lua", ".csv", ".tsv", ".xml"),
		[typeof(byte[])] = path => Read(path, System.IO.File.ReadAllBytes, ".bytes", ".bin"),
	};

	/// <summary>Paths whose file is there but cannot be used; the log has the reason already.</summary>
	static readonly ConcurrentDictionary<string, bool> broken = new(StringComparer.OrdinalIgnoreCase);

	/// <summary>The shipped folder.</summary>
	public static string Root { get; private set; } = "";

	public static void Open(string root)
	{
		Task.WaitAll(preloads);
		preloads.Clear();
		Root = Path.GetFullPath(root);
		index = FileIndex.Of(Root);
		cache.Clear();
		replaced.Clear();
		broken.Clear();
		Missing.Reset();
	}

	/// <summary>Puts a downloaded folder before the shipped one and behind those that came earlier.</summary>
	public static void AddDownloaded(string folder)
	{
		// Else what is being read from the old place would stay.
		Task.WaitAll(preloads);
		index = index!.With(folder);
		cache.Clear();
	}

	/// <summary>A further kind of asset.</summary>
	public static void AddReader<T>(Func<string, T?> read) where T : class => readers[typeof(T)] = read;

	/// <summary>The file behind a path, of the first extension that exists.</summary>
	public static string? File(string path, params string[] extensions) => index?.File(path, extensions);

	/// <summary>
	/// A template (as a node that is not in the world), texture, sprite, clip, sound, table or text that should be there. If it is not,
	/// the log says so once; a picture then is a stand-in that catches the eye, anything else null.
	/// </summary>
	public static T? Load<T>(string path) where T : class
	{
		// A folder and an empty name: whoever asks has no picture to show.
		if (string.IsNullOrEmpty(path) || path.EndsWith('/'))
			return null;
		if (TryLoad<T>(path) is { } asset)
			return asset;
		if (!broken.ContainsKey(path))
			Missing.Report($"No {typeof(T).Name} \"{path}\"");
		return typeof(T) == typeof(Sprite) ? Missing.Sprite as T : typeof(T) == typeof(Texture) ? Missing.Texture as T : null;
	}

	/// <summary>For what may well not exist: null then, and no word in the log.</summary>
	public static T? TryLoad<T>(string path) where T : class => string.IsNullOrEmpty(path) ? null : (T?)TryLoad(typeof(T), path);

	static object? TryLoad(Type kind, string path) => cache.GetOrAdd((kind, path.ToLowerInvariant()), static (key, path) =>
	{
		var old = replaced.GetValueOrDefault(key);
		try
		{
			return readers[key.Kind](path) is { } fresh ? ReplaceInPlace(old, fresh) : null;
		}
		catch (Exception e)
		{
			if (broken.TryAdd(path, true))
				Log.Error(e is InvalidDataException ? e.Message : $"{key.Kind.Name} \"{path}\": {e}");
			return old;
		}
	}, path);

	/// <summary>Reads the file behind a path; null when there is none.</summary>
	/// <exception cref="InvalidDataException">Names the file, the line where it has lines, and the reason.</exception>
	internal static T? Read<T>(string path, Func<string, T?> read, params string[] extensions) where T : class
	{
		if (File(path, extensions) is not { } file)
			return null;
		try
		{
			return read(file);
		}
		catch (Exception e) when (!e.Message.StartsWith(DisplayPath(file), StringComparison.Ordinal))
		{
			var line = e switch { XmlException xml => $":{Math.Max(1, xml.LineNumber)}", JsonException { LineNumber: { } before } => $":{before + 1}", _ => "" };
			throw new InvalidDataException($"{DisplayPath(file)}{line}: {e.Message.Split(" LineNumber:")[0]}", e);
		}
	}

	/// <summary>How the log calls a file.</summary>
	internal static string DisplayPath(string file) => file.StartsWith(Root, StringComparison.Ordinal) ? Path.GetRelativePath(Root, file).Replace('\\', '/') : file;

	static GlbFile ReadModel(string file) => new(System.IO.File.ReadAllBytes(file));

	// Those who parse a text know neither its file nor a last good version, so broken JSON stops here.
	static string ReadText(string file)
	{
		var text = System.IO.File.ReadAllText(file);
		if (file.EndsWith(".json", StringComparison.OrdinalIgnoreCase))
			JsonDocument.Parse(text).Dispose();
		return text;
	}

	/// <summary>Whether anything lies in a folder.</summary>
	public static bool HasFolder(string path) => index?.HasFolder(path) == true;

	public static bool Exists(string path) => index?.Exists(path) == true;

	/// <summary>All assets of a kind that lie in a folder, by file name.</summary>
	public static List<T> LoadAll<T>(string folder) where T : class => [.. (index?.In(folder) ?? []).Select(TryLoad<T>).OfType<T>()];

	static readonly List<Task> preloads = [];

	/// <summary>Reads templates, with all that they show, beside the game, so that nothing waits for them later.</summary>
	public static void Preload(params IEnumerable<string> templates) => Preload<Node>(templates);

	/// <summary>The same for other assets; of pictures the pixels too.</summary>
	public static void Preload<T>(params IEnumerable<string> paths) where T : class
	{
		preloads.RemoveAll(static t => t.IsCompleted);
		preloads.Add(Task.Run(() =>
		{
			foreach (var path in paths)
				(TryLoad<T>(path) as Texture)?.Prepare();
		}));
	}

	/// <summary>A copy of a template in the world; null when there is none.</summary>
	public static Node? Spawn(string path, Node? parent = null) => Load<Node>(path)?.Copy(parent);

	/// <summary>Forgets one asset; whoever still holds it keeps it.</summary>
	public static void Unload<T>(string path) => Unload(typeof(T), path);

	public static void Unload(Type kind, string path) => cache.TryRemove((kind, path.ToLowerInvariant()), out _);

	/// <summary>What has been loaded already; null otherwise.</summary>
	public static T? GetLoaded<T>(string path) where T : class => (T?)cache.GetValueOrDefault((typeof(T), path.ToLowerInvariant()));

	/// <summary>Lets go of all that nobody else holds. Takes a moment: not for the middle of a match.</summary>
	/// <param name="isKept">by kind and path: it stays nevertheless</param>
	public static void UnloadUnused(Func<Type, string, bool> isKept)
	{
		var weak = cache.Where(p => p.Value != null && !isKept(p.Key.Kind, p.Key.Path)).Select(static p => (p.Key, new WeakReference(p.Value))).ToArray();
		foreach (var (key, _) in weak)
			cache.TryRemove(key, out _);
		GC.Collect();
		foreach (var (key, asset) in weak)
			if (asset.Target is { } held)
				cache[key] = held;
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
				renderer.Scenery = true;
		return node;
	}

	static Clip? LoadClip(string path)
	{
		if (Read(path, ReadModel, ".glb")?.Clips.FirstOrDefault() is not { } clip)
			return null;
		var name = Path.GetFileNameWithoutExtension(File(path, ".glb")!);
		if (TryLoad<JsonDocument>(path[..(path.LastIndexOf('/') + 1)] + "clips") is not { } facts)
			return clip;
		return clip with { Loop = facts.RootElement.TryGetProperty(name, out var f) && f.TryGetProperty("loop", out var loop) && loop.GetBoolean() };
	}
}
