namespace Engine;

/// <summary>Notices what is saved below a folder while the game runs.</summary>
public sealed class ContentWatch : IDisposable
{
	/// <summary>Programs save a file in several steps.</summary>
	const int QuietFrames = 10;

	/// <summary>Editors keep notes and spare copies beside a file; those are no news.</summary>
	static readonly string[] kinds = [".xml", ".csv", ".tsv", ".lua", ".json", ".txt", ".svg", ".png", ".jpg", ".glb", ".ogg", ".wav"];

	readonly string folder;
	readonly FileSystemWatcher watcher;
	readonly HashSet<string> changed = [];
	int quiet;

	public ContentWatch(string folder)
	{
		this.folder = Path.GetFullPath(folder);
		watcher = new(this.folder) { IncludeSubdirectories = true, NotifyFilter = NotifyFilters.LastWrite | NotifyFilters.FileName };
		watcher.Changed += Note;
		watcher.Created += Note;
		watcher.Renamed += Note;
		watcher.EnableRaisingEvents = true;
	}

	void Note(object sender, FileSystemEventArgs e)
	{
		if (!kinds.Contains(Path.GetExtension(e.FullPath), StringComparer.OrdinalIgnoreCase) || Path.GetFileName(e.FullPath).StartsWith('.'))
			return;
		lock (changed)
		{
			changed.Add(Path.GetRelativePath(folder, e.FullPath).Replace('\\', '/'));
			quiet = 0;
		}
	}

	/// <summary>Asked once a frame: the files that were saved, when no more follow; else none.</summary>
	public string[] Take()
	{
		lock (changed)
		{
			if (changed.Count == 0 || ++quiet < QuietFrames)
				return [];
			string[] files = [.. changed];
			changed.Clear();
			return files;
		}
	}

	public void Dispose() => watcher.Dispose();
}
