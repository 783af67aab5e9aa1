namespace Tests;

/// <summary>A temporary copy of some content files, which a test can change.</summary>
sealed class ContentCopy : IDisposable
{
	public string Folder { get; } = Directory.CreateTempSubdirectory("penalty-content-").FullName;

	/// <summary>Copies content files to a temporary folder.</summary>
	/// <param name="files">The files to copy, or none to copy all of them</param>
	public ContentCopy(params string[] files)
	{
		var from = ServerUnderTest.ContentFolder;
		foreach (var file in files.Length > 0
			? files
			: Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories).Select(f => Path.GetRelativePath(from, f)))
			File.Copy(Path.Combine(from, file), Place(file));
	}

	string Place(string file)
	{
		var path = Path.Combine(Folder, file);
		Directory.CreateDirectory(Path.GetDirectoryName(path)!);
		return path;
	}

	public void Write(string file, string text) => File.WriteAllText(Place(file), text);

	/// <summary>Replaces text in a file.</summary>
	/// <returns>The number of the first changed line</returns>
	public int Change(string file, string old, string now)
	{
		var text = File.ReadAllText(Place(file));
		Assert.Contains(old, text);
		Write(file, text.Replace(old, now));
		return text.AsSpan(0, text.IndexOf(old, StringComparison.Ordinal)).Count('\n') + 1;
	}

	public void Dispose() => Directory.Delete(Folder, recursive: true);
}
