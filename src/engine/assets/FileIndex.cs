using Base;

namespace Engine;

/// <summary>
/// An immutable index of all content files and their aliases. Paths have no file extension and aren't case-sensitive. When files change, a
/// new index is created, because other threads may still be using the old one.
/// </summary>
sealed class FileIndex
{
	const string AliasTable = "names";

	readonly Dictionary<string, List<string>>[] folderIndexes;
	readonly Dictionary<string, string> aliases = new(StringComparer.OrdinalIgnoreCase);

	/// <param name="folderIndexes">The indexed folders in order of precedence. The installed content comes last.</param>
	FileIndex(params Dictionary<string, List<string>>[] folderIndexes)
	{
		this.folderIndexes = folderIndexes;
		if (FindFile(AliasTable, ".tsv") is { } list)
			foreach (var row in Csv.Read(list).Rows)
				aliases[row["asked for"]] = WithoutExtension(row["file"]);
	}

	public static FileIndex Of(string root) => new(Read(root));

	/// <summary>
	/// Returns a new index of the content files after files in the installed content folder were added, deleted or renamed. Folders with
	/// downloaded files aren't read again.
	/// </summary>
	public FileIndex Reloaded(string root) => new([.. folderIndexes[..^1], Read(root)]);

	/// <summary>
	/// Returns a new index of the content files that also includes a folder with downloaded files. If a file exists in several folders, the
	/// folder that was added first takes precedence, and the installed content comes last.
	/// </summary>
	public FileIndex WithDownloads(string folder) => new([.. folderIndexes[..^1], Read(folder), folderIndexes[^1]]);

	static Dictionary<string, List<string>> Read(string root)
	{
		Dictionary<string, List<string>> index = new(StringComparer.OrdinalIgnoreCase);
		foreach (var file in Directory.EnumerateFiles(root, "*", SearchOption.AllDirectories).Where(Path.HasExtension))
		{
			var key = WithoutExtension(Path.GetRelativePath(root, file));
			if (index.TryGetValue(key, out var files))
				files.Add(file);
			else
				index[key] = [file];
		}
		return index;
	}

	public static string WithoutExtension(string path) =>
		path.Replace('\\', '/').Trim('/') is var p && Path.GetExtension(p) is { Length: > 1 and < 7 } e && !e.Contains(' ') ? p[..^e.Length] : p;

	/// <summary>
	/// Returns the full file name for an asset path. Tries the extensions in order, and returns null if no such file exists.
	/// </summary>
	public string? FindFile(string path, params string[] extensions)
	{
		if (path.Split('/', '\\').Contains(".."))
			return null;
		return FindExact(path, extensions) ?? (aliases.TryGetValue(path.Trim('/'), out var alias) ? FindExact(alias, extensions) : null)
			?? (WithoutExtension(path) is var shorter && shorter != path ? FindExact(shorter, extensions) : null);
	}

	string? FindExact(string path, string[] extensions)
	{
		foreach (var folderIndex in folderIndexes)
			if (folderIndex.TryGetValue(path.Trim('/'), out var files))
				foreach (var extension in extensions)
					if (files.Find(f => f.EndsWith(extension, StringComparison.OrdinalIgnoreCase)) is { } file)
						return file;
		return null;
	}

	public bool HasFolder(string path) =>
		path.Trim('/') + "/" is var prefix && folderIndexes.SelectMany(static f => f.Keys).Concat(aliases.Keys)
			.Any(k => k.StartsWith(prefix, StringComparison.OrdinalIgnoreCase));

	public bool Exists(string path) => folderIndexes.Any(f => f.ContainsKey(path.Trim('/'))) || aliases.ContainsKey(path);

	/// <summary>Returns the paths of all files in a folder, sorted by name. Subfolders aren't included.</summary>
	public IEnumerable<string> FilesIn(string folder)
	{
		var prefix = folder.Trim('/') + "/";
		return folderIndexes.SelectMany(static f => f.Keys)
			.Where(k => k.StartsWith(prefix, StringComparison.OrdinalIgnoreCase) && !k[prefix.Length..].Contains('/'))
			.Distinct(StringComparer.OrdinalIgnoreCase).Order(StringComparer.OrdinalIgnoreCase);
	}
}
