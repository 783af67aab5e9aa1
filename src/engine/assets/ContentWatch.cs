namespace Engine;

/// <summary>Detects content files that are edited while the game runs.</summary>
public sealed class ContentWatch : IDisposable
{
	/// <summary>
	/// How long to wait after the last change before reporting the changed files, in frames. Many programs save a file in several steps.
	/// </summary>
	const int QuietFrames = 10;

	/// <summary>The file types to watch. Editors also create backups and temporary files, which are ignored.</summary>
	static readonly string[] extensions = [".xml", ".csv", ".tsv", ".lua", ".json", ".txt", ".svg", ".png", ".jpg", ".glb", ".ogg", ".wav"];

	readonly string folder;
	readonly FileSystemWatcher watcher;
	readonly HashSet<string> changed = [];
	int quietFrames;

	public ContentWatch(string folder)
	{
		this.folder = Path.GetFullPath(folder);
		watcher = new(this.folder) { IncludeSubdirectories = true, NotifyFilter = NotifyFilters.LastWrite | NotifyFilters.FileName };
		watcher.Changed += OnChanged;
		watcher.Created += OnChanged;
		watcher.Renamed += OnChanged;
		watcher.EnableRaisingEvents = true;
	}

	void OnChanged(object sender, FileSystemEventArgs e)
	{
		if (!extensions.Contains(Path.GetExtension(e.FullPath), StringComparer.OrdinalIgnoreCase)
			|| Path.GetFileName(e.FullPath).StartsWith('.'))
			return;
		lock (changed)
		{
			changed.Add(Path.GetRelativePath(folder, e.FullPath).Replace('\\', '/'));
			quietFrames = 0;
		}
	}

	/// <summary>Returns the changed files, or nothing while changes are still being made. Call this once per frame.</summary>
	public string[] Take()
	{
		lock (changed)
		{
			if (changed.Count == 0 || ++quietFrames < QuietFrames)
				return [];
			string[] files = [.. changed];
			changed.Clear();
			return files;
		}
	}

	public void Dispose() => watcher.Dispose();
}
